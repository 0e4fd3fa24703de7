/*
 * Tells the kinds of UserProfileConditionBase apart: a condition class names its value in
 * ProtoSubtype, as ResourceAmountGteCondition does with 2. The numbers are explicit, so a new kind
 * can be added without shifting the others.
 */
namespace Game.Common.Definitions.Models.Stuff.Conditions;

public enum UserProfileConditionType
{
    CharacterWithLevelGte = 0,
    CharacterWithRankGte = 1,
    ResourceAmountGte = 2,
    HasItem = 3,
    DoesNotHaveItem = 4,
    HasCharacter = 5,
    DoesNotHaveCharacter = 6,
    HasParentItem = 7,
    CanBeUpgraded = 8,
    IsGoodShown = 9,
    ReceivedCharacterAfter = 10,
    IsSlotUnlocked = 11,
    NoCurrentSeasonBp = 12,
    BpSeasonPeriod = 13,
    OfferNotShown = 14,
    BoughtCharacter = 15,
    MostUsedCharacter = 16,
    CustomizationChanged = 17,
    PurchaseInCategory = 18,
    UpgradedCharacter = 19,
    VipExpired = 20,
    LostNTimesInARow = 21,
    DeathCountGte = 22,
    CustomizationBought = 23,
}
