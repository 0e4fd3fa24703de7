using Client.Rewards;
using Game.Common.Definitions.Models.StoreShop;

namespace Client.Features;

/// <summary>A block of the shop. The first ten have the numbers of <see cref="StoreGroupType"/>.</summary>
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

/// <summary>Something that the shop sells or gives away.</summary>
/// <param name="StuffData">What it brings.</param>
/// <param name="IsAvailable">Presents that were taken aren't.</param>
/// <param name="GroupType">Where it stands, by itself rather than together with others.</param>
/// <param name="Offer">For what is here for a time only.</param>
public sealed record GoodData(GoodDef GoodDef, StuffData? StuffData, bool IsAvailable, ClientStoreGroupType GroupType, SpecialOffer? Offer = null)
{
    /// <summary>Nobody would see a difference.</summary>
    public bool LooksLike(GoodData other) =>
        GoodDef == other.GoodDef && IsAvailable == other.IsAvailable && GroupType == other.GroupType && Offer?.ExpireTime == other.Offer?.ExpireTime;
}
