using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>
    /// The factor for the krobles of a match, only to show it to players: rewards use the factors in the code. For the insurance, the minimum number
    /// of krobles.
    /// </summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
