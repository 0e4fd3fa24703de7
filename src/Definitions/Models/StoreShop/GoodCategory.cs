/*
 * Classifies goods for GoodDef.Category, which is Undefined unless set.
 */
namespace Game.Common.Definitions.Models.StoreShop;

public enum GoodCategory
{
    Undefined = 0,
    Character = 1,
    CharacterUpgrade = 2,
    Customization = 3,
    Booster = 4,
    Pass = 5,
    HardCurrency = 6,
}
