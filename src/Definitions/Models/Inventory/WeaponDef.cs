using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The main or the rage weapon of one character.</summary>
[ProtoRecord]
public partial class WeaponDef : BaseInventoryItemWithAttributesDef, ISingleCharacterSlotInventory
{
    /// <summary>Whether each shot of a burst deviates at random; if not, they form a regular fan around the aim.</summary>
    public bool ScatterRnd = true;

    /// <summary>The length along the shot within which bullets start.</summary>
    public float StartPositionShiftRange;

    public AimingType AimingType;

    /// <summary>In ticks.</summary>
    public int DelayBeforeShoot;

    /// <summary>In ticks.</summary>
    public int DelayAfterShoot;

    public ProjectileType Projectile = ProjectileType.Bullet;

    /// <summary>The flight of the projectile, if it flies.</summary>
    public BulletInfo? Bullet;

    public bool HasDelayForAutoAim;
    public AttackTypes AttackTypesFlag = AttackTypes.StraightAttack;

    /// <summary>The distance along the shot and the height at which bullets start.</summary>
    public Vector2 BulletSpawnOffset = new(1.055f, 0.377f);

    public bool DontShowReloadVisual;
    public WeaponType WeaponType;
    public int CharacterId { get; set; }
    public WeaponDamageTypeForUI[]? WeaponDamageTypeUI;

    // Appended to the effect names in the weapon's skin. Sounds are named only after SoundPostfixForClient.
    public string GraphicsPostfixForClient = "";
    public string DeathPostfixForClient = "";
    public string ShootPostfixForClient = "";
    public string ContinuousShootingPostfixForClient = "";
    public string SoundPostfixForClient = "";

    public override InventoryItemType ItemType =>
        WeaponType == WeaponType.Main ? InventoryItemType.MainWeapon : InventoryItemType.RageWeapon;

    public IReadOnlyList<int> ValidCharacters => [CharacterId];

    public bool RequiresCharacter => true;

    [ProtoRecord]
    public partial class BulletInfo
    {
        [Range(0, 100)] public float FlyDistance;
        [Range(0, 100)] public float Velocity;
        [Range(0, 5)] public float Radius;
        public float Height;
    }

    public enum ProjectileType
    {
        None = 0,
        Bullet = 1,
        PenetratingBullet = 2,
        CumulativeBullet = 3,
        DamageInSector = 4,
        Hammer = 5,
        Flamethrower = 6,
        BallisticProjectile = 7,
        DelayedEffect = 8,
        SelfHeal = 9,
    }

    /// <summary>The effects of a hit.</summary>
    [Flags]
    public enum AttackTypes
    {
        None = 0,
        StraightAttack = 1,
        AOEAttack = 2,
        EnemyTrapAttack = 4,
        MeleeAttack = 8,

        /// <summary>Replaces the straight attack.</summary>
        RangePush = 16,
    }
}

public enum WeaponType
{
    Unknown = 0,
    Main = 1,
    Rage = 2,
}

/// <summary>How a player aims a weapon or a perk.</summary>
public enum AimingType
{
    None = 0,
    InPointRelease = 1,
    InSectorRelease = 2,
    InSectorHold = 3,
    InOwnerActor = 4,
}
