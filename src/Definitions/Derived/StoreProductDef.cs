using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived;

/// <summary>The product that platform stores sell for a good, with a separate id for each store.</summary>
public sealed class StoreProductDef(string productId, StoreProductType productType, IReadOnlyDictionary<StorePlatformType, string>? ids)
{
    private readonly IReadOnlyDictionary<StorePlatformType, string> _ids = ids ?? new Dictionary<StorePlatformType, string>();

    /// <summary>The base id.</summary>
    public string ProductId { get; } = productId;

    public StoreProductType ProductType { get; } = productType;

    /// <summary>All ids of the product.</summary>
    public IReadOnlySet<string> HashProductIds { get; } = new HashSet<string>(ids?.Values ?? []) { productId };

    public string GetSpecificStoreProductId(StorePlatformType platformType) => _ids.GetValueOrDefault(platformType, ProductId);
}

public enum StoreProductType
{
    Consumable = 1,
    NonConsumable = 2,
    Subscription = 3,
}
