using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>Percent.</summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
