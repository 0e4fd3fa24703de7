using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

[ProtoRecord]
public partial class BattleBoostersDef
{
    /// <summary>
    /// The factor for the krobles of a match, only to show it to players: it must be the one in the code, which decides the reward. For
    /// KroblesInsurance, the minimum number of krobles, unless half of the most krobles that the player had in the match is more.
    /// </summary>
    public Dictionary<BattleBoosterType, int> BonusValues;
}
