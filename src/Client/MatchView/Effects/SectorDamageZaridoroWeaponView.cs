/*
 * Puts a hit effect on each target inside the sector of a melee attack, up to a limit. The rule on
 * MeleeShotHit calls HitExplosion, which builds the attack circle around the owner, tests the
 * impact targets against the weapon's sector and asks EffectViewProvider for a pooled effect per
 * hit. Model has to be set before OnStart, because the definitions that name the effect are read
 * from it there.
 */
using System.Numerics;
using Engine;
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Base;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using Vector2 = System.Numerics.Vector2;

namespace KrobleView.MatchView.Bullets;

/// <summary>Shows an effect on targets that a melee attack hits, except players. The attack itself is shown by <see cref="WeaponView"/>.</summary>
public sealed partial class SectorDamageZaridoroWeaponView : View
{
    // More effects at once would hide the fight.
    private const int MaxHitEffects = 5;

    /// <summary>
    /// Both definitions are read once in OnStart, so a later change of Model does not reach them.
    /// </summary>
    private WeaponDef _currentWeaponDef = null!;
    private WeaponSkinDef _currentWeaponSkinDef = null!;

    [Tracked, Authored(false)] public partial SectorDamageWeapon? Model { get; set; }

    [Tracked, Authored(false)] public partial ZaridoroEffectViewProvider EffectViewProvider { get; set; }

    public static Quaternion GetEffectRotation(Vector2 direction) => direction.DirectionToRotation();

    public override void OnStart()
    {
        base.OnStart();
        Graphics = Transform;
        (_currentWeaponDef, _currentWeaponSkinDef) = (Model!.WeaponDef, Model.WeaponSkinDef);
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.Model!.MeleeShotHit).Called(HitExplosion);
    }

    private void HitExplosion()
    {
        // Needs a player with a current state for the sector's centre and a bullet skin for the
        // effect's name. If either is missing, the hit stays without an effect.
        if (Model is not { Player.CurrentStateToView: { } owner } weapon || _currentWeaponSkinDef.Bullet is not { } bulletSkin)
            return;
        var id = bulletSkin.DeathAnimation + _currentWeaponDef.DeathPostfixForClient;
        var sector = new Circle(owner.Position, weapon.SectorDamageRadius);
        var hits = 0;
        foreach (var target in this.GetAll<IUniversalImpactApi>())
        {
            // Targets are circles, so one whose centre lies outside the sector still counts if its
            // edge reaches in.
            if (target.ActorType == ActorType.Player || !CanBeHit(target)
                || !new Circle(target.Position, target.Radius).IntersectsSector(sector, weapon.AttackVector, weapon.SectorDamageAngle))
            {
                continue;
            }
            // Raised from the target's position to the middle of the body. The same offset serves
            // all target types.
            var hitPosition = target.Position.ToVellum() + new Vector2(0f, EnemyView.BodyMiddle);
            var effect = EffectViewProvider.CreateParticleExplosionEffect(hitPosition, bulletSkin.DeathAnimationScale, id, null);
            var direction = weapon.AttackVector.ToVellum();
            effect.Rotation = GetEffectRotation(direction);
            // An effect turned to the left would be upside down. For direction (-1, 0) the
            // rotation is 180 degrees, and the Y scale of -1 turns it upright again.
            effect.LocalScale = new Vector3(1f, direction.X < 0f ? -1f : 1f, 1f);
            // Only shown effects count, so skipped targets don't use up the limit. The fifth
            // effect ends the search.
            if (++hits == MaxHitEffects)
                return;
        }
    }

    /// <summary>Whether the target can be hit. Includes enemies that this attack has just killed.</summary>
    private static bool CanBeHit(IUniversalImpactApi target) => target.CanReceiveDamage || target is Enemy { State: EnemyState.Dying };
}
