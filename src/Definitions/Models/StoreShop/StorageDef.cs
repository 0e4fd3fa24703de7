using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>How the base id of a product becomes its id in each platform store.</summary>
[ProtoRecord]
public partial class StorageDef
{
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
