/*
 * Adding ResourceType.BattleBooster (300) gives the matching resource: 11 becomes 311.
 */
namespace Game.Common.Definitions.Enums;

public enum BattleBoosterType
{
    Undefined = 0,
    KroblesPercentLvl1 = 1,
    KroblesPercentLvl2 = 2,
    KroblesPercentLvl3 = 3,
    KroblesInsurance = 11,
}
