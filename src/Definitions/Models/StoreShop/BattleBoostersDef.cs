using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>The factor for the krobles of a match. For the insurance, their minimum number.</summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
