/*
 * Carries out the shots of weapons that act at once, without bullets: sector attacks, the hammer
 * and self-healing. The two attacking weapons go through the living actors, skip those that aren't
 * targets of players, test the position against their area, and then apply an impact followed by
 * burning. They differ in the test, since the sector counts the target's radius and the hammer
 * only its centre. Self-healing looks at no targets and changes only its owner's health.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.WeaponSystem.Weapons;

/// <summary>A weapon that hits everything except players in a sector in front of its owner.</summary>
[ServerSyncedEntity(EntityTypeCode.SectorDamageZaridoroWeapon)]
public partial class SectorDamageWeapon : BaseServerWeapon
{
    [Sync] public partial Signal MeleeShotHit { get; private set; }

    public override float Range => SectorDamageRadius;

    protected virtual BurningStatusEffectViewType BurningType => BurningStatusEffectViewType.Invisible;

    public override void PerformShoot()
    {
        // Signalled once per shot and before any target is tested, so it doesn't depend on whether
        // something is hit. Skins without a death animation for their bullet send nothing.
        if (WeaponSkinDef.Bullet?.DeathAnimation is not null)
            MeleeShotHit.Call();
        var position = Player!.ServerPosition;
        var sector = new Circle(position, SectorDamageRadius);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            // The target takes part as a circle, so a large one can be hit while its centre is
            // still outside the sector.
            if (!target.IsTargetOfPlayers()
                || !new Circle(target.Position, target.Radius).IntersectsSector(sector, AttackVector, SectorDamageAngle))
            {
                continue;
            }
            // Built inside the loop because the push direction, from the owner to the target,
            // differs for each target. With a ThrowOffVelocity of 0 there is only damage.
            IImpactData impact = ThrowOffVelocity > 0f
                ? new PushAndDamageImpactData(
                    Player.ActorType,
                    Damage,
                    null,
                    Profile!.NetId,
                    LifeSteal,
                    (target.Position - position).normalized,
                    ThrowOffVelocity,
                    ThrowOffDecelerationVelocity)
                : new DamageImpactData(Player.ActorType, Damage, null, Profile!.NetId, LifeSteal);
            target.Impact(impact);
            target.Burn(Player.PlayerNetId, DotDamage, DotDelay, DotDuration, BurningType);
        }
    }
}

[ServerSyncedEntity(EntityTypeCode.FlameThrowerZaridoroWeapon)]
public sealed partial class FlameThrowerWeapon : SectorDamageWeapon;

/// <summary>A weapon that damages everything except players around a point in front of its owner, and stuns enemies there.</summary>
[ServerSyncedEntity(EntityTypeCode.HammerZaridoroWeapon)]
public sealed partial class HammerWeapon : BaseServerWeapon
{
    public override float Range => CommonSettings.HammerWeapon.Radius;

    public override void PerformShoot()
    {
        var hammer = CommonSettings.HammerWeapon;
        // Not the player's own direction, because it is only updated after the weapons.
        var center = Player!.ServerPosition + AttackVector.normalized * hammer.DistanceToCenter;
        // One impact serves all targets, since it contains nothing that depends on the target.
        IImpactData impact = new DamageImpactData(Player.ActorType, Damage, null, Profile!.NetId, LifeSteal);
        foreach (var target in this.Living<IUniversalImpactApi>())
        {
            // With a DistanceToCenter of 1 and a Radius of 2, a target 2.5 in front of the owner
            // is 1.5 from the centre and is hit, while one 1.5 behind is 2.5 away and is missed. A
            // distance equal to the radius is a miss.
            if (!target.IsTargetOfPlayers() || Vector2.Distance(target.Position, center) >= hammer.Radius)
                continue;
            target.Impact(impact);
            if (target is Actors.Enemies.Enemy enemy)
                enemy.StatusEffectHolder.ApplyStatusEffect(Player.PlayerNetId, StatusEffectType.Stun, hammer.StunDuration);
            target.Burn(Player.PlayerNetId, DotDamage, DotDelay, DotDuration);
        }
    }
}

/// <summary>A weapon that heals its owner.</summary>
[ServerSyncedEntity(EntityTypeCode.SelfHealWeapon)]
public sealed partial class SelfHealWeapon : BaseServerWeapon
{
    public override float Range => ShootDistance;

    public override void PerformShoot()
    {
        var player = (Player)Player!;
        // Damage is the amount of health given. At full health, or while the player is disabled,
        // the shot has no effect.
        if (player.IsEnabled && player.Health < player.MaxHealth)
            player.ImpactHealth(Damage, null);
    }
}
