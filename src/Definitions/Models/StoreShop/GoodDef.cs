using System.ComponentModel.DataAnnotations;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>Something that is sold: every purchase, pass and booster is a good.</summary>
[ProtoRecord]
public partial class GoodDef
{
    public int Id;

    /// <summary>Krobles or GoldKrobles.</summary>
    public ResourceType Currency;

    /// <summary>The price. Any discount is already subtracted.</summary>
    public int CurrencyAmount;

    [Range(1, int.MaxValue)] public int StuffId;
    [Range(1, 1000000)] public int Amount = 1;

    /// <summary>Whether screens show the price before the discount.</summary>
    public bool IsOnSale;

    /// <summary>The discount, from which screens calculate the earlier price. From 1 to 99 if <see cref="IsOnSale"/>.</summary>
    public int DiscountPercents;

    /// <summary>The base id in the platform stores; empty if the good is paid with game currency.</summary>
    public string? StoreProductId;

    /// <summary>The sticker. Discount, NPercentLarger and Benefit need their number in <see cref="MarkerParams"/>.</summary>
    public GoodMarkerType MarkerType;

    /// <summary>Arguments of the marker's text.</summary>
    public List<string> MarkerParams = [];

    /// <summary>Only for offers, which are sorted by it. Large ones contain two or three things, all others one.</summary>
    public GoodSize Size = GoodSize.Medium;

    /// <summary>Must fit the place where players get the good.</summary>
    public GoodType GoodType;

    /// <summary>Whether each player can buy the good only once.</summary>
    public bool IsOneBuy;

    /// <summary>Only for gifts: nobody can get a free good with the GoodType Regular.</summary>
    public bool IsFree;

    /// <summary>Championship points that come with the purchase.</summary>
    public int ChampScore;

    /// <summary>Not used.</summary>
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
