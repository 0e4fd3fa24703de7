using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>The bonus in percent. For the insurance, the minimum number of krobles.</summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
