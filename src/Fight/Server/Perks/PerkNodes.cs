/*
 * Carries a perk launch from its release until it takes effect. ServerPerksLaunchSystem fills one
 * descriptor, from which Initialize copies the values into a node, and releases the node when the
 * launch ends.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;

namespace Game.Server.Fight.PerkSystem.PerksGameNodes;

/// <summary>
/// The launch system reuses one instance, so its values must be copied, not the reference kept.
/// </summary>
public sealed class PerkLaunchServerDescriptor : IGameNodeDescriptor
{
    public IPerkOwner? Owner { get; set; }

    public IPlayerPerkEntity? PerkEntity { get; set; }

    /// <summary>
    /// At tick 100 with 15 animation ticks this is 115, the first tick at which the perk may apply.
    /// </summary>
    public int PerkLaunchFinishedFrame { get; set; }

    public Vector2 PerkApplyingTarget { get; set; }
}

/// <summary>A perk that a player has released and that hasn't taken effect yet.</summary>
[ServerSyncedEntity(EntityTypeCode.PerkLaunch)]
public sealed partial class PerkLaunchServerDTO : BaseZaridoroGameNode
{
    [Sync] public partial byte ApplierEntityPlayerId { get; set; }

    [Sync] public partial Vector2 Target { get; set; }

    [Sync] public partial int DefPerkId { get; set; }

    [Sync] public partial bool InLaunching { get; set; }

    public IPerkOwner? Owner { get; private set; }

    public IPlayerPerkEntity? Perk { get; private set; }

    public int PerkLaunchFinishedFrame { get; private set; }

    public override void Initialize(IGameNodeDescriptor? descriptor)
    {
        if (this.CastDescriptor<PerkLaunchServerDescriptor>(descriptor) is not { Owner: { } owner, PerkEntity: { } perk } launch)
            return;
        Owner = owner;
        ApplierEntityPlayerId = owner.PlayerNetId;
        Perk = perk;
        DefPerkId = perk.PerkDefId;
        PerkLaunchFinishedFrame = launch.PerkLaunchFinishedFrame;
        Target = launch.PerkApplyingTarget;
        InLaunching = true;
    }

    public override void OnReturningToPool()
    {
        // Dropping the references keeps a pooled node from holding on to the player and perk.
        Owner = null;
        Perk = null;
        ApplierEntityPlayerId = NetPlayerManager.UndefinedNetPlayerId;
        InLaunching = false;
    }
}
