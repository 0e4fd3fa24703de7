/*
 * Binds the weapon entity types to client classes that receive the replicated state. Each concrete
 * kind supplies its Range, directly or through its base class, from the value that limits its
 * reach. ClientWeaponOwn passes that Range on for the player's own weapon, so a change here also
 * affects predicted weapons.
 */
namespace Game.Common.Fight.WeaponSystem.Weapons.Client;

// The client's replicas of weapons. They never fire.

public abstract class ClientWeapon : BaseServerWeapon
{
    /// <summary>
    /// BaseServerWeapon calls this when a Shoot state opens, so an attack must not be run through
    /// ServerWeaponUpdate on a replica.
    /// </summary>
    public override void PerformShoot() => throw new NotImplementedException();
}

[ClientSyncedEntity(EntityTypeCode.BulletZaridoroWeapon)]
public partial class BulletWeapon : ClientWeapon
{
    public override float Range => BulletFlyDistance;
}

[ClientSyncedEntity(EntityTypeCode.BallisticZaridoroWeapon)]
public sealed partial class BallisticWeapon : BulletWeapon;

[ClientSyncedEntity(EntityTypeCode.DelayedEffectZaridoroWeapon)]
public sealed partial class DelayedEffectWeapon : BulletWeapon;

[ClientSyncedEntity(EntityTypeCode.SectorDamageZaridoroWeapon)]
public partial class SectorDamageWeapon : ClientWeapon
{
    /// <summary>Raised for every attack, even without a hit, if the weapon's skin has an animation for hits.</summary>
    [Sync] public partial Signal MeleeShotHit { get; private set; }

    public override float Range => SectorDamageRadius;
}

[ClientSyncedEntity(EntityTypeCode.FlameThrowerZaridoroWeapon)]
public sealed partial class FlameThrowerWeapon : SectorDamageWeapon;

[ClientSyncedEntity(EntityTypeCode.HammerZaridoroWeapon)]
public sealed partial class HammerWeapon : ClientWeapon
{
    public override float Range => CommonSettings.HammerWeapon.Radius;
}

[ClientSyncedEntity(EntityTypeCode.SelfHealWeapon)]
public sealed partial class SelfHealWeapon : ClientWeapon
{
    public override float Range => ShootDistance;
}
