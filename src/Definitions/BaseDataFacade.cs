/*
 * Keeps the loaded game design in one shared object: definitions looked up by id or type, and
 * models built from them. A load first builds a temporary facade from the DTO, whose constructor
 * indexes the definitions and then creates the models that depend on them. Only when that has
 * succeeded does InitFromDto copy the fields into the existing object. Check runs the same
 * construction and discards the result, and Clear copies from an empty facade. A definition or
 * model fetched before a load is not updated by it, so read it again through the facade.
 */
using System.Reflection;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Derived.BattlePass;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Ads;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Loot;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Definitions.Models.Rewards;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Definitions.Models.TrophyRoad;
using Game.Common.Definitions.Models.Tutorial;

namespace Game.Common.Definitions;

/// <summary>Global access to the game design. All definitions are null until the first load.</summary>
public sealed class BaseDataFacade
{
    /// <summary>
    /// Leaves the definitions null and Version 0: the state of Instance before the first load, and
    /// what Clear copies.
    /// </summary>
    private BaseDataFacade()
    {
    }

    /// <summary>
    /// Builds a complete facade or throws, and assigns only to the new object. ToDictionary throws
    /// on a null collection and on a repeated key, so two weapons with id 7 reject the whole DTO.
    /// The order matters: models near the end read properties that are assigned earlier.
    /// </summary>
    private BaseDataFacade(DefinitionsDto dto)
    {
        Version = dto.Version;
        Hash = dto.Hash;

        CharacterDefs = dto.CharacterDefs.ToDictionary(def => def.Id);
        WeaponDefs = dto.WeaponDefs.ToDictionary(def => def.Id);
        PerkDefs = dto.PerkDefs.ToDictionary(def => def.Id);
        // This list and the next keep the order of the DTO and aren't checked for duplicates. They
        // are the DTO's own collections, so a later change to those would show here too.
        CharacterUpgradeRequirementsDefs = dto.CharacterUpgradeDefs;
        CharacterRankDefs = dto.CharacterRankDefs;
        ItemUpgradeLevelsDefs = dto.ItemUpgradeLevelsDefs.ToDictionary(def => def.Id);
        CustomizationCollectionDefs = dto.CustomizationCollectionDefs.ToDictionary(def => def.Id);
        InventoryModel = new InventorySharedModel(dto);

        WeaponSkinDefs = dto.WeaponSkinDefs.ToDictionary(def => def.Id);
        PerkSkinDefs = dto.PerkSkinDefs.ToDictionary(def => def.Id);
        // Rows (weapon 1, character skin 10, weapon skin 100), (1, 11, 101) and (2, 10, 200)
        // become 1: {10: 100, 11: 101} and 2: {10: 200}. A weapon may have many rows, but the same
        // weapon and character skin twice throws. A weapon without rows has no entry.
        WeaponSkinIdOverrides = dto.WeaponSkinIdOverrides.GroupBy(row => row.WeaponId).ToDictionary(
            rows => rows.Key,
            IReadOnlyDictionary<int, int> (rows) => rows.ToDictionary(row => row.CharacterSkinId, row => row.WeaponSkinId));

        // Keyed by type instead of id, so a second definition of the same AttributeType throws.
        Attributes = dto.Attributes.ToDictionary(def => def.Type);
        AttributeModifiers = dto.AttributeModifiers.ToDictionary(def => def.Id);
        AttributeBoosterDefs = dto.AttributeBoosterDefs.ToDictionary(def => def.Id);
        AttributeValueTextRepresentationDef = dto.AttributeValueTextRepresentationDef;

        CommonSettings = dto.CommonSettings;
        PlayerDef = dto.PlayerDef;
        TutorialDef = dto.TutorialDef;
        ObstacleDefs = dto.ObstacleDefs.ToDictionary(def => def.Id);
        TrapDefs = dto.TrapDefs.ToDictionary(def => def.Id);
        EnemyViewDefs = dto.EnemyViewDefs.ToDictionary(def => def.Id);
        PickupDefs = dto.PickupDefs.ToDictionary(def => def.Id);
        PickupTableDefs = dto.PickupTableDefs.ToDictionary(def => def.Id);

        ChestDefs = dto.ChestDefs.ToDictionary(def => def.Id);
        ChestSequenceDefs = dto.ChestSequenceDefs.ToDictionary(def => def.Id);
        ChestTypeDefs = dto.ChestTypeDefs.ToDictionary(def => def.Type);
        StuffSetDefs = dto.StuffSetDefs.ToDictionary(def => def.Id);
        RandomSelectionSetDefs = dto.RandomSelectionSetDefs.ToDictionary(def => def.Id);

        // Single definitions are stored as they come: these assignments don't reject null, unlike
        // ToDictionary.
        UserNameParts = dto.UserNameParts;
        AvatarsDef = dto.AvatarsDef;
        TrophyRoadDef = dto.TrophyRoadDef;
        BattlePassDef = dto.BattlePassDef;
        VipPass = dto.VipPassDef;
        TreasuryDef = dto.TreasuryDef;
        BattleBoostersDef = dto.BattleBoostersDef;
        BattleRewardsDef = dto.BattleRewardsDef;
        DailyLoginRewardDef = dto.DailyLoginRewardDef;
        Ads = dto.Ads;
        QuestClientDefs = dto.Quests.ToDictionary(def => def.Id);
        QuestRollingDefs = dto.QuestRolling;
        LicenceDefs = dto.LicenceDefs.ToDictionary(def => def.Id);

        // Has to precede the models below: StuffDefs reads through this property and returns null
        // until it is set.
        StuffModel = new StuffModel(dto);
        // Receives this facade while it is still being built: the definitions above and StuffModel
        // are set, but Shop, Location and the models below are null while its constructor runs.
        // During a load this is the temporary object, not Instance.
        CharacterModels = new CharacterModelCollection(this);
        // Has to come before BattlePassModel and CurrencyModel, which take Shop.Goods.
        Shop = new ShopSharedModel(dto, StuffDefs);
        Location = new LocationModel(dto, EnemyViewDefs);
        CharacterResources = new CharacterResourcesModel(dto);
        TreasuryModel = new TreasuryModel(dto, StuffModel);
        BattleBoosterModel = new BattleBoosterModel(dto, StuffModel);
        BattlePassModel = new BattlePassModel(dto.BattlePassDef, Shop.Goods);
        AvatarsModel = new AvatarsModel(dto.AvatarsDef);
        CurrencyModel = new CurrencyModel(dto.CurrencyDef, Shop.Goods);
        BadgesModel = new BadgesModel(dto.BadgesDef);
    }

    /// <summary>Loading fills this object and never replaces it, so references from before the load stay valid.</summary>
    public static BaseDataFacade Instance { get; } = new();

    public int Version { get; private set; }

    /// <summary>
    /// The null! here and below only silences the compiler: code that may run before a load has to
    /// expect null in spite of the non-nullable type.
    /// </summary>
    public string Hash { get; private set; } = null!;

    // Characters and their equipment.
    public IReadOnlyDictionary<int, CharacterDef> CharacterDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, WeaponDef> WeaponDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, PerkDef> PerkDefs { get; private set; } = null!;
    public IReadOnlyList<UpgradeRequirementsDef> CharacterUpgradeRequirementsDefs { get; private set; } = null!;
    public IReadOnlyList<CharacterRankDef> CharacterRankDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, ItemUpgradeLevelsDef> ItemUpgradeLevelsDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, CustomizationCollectionDef> CustomizationCollectionDefs { get; private set; } = null!;
    public InventorySharedModel InventoryModel { get; private set; } = null!;
    public CharacterModelCollection CharacterModels { get; private set; } = null!;
    public CharacterResourcesModel CharacterResources { get; private set; } = null!;

    // Skins of weapons and perks.
    public IReadOnlyDictionary<int, WeaponSkinDef> WeaponSkinDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, PerkSkinDef> PerkSkinDefs { get; private set; } = null!;

    /// <summary>The weapon skins that replace those of a character skin: their ids by weapon id, then by character skin id.</summary>
    public IReadOnlyDictionary<int, IReadOnlyDictionary<int, int>> WeaponSkinIdOverrides { get; private set; } = null!;

    // Values for matches.
    public IReadOnlyDictionary<AttributeType, AttributeDef> Attributes { get; private set; } = null!;
    public IReadOnlyDictionary<int, AttributeModifierDef> AttributeModifiers { get; private set; } = null!;
    public IReadOnlyDictionary<int, AttributeBoosterDef> AttributeBoosterDefs { get; private set; } = null!;
    public AttributeValueTextRepresentationDef AttributeValueTextRepresentationDef { get; private set; } = null!;
    public CommonSettings CommonSettings { get; private set; } = null!;
    public PlayerDef PlayerDef { get; private set; } = null!;
    public TutorialDef TutorialDef { get; private set; } = null!;

    // Arenas.
    public LocationModel Location { get; private set; } = null!;
    public IReadOnlyDictionary<int, ObstacleDef> ObstacleDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, TrapDef> TrapDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, EnemyViewDef> EnemyViewDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, PickupDef> PickupDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, PickupTableDef> PickupTableDefs { get; private set; } = null!;

    // Things that can be granted.
    public StuffModel StuffModel { get; private set; } = null!;
    /// <summary>
    /// Computed on each read, so it has no backing field to copy and follows StuffModel. Before the
    /// first load, the ?. gives null instead of a NullReferenceException.
    /// </summary>
    public IReadOnlyDictionary<int, StuffDef> StuffDefs => StuffModel?.StuffDefs!;
    public IReadOnlyDictionary<int, ChestDef> ChestDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, ChestSequenceDef> ChestSequenceDefs { get; private set; } = null!;
    public IReadOnlyDictionary<ChestType, ChestTypeDef> ChestTypeDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, StuffSetDef> StuffSetDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, RandomSelectionSetDef> RandomSelectionSetDefs { get; private set; } = null!;

    // The player's profile and progress, and the shop.
    public UserNameParts UserNameParts { get; private set; } = null!;
    public AvatarsDef AvatarsDef { get; private set; } = null!;
    public AvatarsModel AvatarsModel { get; private set; } = null!;
    public BadgesModel BadgesModel { get; private set; } = null!;
    public TrophyRoadDef TrophyRoadDef { get; private set; } = null!;
    public BattlePassDef BattlePassDef { get; private set; } = null!;
    public BattlePassModel BattlePassModel { get; private set; } = null!;
    public VipPassDef VipPass { get; private set; } = null!;
    public TreasuryDef TreasuryDef { get; private set; } = null!;
    public TreasuryModel TreasuryModel { get; private set; } = null!;
    public BattleBoostersDef BattleBoostersDef { get; private set; } = null!;
    public BattleBoosterModel BattleBoosterModel { get; private set; } = null!;
    public BattleRewardsDef BattleRewardsDef { get; private set; } = null!;
    public DailyLoginRewardDef DailyLoginRewardDef { get; private set; } = null!;
    public AdsDef Ads { get; private set; } = null!;
    public IReadOnlyDictionary<int, QuestClientInfo> QuestClientDefs { get; private set; } = null!;
    public QuestRollingInfo QuestRollingDefs { get; private set; } = null!;
    public IReadOnlyDictionary<int, LicenceDef> LicenceDefs { get; private set; } = null!;
    public ShopSharedModel Shop { get; private set; } = null!;
    public CurrencyModel CurrencyModel { get; private set; } = null!;

    /// <summary>Throws if <see cref="InitFromDto"/> would, but changes nothing.</summary>
    public static void Check(DefinitionsDto dto) => _ = new BaseDataFacade(dto);

    /// <summary>Replaces the definitions. If the new ones are invalid, this throws and keeps the current ones.</summary>
    public void InitFromDto(DefinitionsDto dto)
    {
        ArgumentNullException.ThrowIfNull(dto);
        // The constructor runs to its end before TakeFrom changes the first field, which is why an
        // invalid DTO leaves the current definitions in place.
        TakeFrom(new BaseDataFacade(dto));
    }

    /// <summary>Restores the state before the first load.</summary>
    public void Clear() => TakeFrom(new BaseDataFacade());

    /// <summary>
    /// Copies references, not contents: afterwards both objects share the same dictionaries and
    /// models, and the callers drop the other one.
    /// </summary>
    private void TakeFrom(BaseDataFacade other)
    {
        // An auto-property keeps its value in a private backing field, which NonPublic finds, so a
        // new one is copied without a change here. Without BindingFlags.Static, the field behind
        // Instance is left out. Since all instance fields are overwritten, state that has to
        // survive a load or Clear can't be kept in one.
        foreach (var field in typeof(BaseDataFacade).GetFields(BindingFlags.Instance | BindingFlags.NonPublic))
            field.SetValue(this, field.GetValue(other));
    }
}
