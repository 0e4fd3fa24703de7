/*
 * Defines the status effects of a fight as synced entities. Each class ties its entity to one
 * StatusEffectType, and several also name the capabilities that the target loses; the others leave
 * BlockedCapabilities as BaseStatusEffect has it. The classes don't stop movement or weapons
 * themselves: code such as Enemy asks whether a capability is enabled before it acts.
 * FlamethrowerBurningStatusEffect also works step by step: Apply loads a countdown, and Step
 * damages the enemy when it reaches zero.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.StatusEffectsSystem.StatusEffects;

[ServerSyncedEntity(EntityTypeCode.BaitStatusEffect)]
public sealed partial class BaitStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Bait;
}

/// <summary>Damages enemies at regular intervals.</summary>
[ServerSyncedEntity(EntityTypeCode.FlamethrowerBurningStatusEffect)]
public sealed partial class FlamethrowerBurningStatusEffect : BaseStatusEffect, ISteppable
{
    /// <summary>
    /// Steps left until the next damage. It counts down only while the target is an enemy.
    /// </summary>
    private int _ticksBeforeDamage;

    /// <summary>A <see cref="BurningStatusEffectViewType"/>.</summary>
    [Sync] public partial byte BurningType { get; set; } = (byte)BurningStatusEffectViewType.Invisible;

    public int Damage { get; set; }

    /// <summary>
    /// The interval between two damages, in steps. It has to be set before Apply, which copies it
    /// into the countdown, and has to be at least 1, because Step lowers the countdown before
    /// comparing it with zero.
    /// </summary>
    public int DamageDelayInTicks { get; set; }

    public override StatusEffectType StatusEffectType => StatusEffectType.FlamethrowerBurning;

    public override void Apply()
    {
        base.Apply();
        // Starts with a full interval, so that the first damage doesn't come at once.
        _ticksBeforeDamage = DamageDelayInTicks;
    }

    public void Step()
    {
        // The order matters, because the countdown is lowered inside the condition. With a delay
        // of 3 it goes 2, 1, 0, so the third step does damage and reloads it. Once DestroyTimer
        // has finished, a countdown that reaches zero does no damage and isn't reloaded.
        if (Target is not Enemy enemy || --_ticksBeforeDamage != 0 || DestroyTimer.IsFinished)
            return;
        _ticksBeforeDamage = DamageDelayInTicks;
        // The damage takes the same way as other hits, so armour reduces it and the initiator
        // counts as the attacker. It steals no life and doesn't trigger DamageReceived.
        enemy.OnAttackReceived(InitiatorId, Damage, 0f, false);
    }
}

[ServerSyncedEntity(EntityTypeCode.BoostStatusEffect)]
public sealed partial class BoostStatusEffect : BaseStatusEffect
{
    /// <summary>
    /// Enemy looks this type up to find out who has boosted it, then spares that player's team when
    /// it picks targets.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.Boost;
}

[ServerSyncedEntity(EntityTypeCode.FreezeStatusEffect)]
public sealed partial class FreezeStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Freeze;

    /// <summary>
    /// For an enemy, Rotation also covers picking a new target, so without it the enemy neither
    /// turns to its path nor looks for players.
    /// </summary>
    public override Capabilities BlockedCapabilities =>
        Capabilities.Rotation | Capabilities.Movement | Capabilities.UsePerk | Capabilities.UseRage | Capabilities.UseMainWeapon;
}

[ServerSyncedEntity(EntityTypeCode.InkStatusEffect)]
public sealed partial class InkStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Ink;

    public override Capabilities BlockedCapabilities => Capabilities.UseMainWeapon | Capabilities.UseRage;
}

[ServerSyncedEntity(EntityTypeCode.ShieldStatusEffect)]
public sealed partial class ShieldStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Shield;

    /// <summary>
    /// Enemy tests this flag before a hit as a whole, so a shielded enemy isn't pushed either.
    /// </summary>
    public override Capabilities BlockedCapabilities => Capabilities.ReceiveDamage;
}

[ServerSyncedEntity(EntityTypeCode.ShieldAfterTeleportStatusEffect)]
public sealed partial class ShieldAfterTeleportStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.ShieldAfterTeleport;

    public override Capabilities BlockedCapabilities => Capabilities.ReceiveDamage;
}

[ServerSyncedEntity(EntityTypeCode.StunStatusEffect)]
public sealed partial class StunStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Stun;

    /// <summary>
    /// Rotation and the main weapon stay available, so a stunned enemy can still attack a player
    /// within range.
    /// </summary>
    public override Capabilities BlockedCapabilities => Capabilities.Movement;
}

[ServerSyncedEntity(EntityTypeCode.WallStatusEffect)]
public sealed partial class WallStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Wall;

    public override Capabilities BlockedCapabilities => Capabilities.UseMainWeapon | Capabilities.UseRage;
}

[ServerSyncedEntity(EntityTypeCode.MarkStatusEffect)]
public sealed partial class MarkStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Mark;
}

[ServerSyncedEntity(EntityTypeCode.SleepStatusEffect)]
public sealed partial class SleepStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Sleep;

    public override Capabilities BlockedCapabilities =>
        Capabilities.Rotation | Capabilities.Movement | Capabilities.UsePerk | Capabilities.UseRage | Capabilities.UseMainWeapon;
}

[ServerSyncedEntity(EntityTypeCode.NetTrapStatusEffect)]
public sealed partial class NetTrapStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.NetTrap;

    public override Capabilities BlockedCapabilities => Capabilities.Movement;
}

[ServerSyncedEntity(EntityTypeCode.WeaknessesStatusEffect)]
public sealed partial class WeaknessesStatusEffect : BaseStatusEffect
{
    /// <summary>
    /// Counts as negative in IsNegative, although it blocks no capability here.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.Weaknesses;
}

[ServerSyncedEntity(EntityTypeCode.VigourStatusEffect)]
public sealed partial class VigourStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Vigour;

    public override Capabilities BlockedCapabilities => Capabilities.ReceiveDamage;
}

[ServerSyncedEntity(EntityTypeCode.FlagOwnerStatusEffect)]
public sealed partial class FlagOwnerStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.FlagOwner;
}
