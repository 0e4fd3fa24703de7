using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Fight.WeaponSystem;

/// <summary>A weapon with the values from its definition.</summary>
public abstract class ZaridoroWeaponModel : BaseWeaponSyncModel
{
    public CommonSettings CommonSettings => BaseDataFacade.Instance.CommonSettings;

    public float StartPositionShiftRange => WeaponDef.StartPositionShiftRange;

    public bool ScatterRnd => WeaponDef.ScatterRnd;

    public WeaponDef.ProjectileType ProjectileType => WeaponDef.Projectile;

    public AimingType AimingType => WeaponDef.AimingType;

    public bool HasAutoAimDelay => WeaponDef.HasDelayForAutoAim;

    /// <summary>The delay in ticks.</summary>
    public int DelayBeforeShoot => WeaponDef.DelayBeforeShoot;

    /// <summary>The delay in ticks.</summary>
    public int DelayAfterShoot => WeaponDef.DelayAfterShoot;

    public Vector2 BulletSpawnOffset => WeaponDef.BulletSpawnOffset;

    public float BulletRadius => WeaponDef.Bullet!.Radius;

    public float BulletVelocity => WeaponDef.Bullet!.Velocity;

    public float BulletFlyDistance => WeaponDef.Bullet!.FlyDistance;

    public float RangeOfAction => WeaponDef.Bullet?.FlyDistance ?? ShootDistance;

    public int DotDamage => RoundedValue(AttributeType.WeaponDotDamage);

    /// <summary>The ticks between two hits of the damage over time.</summary>
    public int DotDelay => IntValue(AttributeType.WeaponDotDelay);

    /// <summary>The duration of the damage over time, in ticks.</summary>
    public int DotDuration => IntValue(AttributeType.WeaponDotDuration);

    public int TrapId => IntValue(AttributeType.WeaponTrapId);

    public int ClipCells => IntValue(AttributeType.WeaponClipCells);

    /// <summary>The time for the recovery of a cell, in ticks.</summary>
    public int ClipCellRecoverDelay => IntValue(AttributeType.WeaponClipCellRecoveryDelay);

    /// <summary>
    /// The ticks for which using a cell pauses the recovery. This is the duration of the attack, without
    /// <see cref="BaseWeaponSyncModel.AimDelay"/> and <see cref="DelayAfterShoot"/>.
    /// </summary>
    public int ClipCellSuspendTime =>
        ClipCells < 1 ? 0
        : BurstDelay < 1 ? DelayBeforeShoot + ShootDelay
        : DelayBeforeShoot + BurstCount * ShootDelay + BurstDelay * (BurstCount - 1);

    public float ThrowOffVelocity => Value(AttributeType.WeaponThrowOffVelocity);

    public float ThrowOffDecelerationVelocity => Value(AttributeType.WeaponThrowOffDecelerationVelocity);

    public float CumulativeDamageMultiplier => Value(AttributeType.WeaponCumulativeMultiplier);

    public int RageEnergyForActivation => IntValue(AttributeType.WeaponRageEnergyForActivation);

    public float SectorDamageRadius => ShootDistance;

    public float SectorDamageAngle => ShootAngel;

    public float BurstAngle => ShootAngel;
}

/// <summary>A player's two weapons, and the energy for the rage weapon.</summary>
public interface IRageModel : IEntity
{
    int CurrentEnergyCount { get; }

    int MaxEnergyCount { get; }

    ZaridoroWeaponModel? RageWeapon { get; }

    ZaridoroWeaponModel? MainWeapon { get; }

    bool IsRageWeaponBlocked { get; }
}
