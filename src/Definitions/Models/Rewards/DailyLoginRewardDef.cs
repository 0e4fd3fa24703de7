using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Rewards;

[ProtoRecord]
public partial class DailyLoginRewardDef
{
    /// <summary>The rewards for the total number of login days.</summary>
    public List<MainDailyLoginReward> Main;

    /// <summary>The rewards for consecutive login days. The last one is the main reward.</summary>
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
