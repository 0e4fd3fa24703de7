/*
 * Builds a set of small game definitions in code and loads it into the shared BaseDataFacade.
 * Tests call Load first and then pick content through the constants and id functions. Create
 * assembles the set with the help of the other Create methods, whose results refer to each other
 * by number: a character names its weapons, perk and skin, and an enemy names its view and loot
 * table. An id changed in one place must therefore change in the others, too. Character and enemy
 * ids follow from enum values.
 */
using Game.Common.Base;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Definitions.Models.Loot;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Treasury;
using Game.Server.Fight.Actors.Enemies;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Helpers;

/// <summary>
/// Small game definitions for tests: one character per perk, all types of weapons and enemies, and a location with the objects of all modes.
/// </summary>
public static class TestGame
{
    /// <summary>
    /// The main location, with the obstacles of CreateLevel and the objects of CreateObjects. The
    /// id of a level is that of its location divided by 100, here 800, so locations have to differ
    /// before their last two digits.
    /// </summary>
    public const int Location = 80000;
    public const int Empty = 80100;

    /// <summary>A location with valid and invalid obstacles, spawn zones and activatable objects.</summary>
    public const int Broken = 80200;

    /// <summary>A location with activatable objects, far from each other. See <see cref="YardObject"/>.</summary>
    public const int Yard = 80300;

    public const int EnemyDamage = 10;
    /// <summary>
    /// Enemy ids are the number of the behavior plus 1, so this fits only while Beetle has the
    /// number 1.
    /// </summary>
    public const int BeetleEnemyId = 2;

    /// <summary>Fires three shots with pauses, after a delay.</summary>
    public const int BurstWeapon = 301;

    /// <summary>Fires three shots at once.</summary>
    public const int SalvoWeapon = 302;

    /// <summary>Fires one shot after aiming, with a clip of two.</summary>
    public const int AimedWeapon = 303;

    /// <summary>Fires one shot after aiming, without a clip.</summary>
    public const int SteadyWeapon = 304;

    /// <summary>Has a clip of two shots, which doesn't refill within a life.</summary>
    public const int SlowClipWeapon = 305;

    /// <summary>An id that doesn't exist.</summary>
    public const int Nothing = 999;

    private const string Hash = "test";

    private static readonly Lock Sync = new();

    /// <summary>
    /// The position decides the character: the ability at index 0 belongs to character 1. The
    /// values come sorted by number, so an ability inserted in the middle shifts the characters
    /// after it. CharacterWith still finds the right one then.
    /// </summary>
    private static readonly AbilityLogic[] Abilities = [.. Enum.GetValues<AbilityLogic>().Where(static ability => ability != AbilityLogic.None)];

    private static readonly ProjectileType[] Projectiles =
        [.. Enum.GetValues<ProjectileType>().Where(static projectile => projectile != ProjectileType.None)];

    public static int CharacterCount => Abilities.Length;

    /// <summary>
    /// Main weapons start at 101, rage weapons at 201 and timed weapons at 301, so the ranges stay
    /// apart for up to 100 characters.
    /// </summary>
    public static int MainWeapon(int character) => 100 + character;

    public static int RageWeapon(int character) => 200 + character;

    public static int Perk(int character) => 1000 + character;

    public static int Skin(int character) => 6100 + character;

    /// <summary>
    /// The ability at index 2 gives character 3. An ability that isn't in the list, such as None,
    /// gives 0, which is no character.
    /// </summary>
    public static int CharacterWith(AbilityLogic ability) => Array.IndexOf(Abilities, ability) + 1;

    /// <summary>
    /// Goes by the main weapon; the character before has the same projectile in the rage weapon.
    /// The result exists only up to CharacterCount, which counts abilities and not projectiles.
    /// </summary>
    public static int CharacterWith(ProjectileType projectile) => Array.IndexOf(Projectiles, projectile) + 1;

    /// <summary>
    /// Replaces the definitions for the whole process. Further calls do nothing while the hash
    /// still matches, so each test can call this at its start.
    /// </summary>
    public static void Load()
    {
        // Checking and loading have to be one step, or two tests could both find another hash, and
        // one would load again while the other already reads.
        lock (Sync)
        {
            // The tests of the client use this class, too, and some of them load the real content.
            if (BaseDataFacade.Instance.Hash != Hash)
                BaseDataFacade.Instance.InitFromDto(Create());
        }
    }

    /// <summary>
    /// Nothing, 999, is used below for an obstacle, an enemy, a pickup and a loot table that are
    /// meant to be missing. No definition may get this id, or the tests of invalid content lose
    /// their subject.
    /// </summary>
    private static DefinitionsDto Create() => new()
    {
        Version = 1,
        Hash = Hash,
        CharacterDefs = [.. Each(CreateCharacter)],
        WeaponDefs =
        [
            .. Each(id => CreateWeapon(id, WeaponType.Main)),
            .. Each(id => CreateWeapon(id, WeaponType.Rage)),
            CreateTimedWeapon(BurstWeapon, before: 2, shot: 1, count: 3, pause: 3, after: 4),
            CreateTimedWeapon(SalvoWeapon, before: 0, shot: 0, count: 3, pause: 0, after: 1),
            CreateTimedWeapon(AimedWeapon, before: 1, shot: 1, count: 1, pause: 2, after: 0, aim: 3, cells: 2),
            CreateTimedWeapon(SteadyWeapon, before: 1, shot: 1, count: 1, pause: 0, after: 1, aim: 3),
            CreateTimedWeapon(SlowClipWeapon, before: 1, shot: 1, count: 1, pause: 0, after: 1, cells: 2, ticksPerCell: 1000),
        ],
        PerkDefs = [.. Each(CreatePerk)],
        PedestalDefs = [new() { Id = 4001 }],
        GraveDefs = [new() { Id = 5001, Radius = 1f, TransferPackLoadTimeMs = 200, TransferPackMultiplier = 0.25f }],
        CharacterSkinDefs =
            [.. Each(id => new CharacterSkinDef { Id = Skin(id), CharacterId = id, MainWeaponSkinDefId = 1, RageWeaponSkinDefId = 1, MainPerkSkinDefId = 1 })],
        WeaponSkinDefs = [new() { Id = 1, Animations = new(), Bullet = new() }],
        WeaponSkinIdOverrides = [],
        PerkSkinDefs = [new() { Id = 1 }],
        CharacterUpgradeDefs = [],
        CharacterRankDefs = [],
        ItemUpgradeLevelsDefs = [],
        CustomizationCollectionDefs = [],
        Attributes = [.. Enum.GetValues<AttributeType>().Select(type => new AttributeDef { Type = type, MinValue = 0f, MaxValue = 10000f })],
        AttributeModifiers =
        [
            new()
            {
                // As factors on the base speed of 3 from CreateCharacter, the two values give 1.5
                // and 0.75. Characters, weapons and perks are created with empty modifier lists,
                // so they start from their plain base values.
                Id = 1,
                AttributeType = AttributeType.PlayerMovementSpeed,
                ModifierType = AttributeModifierType.FinalMultiplier,
                LevelValues = [0.5f, 0.25f],
            },
            new() { Id = 2, AttributeType = AttributeType.EnemySpeed, ModifierType = AttributeModifierType.FinalMultiplier, LevelValues = [1.5f] },
        ],
        AttributeBoosterDefs = [new() { Id = 1, AttributeModifiers = [2] }],
        LevelDefs =
        [
            CreateLevel(),
            new() { Id = Empty / 100, Rect = new Rect(-12f, -8f, 24f, 16f), Objects = [] },
            new() { Id = Yard / 100, Rect = new Rect(-12f, -8f, 24f, 16f), Objects = [] },
            new()
            {
                Id = Broken / 100,
                Rect = new Rect(-12f, -8f, 24f, 16f),
                Objects =
                [
                    new() { Type = LevelDef.ObjectType.Obstacle, DefId = Nothing, Position = new(-4f, 0f), Scale = Vector2.one },
                    new() { Type = LevelDef.ObjectType.Obstacle, DefId = 1, Position = new(4f, 0f), Scale = Vector2.one },
                ],
            },
        ],
        MapAnimationSettings =
        [
            new()
            {
                // Takes the id of the level, 800, not that of the location. The second star leaves
                // its position at the default.
                Id = Location / 100,
                EnvironmentAnimations = [new() { AnimationName = "flag" }],
                InteractiveAnimations = [new() { AnimationName = "star", Position = new Vector2(3f, 2f) }, new() { AnimationName = "star" }],
            },
        ],
        EnemySettings =
            [CreateEnemySettings(Location, 30), CreateEnemySettings(Empty, 0), CreateEnemySettings(Yard, 10), CreateEnemySettings(Broken, 30, Nothing)],
        InteractiveObjectSettings =
        [
            CreateObjects(),
            new()
            {
                LocationId = Empty,
                PlayerSpawnZones = [new() { SpawnArea = new Rect(-10f, -6f, 20f, 12f), Capacity = 16 }],
                EnemySpawnZones = [],
            },
            new()
            {
                LocationId = Yard,
                PlayerSpawnZones = [new() { SpawnArea = new Rect(-1f, -7f, 2f, 1f), Capacity = 16 }],
                EnemySpawnZones = [],
                EnemyEventSpawnZones =
                [
                    new()
                    {
                        // The spawn event refers back to this id, so the zone reacts to players
                        // who enter the zone itself. It covers x from 6 to 10, while players start
                        // between -1 and 1, so they are outside at first. Of the two enemy ids,
                        // only the first exists.
                        Id = 1,
                        SpawnArea = new Rect(6f, -7f, 4f, 3f),
                        Capacity = 2,
                        EnemyTypeId = 1,
                        EnemySubTypesId = [(int)EnemyBehaviorTypes.BrannikZombie + 1, Nothing],
                        SpawnCooldown = 5,
                        SpawnEvents = [new PlayerIntersectsEnemySpawnZoneConfig { SpawnZoneId = 1 }],
                        EnableTriggers = [new() { Delay = 10, BattleEvent = new TimeSinceStartElapsedConfig { IsOneShot = true } }],
                        DisableTriggers = [],
                    },
                ],
                ActivatableObjects = [.. CreateYard()],
                Collectors =
                [
                    new() { Id = 1, Capacity = 10, TransferPackSize = 4, TransferPackLoadTimeMs = 200, GraphicsName = "box" },
                    new() { Id = 2, Capacity = 40, TransferPackSize = 1, TransferPackLoadTimeMs = 200, GraphicsName = "slow box" },
                ],
            },
            new()
            {
                LocationId = Broken,
                EnemySpawnZones =
                [
                    new() { SpawnArea = new Rect(-2f, -2f, 4f, 4f) },
                    new() { SpawnArea = new Rect(-2f, -2f, 4f, 4f), Size = EnemySpawnZoneSize.Small },
                ],
                PickupSpawnZones =
                [
                    new() { SpawnArea = new Rect(-4f, -4f, 8f, 8f), PickupTypeId = Nothing, SpawnTimes = 1 },
                    new() { SpawnArea = new Rect(-4f, -4f, 8f, 8f), PickupTypeId = 4, SpawnTimes = 1 },
                    new() { SpawnArea = new Rect(-4f, -4f, 8f, 8f), PickupTypeId = 1, SpawnTimes = 1 },
                ],
                ActivatableObjects =
                [
                    new() { Id = 1, States = [new()] },
                    new() { Id = 2, States = [new() { Activator = new ActivatorConfigTime { Ticks = 1000 }, Logic = new LogicConfigNextState() }] },
                ],
            },
        ],
        ObstacleDefs = [new() { Id = 1, Name = "box", Polygon = Polygon.NewBox(2f) }],
        TrapDefs = [.. CreateTraps()],
        EnemyViewDefs = [.. Enum.GetValues<EnemyBehaviorTypes>().Select(CreateEnemyView)],
        PickupDefs =
        [
            new() { Id = 1, Name = "Krobles1", ResourceType = ArenaResourceType.Krobles, Value = 1f },
            new() { Id = 2, Name = "Health", ResourceType = ArenaResourceType.Health, Value = 30f, Lifetime = 300 },
            new() { Id = 3, Name = "Rage", ResourceType = ArenaResourceType.RageEnergy, Value = 20f, Lifetime = 300 },
            new() { Id = 4, Name = "Flag", ResourceType = ArenaResourceType.Flag, Value = 1f },
        ],
        PickupTableDefs =
        [
            Table(1, (1, 0, 3)),
            Table(2, (1, 0, 5), (2, 1, 1), (3, 2, 1)),
            Table(3, (1, 0, 0)),
            Table(4, (Nothing, 0, 1)),
            Table(1023, (4, 0, 1)),
        ],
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
        BattleRewardsDef = new() { BonusPercentByLeague = [0, 5, 10] },
        TreasuryDef = new TreasuryDef(),
        BattlePassDef = new BattlePassDef(),
        CurrencyDef = new() { SoftCurrencyGameStoreGoodIds = [], SoftCurrencyExternalStoreGoodIds = [], HardCurrencyExternalStoreGoodIds = [] },
        AvatarsDef = new AvatarsDef { AvatarsGroupDefs = [] },
        BadgesDef = new() { KroblePassLevels = [], VipPassLevels = [], KillerLevels = [], ProLevels = [], ChampionLevels = [] },
        PlayerDef = new() { BackwardsSpeed = 0.8f, WalkReferenceSpeed = 3f, SlotNames = [], PlayerSpawnDelayMs = 3000 },
        CommonSettings = new()
        {
            SpritePixelsPerUnit = 100f,
            SkeltaScale = 1,
            Aggr = new()
            {
                MaxPassiveEnemies = 10,
                MaxAggressiveEnemies = 8,
                PlayerAggressionRadius = 4f,
                LosePassiveTargetSeconds = 5,
                LoseAggressiveTargetSeconds = 5,
                MaxPassiveEnemiesModifier = 0.5f,
                EnemyReaggrDelayMs = 500,
            },
            ExplosionEffect = new() { Radius = 2f, Damage = 40 },
            HammerWeapon = new() { DistanceToCenter = 1.5f, Radius = 1.5f, StunDuration = 10 },
            EnemyEffect = new() { FreezeRadius = 2f, FreezeDuration = 10, BaitRadius = 3f, BaitDuration = 15 },
            EnemyBehaviour = new()
            {
                IsMigrationEnabled = true,
                RadiusNearSpawn = 2f,
                RadiusNearCollector = 3f,
                EnemySpawnBorderSize = new Vector2(16f, 10f),
            },
        },
    };

    private static IEnumerable<T> Each<T>(Func<int, T> create) => Enumerable.Range(1, CharacterCount).Select(create);

    /// <summary>
    /// The items with the same character number belong together, while all characters share one
    /// pedestal and one grave. The health of 100 equals five times the WeaponDamage in
    /// CreateWeapon, before armor and modifiers count.
    /// </summary>
    private static CharacterDef CreateCharacter(int id) => new()
    {
        Id = id,
        Name = $"character{id}",
        DefaultItems = new()
        {
            MainWeapon = MainWeapon(id),
            RageWeapon = RageWeapon(id),
            Perk = Perk(id),
            Skin = Skin(id),
            Pedestal = 4001,
            Grave = 5001,
        },
        AttributeModifierIds = [],
        AttributeBaseValues = new()
        {
            [AttributeType.PlayerMaxHealth] = 100f,
            [AttributeType.PlayerMovementSpeed] = 3f,
            [AttributeType.PlayerKrobleSpeed] = 1f,
            [AttributeType.PlayerKrobleCapacity] = 100f,
            [AttributeType.PlayerOthersPerkDuration] = 1f,
            [AttributeType.PlayerArmor] = 1f,
        },
    };

    /// <summary>
    /// Makes the main or the rage weapon of a character. With five projectile types, character 1
    /// would get those at index 0 and 1, and character 5 those at index 4 and 0, as the remainder
    /// leads back to the start. So there may be more characters than projectiles.
    /// </summary>
    private static WeaponDef CreateWeapon(int character, WeaponType type)
    {
        // The rage weapon has the type that follows the main weapon's.
        var projectile = Projectiles[(character - (type == WeaponType.Main ? 1 : 0)) % Projectiles.Length];
        // Aiming and attack type follow from the projectile. A ballistic one and a delayed effect
        // are both area attacks, but only the ballistic one is aimed at a point.
        var weapon = new WeaponDef
        {
            Id = type == WeaponType.Main ? MainWeapon(character) : RageWeapon(character),
            Name = $"{type}{projectile}",
            WeaponType = type,
            CharacterId = character,
            Projectile = projectile,
            DelayBeforeShoot = 1,
            DelayAfterShoot = 1,
            AimingType = projectile == ProjectileType.BallisticProjectile ? AimingType.InPointRelease : AimingType.InSectorHold,
            AttackTypesFlag = projectile switch
            {
                ProjectileType.BallisticProjectile or ProjectileType.DelayedEffect => AttackTypes.AOEAttack,
                ProjectileType.Hammer => AttackTypes.MeleeAttack,
                _ => AttackTypes.StraightAttack,
            },
            AttributeModifierIds = [],
            AttributeBaseValues = new()
            {
                [AttributeType.WeaponDamage] = 20f,
                [AttributeType.WeaponShootDelay] = 2f,
                [AttributeType.WeaponShootScatter] = 30f,
                [AttributeType.WeaponShootDistance] = 5f,
                [AttributeType.WeaponBurstCount] = 1f,
                [AttributeType.WeaponAoeSize] = 3f,
                [AttributeType.WeaponDotDamage] = 2f,
                [AttributeType.WeaponDotDelay] = 5f,
                [AttributeType.WeaponDotDuration] = 20f,
                [AttributeType.WeaponRageEnergyForActivation] = 30f,
            },
        };
        // Weapons of these four types have no Bullet. The others share the same values, with a
        // FlyDistance of 6, a little more than the WeaponShootDistance of 5.
        if (projectile is not (ProjectileType.DamageInSector or ProjectileType.Hammer or ProjectileType.Flamethrower or ProjectileType.SelfHeal))
            weapon.Bullet = new() { FlyDistance = 6f, Velocity = 12f, Radius = 0.15f, Height = 0.4f };
        return weapon;
    }

    /// <summary>
    /// Makes a bullet weapon from its timings. An aim above 0 also turns on HasDelayForAutoAim, and
    /// 0 cells stand for no clip. SlowClipWeapon needs 1000 ticks per cell, 100 times the default.
    /// These weapons name character 1 as their owner but aren't among its default items, so a test
    /// has to choose them by id.
    /// </summary>
    private static WeaponDef CreateTimedWeapon(
        int id, int before, int shot, int count, int pause, int after,
        int aim = 0, int cells = 0, int ticksPerCell = 10) => new()
        {
            Id = id,
            Name = "timed",
            WeaponType = WeaponType.Main,
            CharacterId = 1,
            Projectile = ProjectileType.Bullet,
            DelayBeforeShoot = before,
            DelayAfterShoot = after,
            HasDelayForAutoAim = aim > 0,
            AimingType = AimingType.InSectorHold,
            AttackTypesFlag = AttackTypes.StraightAttack,
            AttributeModifierIds = [],
            AttributeBaseValues = new()
            {
                [AttributeType.WeaponShootDelay] = shot,
                [AttributeType.WeaponBurstCount] = count,
                [AttributeType.WeaponBurstDelay] = pause,
                [AttributeType.WeaponAimDelay] = aim,
                [AttributeType.WeaponClipCells] = cells,
                [AttributeType.WeaponClipCellRecoveryDelay] = ticksPerCell,
                [AttributeType.WeaponShootDistance] = 5f,
            },
        };

    /// <summary>
    /// Makes the perk for the ability at index character - 1, the reverse of CharacterWith. Perks
    /// get enemy settings whether they summon something or not. Their loot table 3 has a single row
    /// with an amount of 0, so it yields nothing.
    /// </summary>
    private static PerkDef CreatePerk(int character)
    {
        var ability = Abilities[character - 1];
        // In CreateEnemyView, the bomb has a DeathDelay of 500 and the beetle has none.
        var summoned = ability == AbilityLogic.Teleporter ? EnemyBehaviorTypes.InstantDeathBomb : EnemyBehaviorTypes.Beetle;
        return new()
        {
            Id = Perk(character),
            Name = ability.ToString(),
            CharacterId = character,
            AbilityLogic = ability,
            AimingType = ability == AbilityLogic.Tweech ? AimingType.InOwnerActor : AimingType.InPointRelease,
            AnimationTicks = 3,
            EnemySettings = new()
            {
                PerkEnemyViewId = (int)summoned + 1,
                LootTableDefId = 3,
                AttackType = EnemyAttackType.None,
                AttackCooldown = 1000,
                AttackDelayMs = 200,
            },
            AttributeModifierIds = [],
            AttributeBaseValues = new()
            {
                [AttributeType.PerkDuration] = 30f,
                [AttributeType.PerkCooldown] = 50f,
                [AttributeType.PerkRadius] = 2f,
                [AttributeType.PerkDistance] = 4f,
                [AttributeType.PerkReaggrRadius] = 3f,
                [AttributeType.PerkSpawnMaxHealth] = 50f,
                [AttributeType.PerkSpawnDamagePerHit] = 5f,
                [AttributeType.PerkSpawnMaxSpeed] = 2f,
                [AttributeType.PerkSpawnAttackRange] = 1f,
                [AttributeType.PerkBoostId] = 1f,
            },
        };
    }

    /// <summary>
    /// Places five copies of obstacle 1. They share their coordinates with the zones and paths in
    /// CreateObjects, so check both when you move something: the path at y = -10, for example, runs
    /// clear of the lowest obstacles at y = -4.
    /// </summary>
    private static LevelDef CreateLevel() => new()
    {
        Id = Location / 100,
        Rect = new Rect(-20f, -14f, 40f, 28f),
        Objects = [.. new Vector2[] { new(-8f, 4f), new(8f, 4f), new(-8f, -4f), new(8f, -4f), new(0f, 8f) }.Select(position =>
            new LevelDef.ObjectOnLevel { Type = LevelDef.ObjectType.Obstacle, DefId = 1, Position = position, Rotation = 30f, Scale = Vector2.one })],
    };

    /// <summary>
    /// Locations share their enemy type and stats and differ in the number of enemies, the loot
    /// table and the trigger of the next wave. Empty allows 0 enemies. The keys of SpawnZoneSizes
    /// are plain strings, so renaming a size in EnemySpawnZoneSize doesn't change them.
    /// </summary>
    private static EnemySettings CreateEnemySettings(int location, int maxEnemies, int lootTable = 1) => new()
    {
        LocationId = location,
        MaxEnemies = maxEnemies,
        WaveCount = 20,
        WaveDelayInSeconds = 10,
        SpawnZoneSizes = new() { ["Small"] = 5, ["Medium"] = 10, ["Large"] = 20 },
        BasicEnemyStats = new() { MaxHealth = 40f, MaxSpeed = 1.5f, AttackCooldownMs = 1000, DamagePerHit = EnemyDamage, Range = 1f, AttackDelayMs = 200 },
        WaveMultipliers = [1f, 1.1f, 1.2f],
        // In the broken location, the next wave only starts after the delay.
        MinEnemiesWaveTrigger = location == Broken ? -1 : 3,
        EnemyTypes =
        [
            new()
            {
                // There is one type with one subtype per behavior. Equal weights favor none of
                // them, and multipliers of 1 leave the basic stats as they are. A behavior with
                // the number 0 gets the id 1.
                Id = 1,
                Weight = 1,
                MultiWave = true,
                SubTypes = [.. Enum.GetValues<EnemyBehaviorTypes>().Select(kind => new EnemySubType
                {
                    Id = (int)kind + 1,
                    Name = kind.ToString(),
                    Weight = 1,
                    EnemyViewDefId = (int)kind + 1,
                    LootTableDefId = lootTable,
                    StatsMultipliers = new()
                    {
                        MaxHealthMultiplier = 1f, MaxSpeedMultiplier = 1f, AttackCooldownMultiplier = 1f, DamagePerHitMultiplier = 1f,
                        RangeMultiplier = 1f, AttackDelayMultiplier = 1f,
                    },
                })],
            },
        ],
    };

    /// <summary>
    /// The id has to equal the EnemyViewDefId in CreateEnemySettings and the PerkEnemyViewId in
    /// CreatePerk, or enemies get the view of another kind. Two kinds have a DeathDelay, so tests
    /// can cover both cases.
    /// </summary>
    private static EnemyViewDef CreateEnemyView(EnemyBehaviorTypes kind) => new()
    {
        Id = (int)kind + 1,
        Name = kind.ToString(),
        Animations = new(),
        ColliderRadius = 0.35f,
        Polygon = Polygon.NewBox(0.7f),
        AttackAnimationDurationMs = 500,
        HitDelayRatio = 0.5f,
        DamageAnimationDurationMs = 200,
        DeathDelay = kind is EnemyBehaviorTypes.CommonEnemy or EnemyBehaviorTypes.InstantDeathBomb ? 500 : 0,
        AppearAnimationDurationMs = 300,
        SecondaryAttackAnimationDuration = 2,
        Tags = ["zombie"],
    };

    private static IEnumerable<TrapDef> CreateTraps()
    {
        // The position decides the id: BaristaPerkPuddle is 1 and FirePuddle is 7. New names
        // belong at the end, or the ids of those behind them change.
        string[] names =
        [
            "BaristaPerkPuddle", "BedwetterPuddle", "FreezePuddle", "LolipopTrapPuddle", "NetTrapPuddle", "SodapopTrapPuddle",
            "FirePuddle", "CreeperExplosionPuddle", "FrostPuddle", "DeliveryZombieSpawnPuddle",
        ];
        return names.Select(static (name, i) => new TrapDef
        {
            Id = i + 1,
            Name = name,
            UseDelayMs = 500,
            DamagePerRound = 5,
            Lifetime = 30,
            Size = Vector2.one,
        });
    }

    /// <summary>
    /// The teams mirror each other: team 1 starts between x = -18 and -14 and team 2 between 14 and
    /// 18, each with its goal on its own side. At 2 krobles per pack and 200 ms per pack, the
    /// collector with a capacity of 40 takes 20 packs or 4 seconds to fill, and the hot spot with
    /// 60 takes 6 seconds, if packs follow without a pause.
    /// </summary>
    private static InteractiveObjectSettings CreateObjects() => new()
    {
        LocationId = Location,
        PlayerSpawnZones =
        [
            new() { SpawnArea = new Rect(-18f, -12f, 4f, 24f), Capacity = 8, TeamId = 1 },
            new() { SpawnArea = new Rect(14f, -12f, 4f, 24f), Capacity = 8, TeamId = 2 },
            new() { SpawnArea = new Rect(-6f, -12f, 12f, 4f), Capacity = 16 },
        ],
        EnemySpawnZones =
        [
            new() { SpawnArea = new Rect(-6f, -2f, 12f, 4f), Size = EnemySpawnZoneSize.Large },
            new() { SpawnArea = new Rect(-12f, 9f, 4f, 3f), Size = EnemySpawnZoneSize.Small },
            new()
            {
                SpawnArea = new Rect(9f, 9f, 4f, 3f),
                SpecialZombie = new() { EnemyTypeId = 1, EnemySubTypeId = (int)EnemyBehaviorTypes.Fat + 1, WaveNumber = 3, DelaySec = 20 },
            },
        ],
        CollectorSpawnZones = [new() { SpawnArea = new Rect(-4f, 3f, 2f, 2f) }, new() { SpawnArea = new Rect(3f, -5f, 2f, 2f) }],
        Collectors = [new() { Id = 1, Capacity = 40, TransferPackSize = 2, TransferPackLoadTimeMs = 200, SpawnDelayMs = 1000, GraphicsName = "box" }],
        HotSpotCollectors =
        [
            new() { Id = 1, Position = new Vector2(0f, -8f), Capacity = 60, TransferPackSize = 2, TransferPackLoadTimeMs = 200, GraphicsName = "spot" },
        ],
        PickupSpawnZones =
        [
            new() { SpawnArea = new Rect(-4f, -4f, 8f, 8f), PickupTypeId = 2, StartCooldown = 50, Cooldown = 100, SpawnTimes = 20 },
        ],
        PulledCollectors =
        [
            new()
            {
                // From the start at x = 0, both goals are 14 away, or 12 to their edge with a
                // radius of 2, so neither team has the shorter way.
                Id = 1, GraphicsName = "lama", TransferPackSize = 1, TransferPackLoadTimeMs = 500, StartPosition = new Vector2(0f, 5f),
                ActivationDistance = 3f, Speed = [1f, 1.5f, 2f], Respawn = true, RespawnDelayMs = 2000,
            },
        ],
        PulledCollectorGoalZones =
        [
            new() { Id = 1, TeamId = 1, Position = new Vector2(-14f, 5f), Radius = 2f },
            new() { Id = 2, TeamId = 2, Position = new Vector2(14f, 5f), Radius = 2f },
        ],
        PushedCollectors =
        [
            new()
            {
                // The path is 24 long. At 0.2 per kroble, 60 krobles lead to the checkpoint in the
                // middle and 120 to the final one, not counting their radius of 0.5. The
                // checkpoints lie on points of the path, so they have to move along with it.
                Id = 1, GraphicsName = "train", TransferPackSize = 2, TransferPackLoadTimeMs = 200,
                Path = [new(-12f, -10f), new(0f, -10f), new(12f, -10f)], MovePerKroble = 0.2f, MovePerKrobleBackwards = 0.05f,
                ActivationDistance = 3f, StealTimeMs = 500, MoveBackwards = true,
            },
        ],
        PushedCollectorCheckpoints =
        [
            new() { Id = 1, Position = new Vector2(0f, -10f), Radius = 0.5f, TimeAdd = 30 },
            new() { Id = 2, Position = new Vector2(12f, -10f), Radius = 0.5f, IsFinal = true },
        ],
    };

    /// <summary>In the order of <see cref="YardObject"/>.</summary>
    private static IEnumerable<ActivatableObjectConfig> CreateYard()
    {
        // With a damage of 20, a weapon of CreateWeapon needs two hits for these 30. Several
        // objects share this config, so a change here affects the jar, the barrel and the boxes.
        var shot = new ActivatorConfigHealth { InitialHealthAmount = 30, Radius = 0.5f };
        // Isn't endless: a test that ran for 100000 ticks would see these states end. Shorter
        // tests can rely on them to stay.
        var never = new ActivatorConfigTime { Ticks = 100000 };
        // The weights are equal, and the two prizes have different pickup types, so a test can
        // tell them apart.
        var box = new LogicConfigLotteryBox { JackpotPickupTypeId = 2, ConsolationPrizePickupTypeId = 1, JackpotDropRndWeights = [1, 1, 1] };
        // Only the position in this list links an object to its YardObject, as no Id is set.
        // Adding or moving one needs the same change in the enum. The distances matter, too: the
        // barrel at (-5, 0) does damage within 3, and its nearest neighbors stand 5 away.
        return
        [
            Object(new(-10f, 5f), (shot, new LogicConfigPickupSpawn { PickupTypeId = 1, SpawnArea = new Rect(-10f, 3f, 1f, 1f) })),
            Object(new(-5f, 5f), (new ActivatorConfigPlayerTouch { Radius = 0.5f }, new LogicConfigCollectKrobles { Amount = 7 })),
            Object(new(0f, 5f), (new ActivatorConfigTime { Ticks = 20 }, new LogicConfigDamageOneHit { DamageAmount = 15, DamageRadius = 1f })),
            Object(new(5f, 5f), (never, new LogicConfigDamageOverTime { DamageAmount = 5, DamageRadius = 1f, DamageDelay = 4 })),
            Object(
                new(10f, 5f),
                (new ActivatorConfigPlayerInZone { Radius = 1f, TicksToActivate = 10 }, new LogicConfigNextState()),
                (never, new LogicConfigNextState())),
            Object(
                new(-10f, 0f),
                (new ActivatorConfigCompound { Configs = [never, new ActivatorConfigPlayerTouch { Radius = 0.5f }] }, new LogicConfigNextState()),
                (never, new LogicConfigNextState())),
            Object(new(-5f, 0f), (shot, new LogicConfigDamageOneHit { DamageAmount = 1000, DamageRadius = 3f })),
            Object(
                new(-6f, -5f),
                (new ActivatorConfigTime { Ticks = 60 }, new LogicConfigCollider { CenterPosition = new(1f, 0f), Size = new(0.5f, 4f) }),
                (never, new LogicConfigNextState())),
            Object(new(0f, -5f), (new ActivatorConfigPlayerInZone { Radius = 1f, TicksToActivate = 10 }, new LogicConfigCollectKrobles { Amount = 3 })),
            .. new float[] { 3f, 6f, 9f }.Select(x => Object(new(x, 0f), (shot, box), (never, new LogicConfigNextState()))),
        ];

        // Needs at least one state, since the first one decides the tag: a box is tagged although
        // its second state has another logic. RepeatStates is true only for a single state that
        // collects krobles from players in a zone. So the paying plate repeats, but the chest
        // doesn't, as it is set off by touch. The view gets one state for each state, in the same
        // order.
        static ActivatableObjectConfig Object(Vector2 position, params (ActivatorConfigBase Activator, LogicConfigBase Logic)[] states) => new()
        {
            Position = position,
            States = Array.ConvertAll(states, static state => new ActivatableObjectStateConfig { Activator = state.Activator, Logic = state.Logic }),
            Tags = states[0].Logic is LogicConfigLotteryBox ? [IdentityTag.LotteryBox] : null,
            RepeatStates = states is [(ActivatorConfigPlayerInZone, LogicConfigCollectKrobles)],
            View = new()
            {
                States = Array.ConvertAll(states, static state =>
                    new ActivatableObjectViewStateConfig { SubViews = [new() { ResourceId = Show(state.Activator) }] }),
            },
        };

        // Goes by the activator and not by what the object does. The jar and the barrel therefore
        // look like lottery boxes, and touch and compound activators share the view of the player
        // zone.
        static string Show(ActivatorConfigBase activator) => activator switch
        {
            ActivatorConfigHealth => "ActivatableLotteryBox",
            ActivatorConfigTime => "ActivatableTime",
            _ => "ActivatablePlayerInZone",
        };
    }

    /// <summary>
    /// Gives each row the weight 1. Table 1, with 3 of pickup 1, is the default loot in
    /// CreateEnemySettings. Table 4 names pickup 999, which doesn't exist, so tests can use a table
    /// with a broken row.
    /// </summary>
    private static PickupTableDef Table(int id, params (short Pickup, byte Group, short Amount)[] rows) => new()
    {
        Id = id,
        Items = [.. rows.Select(static row => new PickupItemDef { PickupDefId = row.Pickup, Group = row.Group, Weight = 1, Amount = row.Amount })],
    };

    /// <summary>
    /// Offers each resource twice, as 1 piece and as 5. The ids count up from 1 across all
    /// resources, so 301 has the goods 1 and 2, and 311 has 7 and 8.
    /// </summary>
    private static IEnumerable<GoodDef> BoosterGoods()
    {
        var id = 0;
        foreach (var resource in new[] { 301, 302, 303, 311 })
        {
            yield return new() { Id = ++id, StuffId = 100000 + resource, Amount = 1, Currency = ResourceType.Krobles };
            yield return new() { Id = ++id, StuffId = 100000 + resource, Amount = 5, Currency = ResourceType.Krobles };
        }
    }
}

/// <summary>The activatable objects of the yard, in their order.</summary>
public enum YardObject
{
    /// <summary>
    /// Has 30 health. Its pickup area starts at y = 3, away from the jar itself at y = 5.
    /// </summary>
    Jar,
    Chest,
    TimeBomb,
    /// <summary>
    /// Its activator takes 100000 ticks, so it stays in its one state for as long as a usual test
    /// runs.
    /// </summary>
    Fire,
    Plate,
    /// <summary>
    /// Combines a touch within 0.5 with a time of 100000 ticks, which a short test doesn't reach,
    /// so there only the touch can be met.
    /// </summary>
    PlateOrTime,
    /// <summary>
    /// Does 1000 damage within 3, ten times the base health of a character.
    /// </summary>
    Barrel,
    Gate,
    /// <summary>
    /// The only object that repeats its state, so it can collect its 3 krobles more than once.
    /// </summary>
    PayingPlate,
    /// <summary>
    /// Three equal boxes stand at x = 3, 6 and 9. The other two have no name here and follow as
    /// FirstBox + 1 and FirstBox + 2.
    /// </summary>
    FirstBox,
}
