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

    /// <summary>
    /// With InPointRelease, players aim at a point, otherwise in a direction. Main weapons with InSectorHold shoot while their button is held, all
    /// others when it is released.
    /// </summary>
    public AimingType AimingType;

    /// <summary>In ticks.</summary>
    public int DelayBeforeShoot;

    /// <summary>In ticks.</summary>
    public int DelayAfterShoot;

    /// <summary>
    /// How the weapon attacks. Bullet hits what it touches first, PenetratingBullet up to three targets, each with half the damage of the one before.
    /// CumulativeBullet gets stronger with distance, by WeaponCumulativeMultiplier. DamageInSector and Flamethrower hit everything in front, Hammer
    /// everything around a point in front. BallisticProjectile flies to a point over all obstacles. DelayedEffect stays where the player was and
    /// takes effect later. SelfHeal heals the player by WeaponDamage.
    /// </summary>
    public ProjectileType Projectile = ProjectileType.Bullet;

    /// <summary>The flight of the projectile, if it flies.</summary>
    public BulletInfo? Bullet;

    /// <summary>Whether attacks that aim by themselves start WeaponAimDelay later. In a series, only the first one does.</summary>
    public bool HasDelayForAutoAim;

    /// <summary>
    /// What a projectile does where it hits or ends; several are possible. StraightAttack damages what it touches, and RangePush also pushes it away.
    /// AOEAttack damages everything within the diameter WeaponAoeSize, and EnemyTrapAttack leaves the puddle WeaponTrapId there. MeleeAttack has no
    /// effect.
    /// </summary>
    public AttackTypes AttackTypesFlag = AttackTypes.StraightAttack;

    /// <summary>The distance along the shot and the height at which bullets start.</summary>
    public Vector2 BulletSpawnOffset = new(1.055f, 0.377f);

    /// <summary>Not used.</summary>
    public bool DontShowReloadVisual;

    public WeaponType WeaponType;
    public int CharacterId { get; set; }

    /// <summary>How screens describe the damage. No effect on matches.</summary>
    public WeaponDamageTypeForUI[]? WeaponDamageTypeUI;

    /// <summary>Appended to the GraphicsName in the weapon's skin.</summary>
    public string GraphicsPostfixForClient = "";

    /// <summary>Appended to the DeathAnimation in the weapon's skin.</summary>
    public string DeathPostfixForClient = "";

    /// <summary>Appended to the ShootEffectName in the weapon's skin.</summary>
    public string ShootPostfixForClient = "";

    /// <summary>Appended to the ContinuousShootingEffectName in the weapon's skin.</summary>
    public string ContinuousShootingPostfixForClient = "";

    /// <summary>The weapon's sounds: Water stands for those that begin with Weapons/Water in sounds/match.txt.</summary>
    public string SoundPostfixForClient = "";

    public override InventoryItemType ItemType =>
        WeaponType == WeaponType.Main ? InventoryItemType.MainWeapon : InventoryItemType.RageWeapon;

    public IReadOnlyList<int> ValidCharacters => [CharacterId];

    public bool RequiresCharacter => true;

    [ProtoRecord]
    public partial class BulletInfo
    {
        /// <summary>The range in units. Must be the same as the attribute WeaponShootDistance.</summary>
        [Range(0, 100)] public float FlyDistance;

        /// <summary>In units per second. BallisticProjectile and DelayedEffect always take FlyDistance / Velocity seconds.</summary>
        [Range(0, 100)] public float Velocity;

        /// <summary>Decides what a bullet touches, and how large it is drawn.</summary>
        [Range(0, 5)] public float Radius;

        /// <summary>Not used.</summary>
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
