/*
 * Turns the attack of a bullet into impacts, burns or a trap. Resolve chooses by the type of the
 * descriptor: straight and push attacks hit the suggested targets, an area attack looks for its
 * own targets in the domain, and a trap is created as an interactive object without hitting anyone
 * yet. Direct hits end in Hit, after IsTargetOfPlayers has accepted the target.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.StatusEffectsSystem.StatusEffects;

namespace Game.Server.Fight.WeaponSystem;

/// <summary>Performs the attacks of players' bullets. They never damage other players.</summary>
public sealed class AttackDescriptorResolver(IInteractiveObjectFacade interactiveObjectFacade, Domain zaridoroDomain)
    : IAttackDescriptorResolver
{
    private static ILogger Log => field ??= LogManager.GetLogger<AttackDescriptorResolver>();

    /// <summary>
    /// The array must not be null, even for area and trap attacks, which ignore it. Those two are
    /// the ones that use bulletPosition.
    /// </summary>
    public void Resolve(IAttackDescriptor attackDescriptor, Vector2 bulletPosition, object?[] suggestedTargets)
    {
        ArgumentNullException.ThrowIfNull(suggestedTargets);
        switch (attackDescriptor)
        {
            case StraightAttackDescriptor straight:
                IImpactData hit = new DamageImpactData(
                    straight.OwnerType, straight.BaseDamageValue, null, straight.OwnerId, straight.LifeSteal);
                HitSuggested(suggestedTargets, hit, straight);
                break;
            case RangePushDescriptor push:
                // All targets share one impact and fly in the direction of the attack. An area
                // attack calculates a direction for each target instead.
                HitSuggested(
                    suggestedTargets, Push(push, push.AttackDirection, push.ThrowOffVelocity, push.ThrowOffDecelerationVelocity), push);
                break;
            case AoeAttackDescriptor area:
                HitArea(area, bulletPosition);
                break;
            case EnemyTrapAttackDescriptor trap:
                interactiveObjectFacade.Create(new EnemyTrapDescriptor(
                    bulletPosition,
                    trap.AoeSize,
                    trap.BaseDamageValue,
                    trap.TickDuration,
                    trap.TrapLiveTime,
                    trap.OwnerId,
                    trap.OwnerType,
                    trap.TrapId));
                break;
            // A null descriptor also ends here, because type patterns don't match null. The attack
            // is logged and dropped, and nothing is thrown.
            default:
                Log.Error($"There isn't logic to resolve attack of type {attackDescriptor?.Type}");
                break;
        }
    }

    private static PushAndDamageImpactData Push(DamagingAttackDescriptor attack, Vector2 direction, float power, float deceleration) =>
        new(attack.OwnerType, attack.BaseDamageValue, null, attack.OwnerId, attack.LifeSteal, direction, power, deceleration);

    private static void HitSuggested(object?[] suggestedTargets, IImpactData impact, DamagingAttackDescriptor attack)
    {
        foreach (var suggested in suggestedTargets)
        {
            // Entries that are null or of another type fail the pattern and are skipped.
            if (suggested is IUniversalImpactApi target && target.IsTargetOfPlayers())
                Hit(target, impact, attack);
        }
    }

    private static void Hit(IUniversalImpactApi target, IImpactData impact, DamagingAttackDescriptor attack)
    {
        target.Impact(impact);
        target.Burn(attack.OwnerId, attack.DotDamage, attack.DotDelay, attack.DotDuration);
    }

    private void HitArea(AoeAttackDescriptor area, Vector2 center)
    {
        foreach (var target in zaridoroDomain.Living<IUniversalImpactApi>())
        {
            var toTarget = target.Position - center;
            // AoeSize is a diameter, measured to the target's position: a size of 4 reaches
            // targets at a distance of 2, but not at 2.1.
            if (!target.IsTargetOfPlayers() || area.AoeSize * 0.5f < toTarget.magnitude)
                continue;
            // The push leads away from the centre. Without a throw-off velocity the target just
            // takes damage.
            IImpactData impact = area.ThrowOffVelocity > 0f
                ? Push(area, toTarget.normalized, area.ThrowOffVelocity, area.ThrowOffDecelerationVelocity)
                : new DamageImpactData(area.OwnerType, area.BaseDamageValue, null, area.OwnerId, area.LifeSteal);
            Hit(target, impact, area);
        }
    }
}

internal static class BurningExtensions
{
    /// <summary>Sets an enemy on fire if the attack has damage over time.</summary>
    public static void Burn(
        this IUniversalImpactApi target,
        byte initiatorNetId,
        int dotDamage,
        int dotDelay,
        int dotDuration,
        BurningStatusEffectViewType burningType = BurningStatusEffectViewType.Invisible)
    {
        // The holder is checked here because the code below uses it without another check. Targets
        // that aren't enemies never burn.
        if (dotDamage < 1 || target is not Enemy { StatusEffectHolderBase: not null } enemy)
            return;
        enemy.StatusEffectHolder.ApplyStatusEffect(initiatorNetId, StatusEffectType.FlamethrowerBurning, dotDuration, effect =>
        {
            // The cast requires that this effect type is always created as this class; any other
            // class would throw here.
            var burning = (FlamethrowerBurningStatusEffect)effect;
            burning.Damage = dotDamage;
            burning.DamageDelayInTicks = dotDelay;
            burning.BurningType = (byte)burningType;
        });
    }
}
