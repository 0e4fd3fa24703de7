using Client.Rewards;
using Game.Common.Definitions.Models.StoreShop;

namespace Client.Features;

/// <summary>The blocks of the shop. Values up to 10 are the same as in <see cref="StoreGroupType"/>.</summary>
public enum ClientStoreGroupType
{
    Undefined = 0,
    Offers = 1,
    DailyReward = 2,
    Chests = 3,
    SoftCurrency = 4,
    HardCurrency = 5,
    Skins = 6,
    KrobleMultipliers = 7,
    BpMultipliers = 8,
    Championships = 9,
    VipPassReward = 10,
    OffersMedium = 1001,
    AdvertisingReward = 1002,
    Bonuses = 1008,
    VipPass = 10000,
}

/// <summary>A good that the shop sells or gives away.</summary>
/// <param name="StuffData">The contents of the good.</param>
/// <param name="IsAvailable">False for free goods that the player has already taken.</param>
/// <param name="GroupType">The block that contains the good. Several blocks can be on one tab of the shop.</param>
/// <param name="Offer">The offer, if the good is only available for a limited time.</param>
public sealed record GoodData(GoodDef GoodDef, StuffData? StuffData, bool IsAvailable, ClientStoreGroupType GroupType, SpecialOffer? Offer = null)
{
    /// <summary>Whether the player would see no difference between the two goods.</summary>
    public bool LooksLike(GoodData other) =>
        GoodDef == other.GoodDef && IsAvailable == other.IsAvailable && GroupType == other.GroupType && Offer?.ExpireTime == other.Offer?.ExpireTime;
}
