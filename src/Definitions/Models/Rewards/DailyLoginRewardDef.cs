using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Rewards;

[ProtoRecord]
public partial class DailyLoginRewardDef
{
    /// <summary>By the number of days the player has ever come.</summary>
    public List<MainDailyLoginReward> Main;

    /// <summary>For days in a row; the last one is what the others lead to.</summary>
    public List<ConsecutiveDailyLoginReward> Consecutive;
}

[ProtoRecord]
public partial class MainDailyLoginReward
{
    public StuffRewardDescription Reward;

    /// <summary>The big reward that closes a block of days.</summary>
    public bool IsEndOfBlock;
}

[ProtoRecord]
public partial class ConsecutiveDailyLoginReward
{
    public StuffRewardDescription Reward;
}
