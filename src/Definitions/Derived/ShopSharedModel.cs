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
    private readonly ILookup<int, int> _placesByStuff;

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
        _placesByStuff = Enumerable.Range(0, _goods.Length).ToLookup(place => _goods[place].StuffId);

        StoreGroupDefs = dto.StoreGroupDefs;
        if (Array.Find(StoreGroupDefs, group => group.GroupType == StoreGroupType.Offers) is { } offers)
            offers.GoodIds = Array.ConvertAll(dto.SpecialOfferDefs, offer => offer.GoodId);
    }

    public IReadOnlyDictionary<int, GoodDef> Goods { get; }

    /// <summary>By good.</summary>
    public IReadOnlyDictionary<int, SpecialOfferEntry> SpecialOffers { get; }

    public StoreGroupDef[] StoreGroupDefs { get; }

    public GoodDef GetGoodById(int goodId) =>
        Goods.TryGetValue(goodId, out var good) ? good : throw new KeyNotFoundException($"Good not found: Id {goodId}");

    /// <summary>Takes a base id or the id in a platform store.</summary>
    public GoodDef GetGoodByStoreProduct(string storeProductId) =>
        _storeProductsByIds.TryGetValue(storeProductId, out var entry)
            ? entry.Good
            : throw new KeyNotFoundException($"Good not found: ProductId {storeProductId}");

    /// <summary>Takes a base id or the id in a platform store.</summary>
    public string GetSpecificStoreProductId(string productId, StorePlatformType platformType) =>
        _storeProductsByIds.TryGetValue(productId, out var entry)
            ? entry.Product.GetSpecificStoreProductId(platformType)
            : throw new KeyNotFoundException($"Store product not found: ProductId {productId}");

    /// <summary>Takes a base id only.</summary>
    public bool TryGetStoreProduct(string productId, [NotNullWhen(true)] out StoreProductDef? definition) =>
        _storeProducts.TryGetValue(productId, out definition);

    public SpecialOfferEntry GetSpecialOffer(int goodId) =>
        SpecialOffers.TryGetValue(goodId, out var offer) ? offer : throw new KeyNotFoundException($"Offer not found: GoodId {goodId}");

    public bool SpecialOfferExists(int goodId) => SpecialOffers.ContainsKey(goodId);

    public IReadOnlyList<SpecialOfferEntry>? GetSpecialOfferByGroup(int groupId) => _groupSpecialOffers.GetValueOrDefault(groupId);

    /// <summary>By good, for the offers that have conditions.</summary>
    public Dictionary<int, UserProfileConditionBase[]> GetSpecialOfferConditions() =>
        SpecialOffers.Values.Where(offer => offer.Conditions is not null).ToDictionary(offer => offer.GoodId, offer => offer.Conditions!);

    public bool IsOneBuy(int goodId) => Goods.TryGetValue(goodId, out var good) && good.IsOneBuy;

    /// <summary>The goods that give something that this good gives too, itself among them.</summary>
    public IEnumerable<int> GetCompatibleGoods(int goodId) => FindGoods(_contents.Of(Goods[goodId].StuffId));

    /// <summary>For each thing in turn the goods that give it.</summary>
    public IEnumerable<int> GetForStuffCompatibleGoods(IEnumerable<int> stuffs) =>
        stuffs.Where(_contents.IsLasting).SelectMany(stuffId => FindGoods([stuffId]));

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

    /// <summary>In the order of the file.</summary>
    private IEnumerable<int> FindGoods(IEnumerable<int> things) =>
        _contents.FindGivers(things).SelectMany(stuffId => _placesByStuff[stuffId]).Order().Select(place => _goods[place].Id);
}
