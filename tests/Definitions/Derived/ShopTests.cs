/*
 * Checks how the shop translates store product ids, finds goods with common contents and links
 * special offers to groups. The Shop helper applies a test's change to the small game, derives the
 * stuff definitions from the result and builds the shop from both. The memory test does these
 * steps itself, so that it can measure the last one alone.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;

namespace Definitions.Tests.Derived;

public class ShopTests
{
    /// <summary>
    /// CharacterStuff and CharacterCards name the same character and differ in the slot digit, so
    /// they are different stuffs.
    /// </summary>
    private const int CharacterStuff = 1100001;
    private const int CharacterCards = 1110001;
    private const int ModeStuff = 1200040;

    /// <summary>
    /// The override exists for Google Play alone, so "named" still gets the prefix on Apple. Google
    /// Play has no prefix, which leaves "plain" unchanged.
    /// </summary>
    [Theory]
    [InlineData("plain", "apple.plain", "plain")]
    [InlineData("named", "apple.named", "special")]
    public void StoreProductIdsUseTheOverrideOrThePrefixOfThePlatform(string product, string appleId, string googleId)
    {
        var shop = Shop(dto =>
        {
            dto.StorageDef.PrefixStoreProduct = new() { [StorePlatformType.AppleStore] = "apple." };
            dto.StorageDef.OverrideProduct = new() { ["named"] = new() { [StorePlatformType.GooglePlay] = "special" } };
            dto.GoodDefs = [Good(1, ModeStuff, "plain"), Good(2, ModeStuff, "named"), Good(3, ModeStuff, "")];
        });

        // The input is the id of the other platform, so it must first be traced back to the good's
        // own product id.
        Assert.Equal(appleId, shop.GetSpecificStoreProductId(googleId, StorePlatformType.AppleStore));
        Assert.Equal(googleId, shop.GetSpecificStoreProductId(appleId, StorePlatformType.GooglePlay));
        Assert.Equal(product, shop.GetSpecificStoreProductId(appleId, StorePlatformType.Unknown));
        // This lookup accepts a platform's id, whereas TryGetStoreProduct knows just the id in the
        // definition.
        Assert.Equal(product, shop.GetGoodByStoreProduct(appleId).StoreProductId);
        Assert.True(shop.TryGetStoreProduct(product, out _));
        Assert.False(shop.TryGetStoreProduct(appleId, out _));
    }

    [Fact]
    public void GoodsAreCompatibleIfTheirSetsShareContents()
    {
        var shop = Shop(dto =>
        {
            // The sets contain each other, which no valid file does.
            dto.StuffSetDefs =
            [
                new() { Id = 1, Stuffs = [new() { StuffId = CharacterStuff }, new() { StuffId = 2000002 }] },
                new() { Id = 2, Stuffs = [new() { StuffId = ModeStuff }, new() { StuffId = 2000001 }] },
            ];
            // Good 1 sells set 1, which reaches the character directly and the mode through set 2.
            // It therefore shares contents with goods 2 and 4, though these two share nothing with
            // each other.
            dto.GoodDefs = [Good(1, 2000001), Good(2, ModeStuff), Good(3, CharacterCards), Good(4, CharacterStuff)];
        });

        Assert.Equal([1, 2, 4], shop.GetCompatibleGoods(1));
        Assert.Equal([1, 2], shop.GetCompatibleGoods(2));
        // Good 3 isn't even listed as compatible with itself.
        Assert.Empty(shop.GetCompatibleGoods(3));
        // The lists are joined in input order without removing duplicates: 1 and 4 for the
        // character, nothing for the unknown 17, then 1 and 2 for the mode.
        Assert.Equal([1, 4, 1, 2], shop.GetForStuffCompatibleGoods([CharacterStuff, 17, ModeStuff]));
    }

    [Fact]
    public void SharedSetsTakeMemoryOnlyOnce()
    {
        const int Count = 3000;
        var ids = Enumerable.Range(1, Count).ToArray();
        var dto = SmallGame.Create(dto =>
        {
            dto.WeaponDefs = Array.ConvertAll(ids, id => new WeaponDef { Id = id + 100 });
            // Perk ids share the inventory number range with weapons, and the weapons here take
            // 101 to 3100, which would collide with perk 1001.
            dto.PerkDefs = [];
            // Set 3001 holds all the weapons, and each of the other 3000 sets contains just that
            // set.
            dto.StuffSetDefs =
            [
                new() { Id = Count + 1, Stuffs = [.. ids.Select(id => new StuffRewardDescription { StuffId = 1000100 + id })] },
                .. ids.Select(id => new StuffSetDef { Id = id, Stuffs = [new() { StuffId = 2000001 + Count }] }),
            ];
            dto.GoodDefs = Array.ConvertAll(ids, id => Good(id, 2000000 + id));
        });
        // Built before the measurement, so that its memory isn't counted.
        var stuffs = new StuffModel(dto).StuffDefs;

        var before = GC.GetAllocatedBytesForCurrentThread();
        var shop = new ShopSharedModel(dto, stuffs);

        // The limit is 3 million bytes. A separate copy of the contents per good would need 3000 *
        // 3000 = 9 million entries and exceed it.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000 * Count);
        Assert.Equal(ids, shop.GetCompatibleGoods(Count));
    }

    [Fact]
    public void SpecialOffersFillTheirGroupAndAreFoundByGoodAndGroup()
    {
        var shop = Shop(dto =>
        {
            // The good listed in the Offers group is replaced by the goods of the special offers,
            // in definition order; the Chests group keeps its own.
            dto.StoreGroupDefs = [new() { GroupType = StoreGroupType.Chests, GoodIds = [1] }, new() { GroupType = StoreGroupType.Offers, GoodIds = [1] }];
            dto.SpecialOfferDefs = [new() { GoodId = 4, GroupId = 1, Conditions = [] }, new() { GoodId = 3, GroupId = 1 }];
        });

        Assert.Equal([[1], [4, 3]], shop.StoreGroupDefs.Select(group => group.GoodIds));
        Assert.Equal([4, 3], shop.GetSpecialOfferByGroup(1)!.Select(offer => offer.GoodId));
        Assert.Null(shop.GetSpecialOfferByGroup(2));
        // An empty condition list still counts as having conditions; offer 3, which sets none, is
        // left out.
        Assert.Equal([4], shop.GetSpecialOfferConditions().Keys);
        Assert.Equal("Offer not found: GoodId 1", Assert.Throws<KeyNotFoundException>(() => shop.GetSpecialOffer(1)).Message);
    }

    private static GoodDef Good(int id, int stuffId, string? product = null) => new() { Id = id, StuffId = stuffId, StoreProductId = product };

    /// <summary>
    /// The stuff definitions must come from the same changed dto, or the shop would resolve its
    /// goods against different contents.
    /// </summary>
    private static ShopSharedModel Shop(Action<DefinitionsDto> change)
    {
        var dto = SmallGame.Create(change);
        return new ShopSharedModel(dto, new StuffModel(dto).StuffDefs);
    }
}
