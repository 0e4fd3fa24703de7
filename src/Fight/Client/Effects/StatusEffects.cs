/*
 * Defines the concrete status effects that the client can receive. Each class is tied to its
 * network entity by the code in its attribute and names its kind through a constant
 * StatusEffectType. Initiator, target, duration and timer come from the base class, and only the
 * flamethrower's burning effect syncs a value of its own. No gameplay consequence is applied here,
 * so these classes serve as data for code that looks at an actor's effects.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Client.Fight.StatusEffectsSystem.StatusEffects;

[ClientSyncedEntity(EntityTypeCode.FlamethrowerBurningStatusEffect)]
public sealed partial class FlamethrowerBurningStatusEffect : BaseStatusEffect
{
    /// <summary>A <see cref="BurningStatusEffectViewType"/>.</summary>
    [Sync] public partial byte BurningType { get; set; } = (byte)BurningStatusEffectViewType.Invisible;

    /// <summary>
    /// Identifies the effect itself; how the burning looks is held separately in BurningType, a
    /// byte that must be cast back to its enum before use.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.FlamethrowerBurning;
}

[ClientSyncedEntity(EntityTypeCode.FlagOwnerStatusEffect)]
public sealed partial class FlagOwnerEffect : BaseStatusEffect
{
    /// <summary>
    /// The class name lacks the "Status" that its entity code has. The attribute makes the link, so
    /// the two names needn't match.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.FlagOwner;
}

[ClientSyncedEntity(EntityTypeCode.BaitStatusEffect)]
public sealed partial class BaitStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Bait;
}

[ClientSyncedEntity(EntityTypeCode.BoostStatusEffect)]
public sealed partial class BoostStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Boost;
}

[ClientSyncedEntity(EntityTypeCode.FreezeStatusEffect)]
public sealed partial class FreezeStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Freeze;
}

[ClientSyncedEntity(EntityTypeCode.InkStatusEffect)]
public sealed partial class InkStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Ink;
}

[ClientSyncedEntity(EntityTypeCode.ShieldStatusEffect)]
public sealed partial class ShieldStatusEffect : BaseStatusEffect
{
    /// <summary>
    /// Doesn't cover the shield after a teleport, which has its own type. Code that means both must
    /// test for both.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.Shield;
}

[ClientSyncedEntity(EntityTypeCode.ShieldAfterTeleportStatusEffect)]
public sealed partial class ShieldAfterTeleportStatusEffect : BaseStatusEffect
{
    /// <summary>
    /// A separate kind, not a subclass of ShieldStatusEffect, so a type check for that class
    /// doesn't match it.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.ShieldAfterTeleport;
}

[ClientSyncedEntity(EntityTypeCode.StunStatusEffect)]
public sealed partial class StunStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Stun;
}

[ClientSyncedEntity(EntityTypeCode.WallStatusEffect)]
public sealed partial class WallStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Wall;
}

[ClientSyncedEntity(EntityTypeCode.MarkStatusEffect)]
public sealed partial class MarkStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Mark;
}

[ClientSyncedEntity(EntityTypeCode.SleepStatusEffect)]
public sealed partial class SleepStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Sleep;
}

[ClientSyncedEntity(EntityTypeCode.NetTrapStatusEffect)]
public sealed partial class NetTrapStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.NetTrap;
}

[ClientSyncedEntity(EntityTypeCode.WeaknessesStatusEffect)]
public sealed partial class WeaknessesStatusEffect : BaseStatusEffect
{
    public override StatusEffectType StatusEffectType => StatusEffectType.Weaknesses;
}

[ClientSyncedEntity(EntityTypeCode.VigourStatusEffect)]
public sealed partial class VigourStatusEffect : BaseStatusEffect
{
    /// <summary>
    /// The property shares its name with the enum, and C# resolves the right-hand side to the
    /// enum's member, so this isn't a recursive call.
    /// </summary>
    public override StatusEffectType StatusEffectType => StatusEffectType.Vigour;
}
