using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>The rules for the id of a product in each platform store, based on its base id.</summary>
[ProtoRecord]
public partial class StorageDef
{
    /// <summary>No effect, because the content builder accepts no good with a StoreProductId.</summary>
    public Dictionary<StorePlatformType, string> PrefixStoreProduct;

    /// <summary>Ids that replace the prefix rule, by base id.</summary>
    public Dictionary<string, Dictionary<StorePlatformType, string>> OverrideProduct;
}

public enum StorePlatformType
{
    Unknown = 0,
    GooglePlay = 1,
    AppleStore = 2,
}
