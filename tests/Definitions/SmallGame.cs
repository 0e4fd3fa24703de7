/*
 * Builds a small but complete set of game definitions in memory, which tests can use as it is or
 * alter for one case. Create fills the object, lets the caller's callback change it in place and
 * returns the same instance. The entries refer to each other by id, so a change to one id must be
 * repeated wherever it is used.
 */
using Game.Common.Base;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Treasury;

namespace Definitions.Tests;

/// <summary>Creates the smallest valid definitions: one character with its items, one arena with one enemy, and the required goods.</summary>
internal static class SmallGame
{
    /// <summary>
    /// These ids connect the default items of the character with the definitions of the items, and
    /// let tests name them without repeating numbers.
    /// </summary>
    public const int Character = 1;
    public const int MainWeapon = 101;
    public const int RageWeapon = 102;
    public const int Perk = 1001;
    public const int Skin = 6101;
    public const int Pedestal = 4001;
    public const int Grave = 5001;

    /// <summary>
    /// Every call builds new objects, so a change made for one test can't reach another.
    /// </summary>
    public static DefinitionsDto Create(Action<DefinitionsDto>? change = null)
    {
        // Lists without entries are set to empty ones instead of being left null. A test that
        // needs an entry, or an invalid value, sets it in the callback.
        var dto = new DefinitionsDto
        {
            Version = 1,
            Hash = "small",
            CharacterDefs =
            [
                new()
                {
                    // Each default item needs a definition with the same id below. The weapons,
                    // the perk and the skin also point back to this character through CharacterId.
                    // The skin in turn names the weapon skins 1 and 2; weapon skin 3 is not used
                    // by it.
                    Id = Character,
                    Name = "one",
                    DefaultItems = new()
                    {
                        MainWeapon = MainWeapon, RageWeapon = RageWeapon, Perk = Perk, Skin = Skin, Pedestal = Pedestal, Grave = Grave,
                    },
                },
            ],
            WeaponDefs =
            [
                new() { Id = MainWeapon, Name = "main", WeaponType = WeaponType.Main, CharacterId = Character },
                new() { Id = RageWeapon, Name = "rage", WeaponType = WeaponType.Rage, CharacterId = Character },
            ],
            PerkDefs = [new() { Id = Perk, Name = "perk", CharacterId = Character }],
            PedestalDefs = [new() { Id = Pedestal }],
            GraveDefs = [new() { Id = Grave }],
            CharacterSkinDefs = [new() { Id = Skin, CharacterId = Character, MainWeaponSkinDefId = 1, RageWeaponSkinDefId = 2 }],
            WeaponSkinDefs = [new() { Id = 1 }, new() { Id = 2 }, new() { Id = 3 }],
            WeaponSkinIdOverrides = [],
            PerkSkinDefs = [],
            CharacterUpgradeDefs = [],
            CharacterRankDefs = [],
            ItemUpgradeLevelsDefs = [],
            CustomizationCollectionDefs = [],
            Attributes = [],
            AttributeModifiers = [],
            AttributeBoosterDefs = [],
            LevelDefs = [new() { Id = 800, Rect = new Rect(-12f, -8f, 24f, 16f), Objects = [] }],
            MapAnimationSettings = [],
            EnemySettings =
            [
                new()
                {
                    // The interactive object settings below use the same location id. The enemy
                    // subtype refers to the entry in EnemyViewDefs through EnemyViewDefId, so
                    // these numbers must change together.
                    LocationId = 80000,
                    EnemyTypes = [new() { Id = 1, SubTypes = [new() { Id = 1, Name = "common", EnemyViewDefId = 1 }] }],
                },
            ],
            InteractiveObjectSettings = [new InteractiveObjectSettings { LocationId = 80000, EnemySpawnZones = [], PlayerSpawnZones = [] }],
            ObstacleDefs = [],
            TrapDefs = [],
            EnemyViewDefs = [new EnemyViewDef { Id = 1, Name = "Common" }],
            PickupDefs = [],
            PickupTableDefs = [],
            ChestDefs = [],
            ChestSequenceDefs = [],
            ChestTypeDefs = [],
            StuffSetDefs = [],
            RandomSelectionSetDefs = [],
            LicenceDefs = [],
            Quests = [],
            GoodDefs = [.. BoosterGoods()],
            SpecialOfferDefs = [],
            StoreGroupDefs = [],
            StorageDef = new() { PrefixStoreProduct = [], OverrideProduct = [] },
            BattleBoostersDef = new() { BonusValues = [] },
            TreasuryDef = new TreasuryDef(),
            BattlePassDef = new BattlePassDef(),
            CurrencyDef = new()
            {
                SoftCurrencyGameStoreGoodIds = [],
                SoftCurrencyExternalStoreGoodIds = [],
                HardCurrencyExternalStoreGoodIds = [],
            },
            AvatarsDef = new AvatarsDef { AvatarsGroupDefs = [] },
            BadgesDef = new() { KroblePassLevels = [], VipPassLevels = [], KillerLevels = [], ProLevels = [], ChampionLevels = [] },
        };
        // The callback runs last, so it sees all the values above and can replace or remove any of
        // them. Without a callback, the definitions are returned unchanged.
        change?.Invoke(dto);
        return dto;
    }

    /// <summary>Returns a single piece and a pack of each battle booster, with the ids 1 to 8.</summary>
    private static IEnumerable<GoodDef> BoosterGoods()
    {
        // The counter is increased before each use, so the first good gets id 1.
        var id = 0;
        // Each number yields two goods: 301 gives ids 1 and 2 with the StuffId 100301, and 311
        // gives ids 7 and 8 with 100311.
        foreach (var resource in new[] { 301, 302, 303, 311 })
        {
            yield return new() { Id = ++id, StuffId = 100000 + resource, Amount = 1, Currency = ResourceType.Krobles };
            // The pack differs from the single piece only in its id and its amount of 5.
            yield return new() { Id = ++id, StuffId = 100000 + resource, Amount = 5, Currency = ResourceType.Krobles };
        }
    }
}
