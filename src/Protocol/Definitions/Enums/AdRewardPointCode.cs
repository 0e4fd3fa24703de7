namespace Game.Common.Definitions.Enums;

/// <summary>The places where a rewarded video can be watched.</summary>
public enum AdRewardPointCode
{
    Unknown = 0,
    TreasuryRefill = 1,
    StoreGifts = 2,
    ExtraDailyQuest = 3,
    BattleBonus = 4,
}
