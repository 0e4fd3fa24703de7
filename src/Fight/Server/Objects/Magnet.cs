/*
 * Attracts pickups within a radius and receives krobles on behalf of its owner, until its lifetime
 * has passed. Step checks the lifetime first, then searches for pickups at an interval and
 * collects the caught ones through PickupPulling. As a receiver it passes the owner's state
 * through, so OwnerPlayer must be set before those members are read.
 */
using Game.Common.Fight.Actors;
using Game.Server.Fight.Counters;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic.Pickups;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A magnet that attracts pickups and the krobles of graves for its owner.</summary>
[ServerSyncedEntity(EntityTypeCode.Magnet)]
public sealed partial class Magnet : Actor, ISteppable, IManagedLifetime, IInteractiveObject, IPickupPuller
{
    private readonly PickupPulling _pulling;

    /// <summary>
    /// The services are passed as functions because their properties are still null while the
    /// constructor runs.
    /// </summary>
    public Magnet() => _pulling = new PickupPulling(this, () => InteractiveObjectFacade, () => PickupManager);

    [Sync] public partial float Radius { get; set; }

    [Sync] public partial Player? OwnerPlayer { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    public IPickupManager PickupManager { get; set; } = null!;

    public IGameActivityCounter GameActivityCounter { get; set; } = null!;

    /// <summary>The lifetime in ticks.</summary>
    public int Lifetime { get; set; }

    public bool CanReceiveKrobles => OwnerPlayer!.CanReceiveKrobles;

    public bool CanReceiveFromActiveSenders => true;

    public float KrobleReceivingSpeed => OwnerPlayer!.KrobleReceivingSpeed;

    /// <summary>
    /// Grave.IsInside subtracts this from the squared distance. With a radius of 3 and a distance
    /// of 5, 25 - 9 leaves 16 to compare with the grave's limit.
    /// </summary>
    public float SqrRadiusForActiveSenders => Radius * Radius;

    public int CapacityLeft => OwnerPlayer!.CapacityLeft;

    public byte OwnerNetId => OwnerPlayer!.PlayerNetId;

    public void TransferKrobles(int amount)
    {
        OwnerPlayer!.Krobles += amount;
        GameActivityCounter.CountKroblesByPerk(OwnerNetId, amount);
    }

    public void OnStart()
    {
    }

    /// <summary>
    /// Lets go of pickups that are still being pulled when the magnet ends.
    /// </summary>
    public void OnFinish() => _pulling.Release();

    public void Step()
    {
        if (NamedTickTimers.Delay("death", Lifetime))
        {
            this.DestroySelf();
            return;
        }
        if (NamedTickTimers.Cooldown("pull_in_check", PickupPulling.FindPickupsToPullInTickInterval))
            _pulling.Catch(Radius * Radius);
        _pulling.Collect();
    }
}
