/*
 * Gathers the definitions into one record whose entries refer to each other by numeric id, not by
 * object reference. Types such as EnemySubType and CharacterSkinDef store an id and resolve it
 * through BaseDataFacade when a property or method needs it. Changing an id here therefore means
 * changing the entries that name it too.
 */
using Game.Common.Definitions.Models.Ads;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.InteractiveObjects;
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
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models;

/// <summary>The game design that clients and server share, as stored in the definitions file.</summary>
[ProtoRecord]
public partial class DefinitionsDto
{
    public WeaponDef[] WeaponDefs;
    public PerkDef[] PerkDefs;
    /// <summary>
    /// The entries carry no level number, so their order decides which level a price belongs to.
    /// </summary>
    public UpgradeRequirementsDef[] CharacterUpgradeDefs;
    public EnemySettings[] EnemySettings;
    public LevelDef[] LevelDefs;
    public ObstacleDef[] ObstacleDefs;
    public TrapDef[] TrapDefs;
    public EnemyViewDef[] EnemyViewDefs;
    public PickupDef[] PickupDefs;
    public ChestDef[] ChestDefs;
    public StuffSetDef[] StuffSetDefs;
    public CommonSettings CommonSettings;
    public PlayerDef PlayerDef;
    public AttributeDef[] Attributes;
    /// <summary>
    /// Items list these by id. If two modifiers of an item target the same attribute, only the
    /// first one found counts.
    /// </summary>
    public AttributeModifierDef[] AttributeModifiers;
    public UserNameParts UserNameParts;
    public PedestalDef[] PedestalDefs;
    public MapAnimationsDef[] MapAnimationSettings;
    public CharacterRankDef[] CharacterRankDefs;
    public TrophyRoadDef TrophyRoadDef;
    public StorageDef StorageDef;
    public GoodDef[] GoodDefs;
    public SpecialOfferEntry[] SpecialOfferDefs;
    public ChestSequenceDef[] ChestSequenceDefs;
    public ChestTypeDef[] ChestTypeDefs;
    public BattlePassDef BattlePassDef;
    public CharacterDef[] CharacterDefs;
    public AttributeValueTextRepresentationDef AttributeValueTextRepresentationDef;
    /// <summary>
    /// The LootTableDefId of enemy sub-types and of creatures summoned by perks points here.
    /// </summary>
    public PickupTableDef[] PickupTableDefs;
    public GraveDef[] GraveDefs;
    public TreasuryDef TreasuryDef;
    public StoreGroupDef[] StoreGroupDefs;
    public CharacterSkinDef[] CharacterSkinDefs;
    public WeaponSkinDef[] WeaponSkinDefs;
    public PerkSkinDef[] PerkSkinDefs;
    /// <summary>
    /// Skins, pedestals and graves choose an entry through UpgradeLevelsDefId. A MaxLevel of 5
    /// needs at least 6 rows, for levels 0 to 5.
    /// </summary>
    public ItemUpgradeLevelsDef[] ItemUpgradeLevelsDefs;
    public QuestClientInfo[] Quests;
    public QuestRollingInfo QuestRolling;
    public InteractiveObjectSettings[] InteractiveObjectSettings;
    public AdsDef Ads;
    public RandomSelectionSetDef[] RandomSelectionSetDefs;
    /// <summary>
    /// Looked up by weapon id, then by character skin id. A match wins over the weapon skin that
    /// the character skin names.
    /// </summary>
    public WeaponSkinDefIdOverride[] WeaponSkinIdOverrides;
    public BattleBoostersDef BattleBoostersDef;
    /// <summary>
    /// Items join through CollectionId, where 0 means none, so an entry with id 0 could have no
    /// members.
    /// </summary>
    public CustomizationCollectionDef[] CustomizationCollectionDefs;
    public BattleRewardsDef BattleRewardsDef;
    public AttributeBoosterDef[] AttributeBoosterDefs;
    public LicenceDef[] LicenceDefs;
    public VipPassDef VipPassDef;
    public AvatarsDef AvatarsDef;
    public CurrencyDef CurrencyDef;
    public BadgesDef BadgesDef;
    public TutorialDef TutorialDef;
    public DailyLoginRewardDef DailyLoginRewardDef;

    /// <summary>Not used.</summary>
    public int Version;

    /// <summary>Identifies the data set. The game server compares it with that of each client.</summary>
    public string Hash;
}
