using System.Diagnostics.CodeAnalysis;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff.Conditions;

namespace Game.Common.Definitions.Derived;

public sealed class ShopSharedModel
{
    private static readonly StorePlatformType[] StorePlatforms = [StorePlatformType.AppleStore, StorePlatformType.GooglePlay];

    private readonly GoodDef[] _goods;
    private readonly Dictionary<string, StoreProductDef> _storeProducts = [];
    private readonly Dictionary<string, (GoodDef Good, StoreProductDef Product)> _storeProductsByIds = [];
    private readonly Dictionary<int, SpecialOfferEntry[]> _groupSpecialOffers;

    private readonly StuffContents _contents;
    private readonly ILookup<int, int> _goodIndexesByStuff;

    public ShopSharedModel(DefinitionsDto dto, IReadOnlyDictionary<int, StuffDef> stuffDefs)
    {
        _goods = dto.GoodDefs;
        Goods = _goods.ToDictionary(good => good.Id);
        foreach (var good in _goods)
        {
            if (!good.IsStoreProduct)
                continue;
            var product = StoreProduct(good, dto.StorageDef);
            _storeProducts.Add(product.ProductId, product);
            foreach (var id in product.HashProductIds)
                _storeProductsByIds.Add(id, (good, product));
        }

        SpecialOffers = dto.SpecialOfferDefs.ToDictionary(offer => offer.GoodId);
        _groupSpecialOffers = dto.SpecialOfferDefs.GroupBy(offer => offer.GroupId)
            .ToDictionary(group => group.Key, group => group.ToArray());

        _contents = new StuffContents(dto.StuffSetDefs, stuffDefs, _goods.Select(good => good.StuffId));
        _goodIndexesByStuff = Enumerable.Range(0, _goods.Length).ToLookup(index => _goods[index].StuffId);

        StoreGroupDefs = dto.StoreGroupDefs;
        if (Array.Find(StoreGroupDefs, group => group.GroupType == StoreGroupType.Offers) is { } offers)
            offers.GoodIds = Array.ConvertAll(dto.SpecialOfferDefs, offer => offer.GoodId);
    }

    public IReadOnlyDictionary<int, GoodDef> Goods { get; }

    /// <summary>The special offers by the id of their good.</summary>
    public IReadOnlyDictionary<int, SpecialOfferEntry> SpecialOffers { get; }

    public StoreGroupDef[] StoreGroupDefs { get; }

    public GoodDef GetGoodById(int goodId) =>
        Goods.TryGetValue(goodId, out var good) ? good : throw new KeyNotFoundException($"Good not found: Id {goodId}");

    /// <summary>Finds a good by the base id of its product, or by its id in a platform store.</summary>
    public GoodDef GetGoodByStoreProduct(string storeProductId) =>
        _storeProductsByIds.TryGetValue(storeProductId, out var entry)
            ? entry.Good
            : throw new KeyNotFoundException($"Good not found: ProductId {storeProductId}");

    /// <summary>Returns the id in a platform store. Accepts the base id of a product or its id in any platform store.</summary>
    public string GetSpecificStoreProductId(string productId, StorePlatformType platformType) =>
        _storeProductsByIds.TryGetValue(productId, out var entry)
            ? entry.Product.GetSpecificStoreProductId(platformType)
            : throw new KeyNotFoundException($"Store product not found: ProductId {productId}");

    /// <summary>Finds a product by its base id only.</summary>
    public bool TryGetStoreProduct(string productId, [NotNullWhen(true)] out StoreProductDef? definition) =>
        _storeProducts.TryGetValue(productId, out definition);

    public SpecialOfferEntry GetSpecialOffer(int goodId) =>
        SpecialOffers.TryGetValue(goodId, out var offer) ? offer : throw new KeyNotFoundException($"Offer not found: GoodId {goodId}");

    public bool SpecialOfferExists(int goodId) => SpecialOffers.ContainsKey(goodId);

    public IReadOnlyList<SpecialOfferEntry>? GetSpecialOfferByGroup(int groupId) => _groupSpecialOffers.GetValueOrDefault(groupId);

    /// <summary>Returns the conditions of offers by the id of their good. Offers without conditions are left out.</summary>
    public Dictionary<int, UserProfileConditionBase[]> GetSpecialOfferConditions() =>
        SpecialOffers.Values.Where(offer => offer.Conditions is not null).ToDictionary(offer => offer.GoodId, offer => offer.Conditions!);

    public bool IsOneBuy(int goodId) => Goods.TryGetValue(goodId, out var good) && good.IsOneBuy;

    /// <summary>
    /// Returns the goods that share a character, item, mode or pass with this good, including itself. Returns none if it contains none of these.
    /// </summary>
    public IEnumerable<int> GetCompatibleGoods(int goodId) => FindGoods(_contents.GetPermanentContents(Goods[goodId].StuffId));

    /// <summary>Returns the goods that contain these things, one thing after another. Only characters, items, modes and passes count.</summary>
    public IEnumerable<int> GetForStuffCompatibleGoods(IEnumerable<int> stuffs) =>
        stuffs.Where(_contents.IsPermanent).SelectMany(stuffId => FindGoods([stuffId]));

    private static StoreProductDef StoreProduct(GoodDef good, StorageDef storage)
    {
        var productId = good.StoreProductId!;
        var type = good.GoodType == GoodType.Subscription ? StoreProductType.Subscription : StoreProductType.Consumable;
        return new StoreProductDef(productId, type, StorePlatforms.ToDictionary(platform => platform, PlatformId));

        string PlatformId(StorePlatformType platform) =>
            storage.OverrideProduct.TryGetValue(productId, out var overrides) && overrides.TryGetValue(platform, out var id)
                ? id
                : storage.PrefixStoreProduct.GetValueOrDefault(platform) + productId;
    }

    /// <summary>Returns the goods that contain any of these things, in the order of the definitions file.</summary>
    private IEnumerable<int> FindGoods(IEnumerable<int> stuffIds) =>
        _contents.FindContainers(stuffIds).SelectMany(stuffId => _goodIndexesByStuff[stuffId]).Order().Select(index => _goods[index].Id);
}
