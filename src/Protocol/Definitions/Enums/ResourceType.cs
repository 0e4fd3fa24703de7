namespace Game.Common.Definitions.Enums;

/// <summary>The counters and currencies of a player's profile.</summary>
public enum ResourceType
{
    Undefined = 0,
    Krobles = 1,
    GoldKrobles = 2,
    BattlePoints = 5,
    TotalReputation = 6,
    TotalReputationMax = 7,
    BattleCount = 10,
    BattleFirstPlaceCount = 11,
    KrobleMultipliers = 12,
    BpMultipliers = 13,
    BattleAdBonuses = 14,
    KroblesTotal = 101,
    GoldKroblesTotal = 102,
    BattlePointsBP = 105,
    BattlePointsSeasonTotal = 201,

    /// <summary>The base of the booster resources, not a booster itself.</summary>
    BattleBooster = 300,
    BattleBoosterKroblesPercentLvl1 = 301,
    BattleBoosterKroblesPercentLvl2 = 302,
    BattleBoosterKroblesPercentLvl3 = 303,
    BattleBoosterKroblesInsurance = 311,
}
