using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The active ability of one character.</summary>
[ProtoRecord]
public partial class PerkDef : BaseInventoryItemWithAttributesDef, ISingleCharacterSlotInventory
{
    public AimingType AimingType;

    /// <summary>The angle of the sector in which perks that are aimed by sector find their targets, in degrees.</summary>
    public int PerkAimingAngle;

    /// <summary>The creature that the perk summons, if any.</summary>
    public PerkEnemySettings? EnemySettings;

    public int AnimationTicks;
    public int CharacterId { get; set; }
    public AbilityLogic AbilityLogic;

    public override InventoryItemType ItemType => InventoryItemType.Perk;

    public IReadOnlyList<int> ValidCharacters => [CharacterId];

    public bool RequiresCharacter => true;
}

[ProtoRecord]
public partial class PerkEnemySettings
{
    public int PerkEnemyViewId;

    /// <summary>The skins of the creature, of which it gets one.</summary>
    public string[]? SkinNames;

    public int LootTableDefId;
    public EnemyAttackType AttackType;

    /// <summary>In milliseconds.</summary>
    public int AttackCooldown;

    public int AttackOnHitDelayMs;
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
