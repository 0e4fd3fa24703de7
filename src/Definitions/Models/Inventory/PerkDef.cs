using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The active ability of one character.</summary>
[ProtoRecord]
public partial class PerkDef : BaseInventoryItemWithAttributesDef, ISingleCharacterSlotInventory
{
    /// <summary>
    /// Where the perk finds its targets, always within PerkRadius: around a point up to PerkDistance away (InPointRelease), in a sector in front of
    /// the owner (InSectorRelease), or around the owner (InOwnerActor). Use no other value.
    /// </summary>
    public AimingType AimingType;

    /// <summary>The angle of the sector in which perks that are aimed by sector find their targets, in degrees.</summary>
    public int PerkAimingAngle;

    /// <summary>The creature that the perk summons, if any.</summary>
    public PerkEnemySettings? EnemySettings;

    /// <summary>The ticks from the use of the perk until it takes effect. Below 3, neither the throw nor the area is drawn.</summary>
    public int AnimationTicks;

    public int CharacterId { get; set; }

    /// <summary>
    /// What the perk does, as described at the top of the files in design/characters. Lollipop and Crafter need EnemySettings, and Barista the
    /// attribute PerkBoostId.
    /// </summary>
    public AbilityLogic AbilityLogic;

    public override InventoryItemType ItemType => InventoryItemType.Perk;

    public IReadOnlyList<int> ValidCharacters => [CharacterId];

    public bool RequiresCharacter => true;
}

/// <summary>
/// A creature that a perk summons. Its health, speed, damage and range are the PerkSpawn attributes of the perk. It explodes instead of attacking.
/// </summary>
[ProtoRecord]
public partial class PerkEnemySettings
{
    public int PerkEnemyViewId;

    /// <summary>The skins of the creature, of which it gets one.</summary>
    public string[]? SkinNames;

    /// <summary>The loot that the creature drops when it dies, from PickupTableDefs.</summary>
    public int LootTableDefId;

    /// <summary>No effect, because these creatures explode instead of attacking.</summary>
    public EnemyAttackType AttackType;

    /// <summary>No effect, like AttackType.</summary>
    public int AttackCooldown;

    /// <summary>Not used.</summary>
    public int AttackOnHitDelayMs;

    /// <summary>No effect, like AttackType.</summary>
    public int AttackDelayMs;
}

/// <summary>The behavior of a perk in a match.</summary>
public enum AbilityLogic
{
    None = 0,
    Bait = 1,
    Bedwetter = 2,
    Lollipop = 3,
    Freezie = 4,
    Pooper = 5,
    Dislike = 6,
    Chakra = 7,
    Nemo = 8,
    Sodapop = 9,
    Tweech = 10,
    Crafter = 11,
    Barista = 12,
    StealCloudPlayers = 13,
    StealCloudAll = 14,
    Teleporter = 15,
}
