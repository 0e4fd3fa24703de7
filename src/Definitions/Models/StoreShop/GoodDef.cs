using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>Something that is sold: every purchase, pass and booster is a good.</summary>
[ProtoRecord]
public partial class GoodDef
{
    public int Id;
    public ResourceType Currency;
    public int CurrencyAmount;
    [Range(1, int.MaxValue)] public int StuffId;
    [Range(1, 1000000)] public int Amount = 1;
    public bool IsOnSale;
    public int DiscountPercents;

    /// <summary>The base id in the platform stores; empty if the good is paid with game currency.</summary>
    public string? StoreProductId;

    public GoodMarkerType MarkerType;

    /// <summary>Arguments of the marker's text.</summary>
    public List<string> MarkerParams = [];

    public GoodSize Size = GoodSize.Medium;
    public GoodType GoodType;
    public bool IsOneBuy;
    public bool IsFree;

    /// <summary>Championship points that come with the purchase.</summary>
    public int ChampScore;

    public GoodCategory Category;

    [NotSent]
    public bool IsArchived;

    public bool IsRegular => GoodType == GoodType.Regular;

    public bool IsDailyReward => GoodType == GoodType.DailyReward;

    public bool IsVipDailyReward => GoodType == GoodType.VipDailyReward;

    public bool IsStoreProduct => !string.IsNullOrEmpty(StoreProductId);

    /// <summary>Whether a platform store sells the good under this id, which can have a prefix.</summary>
    public bool MarkedStoreProduct(string? storeProductId) =>
        !string.IsNullOrEmpty(storeProductId)
        && !string.IsNullOrEmpty(StoreProductId)
        && storeProductId.EndsWith(StoreProductId, StringComparison.OrdinalIgnoreCase);
}

public enum GoodType
{
    Regular = 0,
    DailyReward = 1,
    TreasuryBooster = 2,
    AdReward = 3,
    SpecialOffer = 4,
    VipDailyReward = 5,
    Subscription = 6,
}

public enum GoodSize : byte
{
    Small = 0,
    Medium = 1,
    Large = 2,
}
