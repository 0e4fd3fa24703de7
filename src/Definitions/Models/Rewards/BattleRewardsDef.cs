using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Rewards;

[ProtoRecord]
public partial class BattleRewardsDef
{
    /// <summary>The last entry holds for every higher league.</summary>
    public List<int> BonusPercentByLeague = [];
}
