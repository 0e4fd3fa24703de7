using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>Percent. Of the insurance: the krobles that come home at the least.</summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
