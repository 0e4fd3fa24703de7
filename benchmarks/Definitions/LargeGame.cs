/*
 * Generates definitions whose size grows with a scale, and whose references point to entries that
 * exist. Characters come first, because the other items, sets and goods refer to their ids. Items
 * numbers all inventory items from one shared counter, while Many passes an index from which sets,
 * goods and offers derive their ids and references. Nothing is random, so the same scale gives the
 * same data.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;

namespace Benchmarks.Definitions;

/// <summary>Definitions of a game with 10,000 goods and 2,000 items, or a multiple of these.</summary>
internal static class LargeGame
{
    /// <summary>
    /// Stuff ids are one of these bases plus the id of the item, character or set: item 51 is
    /// 1000051, character 1 is 1100001 and set 0 is 2000000. Item ids go up to 2000 * scale, so the
    /// ranges of items and characters stay apart up to a scale of 50.
    /// </summary>
    private const int ItemStuff = 1000000;
    private const int CharacterStuff = 1100000;
    private const int SetStuff = 2000000;

    public static DefinitionsDto Create(int scale)
    {
        // All calls of Items share this counter, so their order decides the ids. At scale 1,
        // characters get 1 to 50, weapons 51 to 150, perks 151 to 200, skins 201 to 800, pedestals
        // 801 to 1400 and graves 1401 to 2000. GetItemId relies on characters being first: it
        // returns 51 for 0, 2000 for 1949, and 51 again for 1950.
        var nextId = 1;
        var characters = Items<CharacterDef>(50, _ => { });
        var characterIds = Array.ConvertAll(characters, character => character.Id);
        // The 8 booster goods have the ids 1 to 8, so the others start at 9 and end at 10000 at
        // scale 1. Every tenth of these sells a set, and the sets repeat: index 5010 gives 501 %
        // 500, which is set 1. Every twentieth has a store product. Offers refer to goods from 9
        // on, four to a group, so goods 9 to 12 form group 0.
        var dto = new DefinitionsDto
        {
            CharacterDefs = characters,
            WeaponDefs = Items<WeaponDef>(100, weapon =>
            {
                weapon.CharacterId = OwnerOf(weapon.Id);
                weapon.WeaponType = weapon.Id % 2 == 0 ? WeaponType.Main : WeaponType.Rage;
                // The 19 keys are 0 to 18, with values from 0 to 27.
                weapon.AttributeBaseValues = Enumerable.Range(0, 19)
                    .ToDictionary(type => (Game.Common.Definitions.Models.Attributes.AttributeType)type, type => 1.5f * type);
            }),
            PerkDefs = Items<PerkDef>(50, perk => perk.CharacterId = OwnerOf(perk.Id)),
            CharacterSkinDefs = Items<CharacterSkinDef>(600, skin => skin.CharacterId = OwnerOf(skin.Id)),
            PedestalDefs = Items<PedestalDef>(600, pedestal => pedestal.CharacterIds = pedestal.Id % 4 == 0 ? [OwnerOf(pedestal.Id)] : []),
            GraveDefs = Items<GraveDef>(600, _ => { }),
            StuffSetDefs = Many(500, i => new StuffSetDef
            {
                Id = i,
                Stuffs =
                    [new() { StuffId = CharacterStuff + OwnerOf(i) }, new() { StuffId = ItemStuff + GetItemId(i) }, new() { StuffId = 100001, Amount = 500 }],
            }),
            GoodDefs = [.. BoosterGoods(), .. Many(10000 - 8, i => new GoodDef
            {
                Id = i + 9,
                Currency = ResourceType.Krobles,
                CurrencyAmount = 100 + i,
                StuffId = i % 10 == 0 ? SetStuff + i / 10 % (500 * scale) : ItemStuff + GetItemId(i),
                StoreProductId = i % 20 == 0 ? $"product_{i}" : null,
            })],
            SpecialOfferDefs = Many(500, i => new SpecialOfferEntry { GoodId = i + 9, GroupId = i / 4 }),
            StorageDef = new() { PrefixStoreProduct = new() { [StorePlatformType.GooglePlay] = "google." }, OverrideProduct = [] },
            WeaponSkinDefs = [],
            WeaponSkinIdOverrides = [],
            PerkSkinDefs = [],
            CharacterUpgradeDefs = [],
            CharacterRankDefs = [],
            ItemUpgradeLevelsDefs = [],
            CustomizationCollectionDefs = [],
            Attributes = [],
            AttributeModifiers = [],
            AttributeBoosterDefs = [],
            LevelDefs = [],
            MapAnimationSettings = [],
            EnemySettings = [],
            InteractiveObjectSettings = [],
            ObstacleDefs = [],
            TrapDefs = [],
            EnemyViewDefs = [],
            PickupDefs = [],
            PickupTableDefs = [],
            ChestDefs = [],
            ChestSequenceDefs = [],
            ChestTypeDefs = [],
            RandomSelectionSetDefs = [],
            LicenceDefs = [],
            Quests = [],
            StoreGroupDefs = [],
            BattleBoostersDef = new() { BonusValues = [] },
            TreasuryDef = new(),
            BattlePassDef = new(),
            CurrencyDef = new() { SoftCurrencyGameStoreGoodIds = [], SoftCurrencyExternalStoreGoodIds = [], HardCurrencyExternalStoreGoodIds = [] },
            AvatarsDef = new() { AvatarsGroupDefs = [] },
            BadgesDef = new() { KroblePassLevels = [], VipPassLevels = [], KillerLevels = [], ProLevels = [], ChampionLevels = [] },
        };
        return dto;

        // The remainder keeps the index in range for any id that isn't negative: with 50
        // characters, id 50 gives character 1 and id 51 gives character 2.
        int OwnerOf(int id) => characterIds[id % characterIds.Length];

        // Returns the id of an item that isn't a character, because characters have their own type of stuff.
        int GetItemId(int i) => characterIds.Length + 1 + i % (1950 * scale);

        T[] Items<T>(int count, Action<T> finish)
            where T : BaseInventoryItemDef, new() => Many(count, _ =>
            {
                var item = new T { Id = nextId++, Name = "item" };
                finish(item);
                return item;
            });

        T[] Many<T>(int count, Func<int, T> create) => [.. Enumerable.Range(0, count * scale).Select(create)];
    }

    private static IEnumerable<GoodDef> BoosterGoods()
    {
        int[] boosters = [301, 302, 303, 311];
        // Each booster is sold twice in a row, as one piece and as two: goods 1 and 2 have stuff
        // 100301 with the amounts 1 and 2, and goods 7 and 8 have stuff 100311. Their number
        // doesn't depend on the scale.
        return Enumerable.Range(0, 8).Select(i => new GoodDef { Id = i + 1, StuffId = 100000 + boosters[i / 2], Amount = 1 + i % 2 });
    }
}
