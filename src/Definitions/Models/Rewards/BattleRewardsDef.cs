using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Rewards;

[ProtoRecord]
public partial class BattleRewardsDef
{
    /// <summary>The last entry applies to all higher leagues.</summary>
    public List<int> BonusPercentByLeague = [];
}
