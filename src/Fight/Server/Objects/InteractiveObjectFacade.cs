/*
 * Turns descriptors into the server's interactive objects, looks them up by type and clears them
 * away when the match is over. Create sends pickups to CreatePickup and the rest to CreateOther,
 * where the descriptor's runtime type selects the entity and a callback copies its values. Pickups
 * and enemy traps come from pools that reuse a free object of the same kind, while the others are
 * created directly in the container. LeaveTrap is a shortcut that builds a trap descriptor from a
 * definition's name. Missing definitions are logged instead of thrown, but an unknown descriptor
 * type is an exception.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;

namespace Game.Server.Fight.InteractiveObjects;

/// <summary>Creates the interactive objects of a match and finds them by type.</summary>
public interface IInteractiveObjectFacade : IDisposable
{
    /// <summary>Creates an object. Returns null for a pickup that only fills the pool or has no definition.</summary>
    IInteractiveObject? Create(IInteractiveObjectDescriptor descriptor);

    /// <param name="trapName">The name of the trap's definition.</param>
    /// <param name="triggeredByNetId">The net id of the player who gets the credit for its kills.</param>
    /// <param name="lifetime">The lifetime in ticks, or null for that of the definition.</param>
    void LeaveTrap(string trapName, Vector2 position, byte triggeredByNetId, int? lifetime = null);

    /// <summary>Returns all objects of a type, including the dead ones in a pool.</summary>
    List<T> GetAll<T>()
        where T : class, IEntity;
}

public sealed class InteractiveObjectFacade : IInteractiveObjectFacade
{
    private readonly Container _container;
    private readonly Domain _domain;
    private readonly ModelPool<Pickup> _pickupPool;
    private readonly ModelPool<EnemyTrap> _enemyTrapPool;
    /// <summary>
    /// Holds the messages already logged, so that a missing definition which is requested again and
    /// again doesn't flood the log.
    /// </summary>
    private readonly HashSet<string> _missing = [];

    public InteractiveObjectFacade(Container container, Domain domain)
    {
        ArgumentNullException.ThrowIfNull(container);
        (_container, _domain) = (container, domain);
        // The pools are created in the container, so Dispose has to destroy them there as well.
        _pickupPool = container.Create<ModelPool<Pickup>>();
        _enemyTrapPool = container.Create<ModelPool<EnemyTrap>>();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<InteractiveObjectFacade>();

    public void LeaveTrap(string trapName, Vector2 position, byte triggeredByNetId, int? lifetime = null)
    {
        // The name must match exactly, including case, and the first match wins. Only a null
        // lifetime falls back to the definition, so an explicit 0 is passed on as 0. An unknown
        // name leaves no trap and is just logged.
        if (BaseDataFacade.Instance.TrapDefs.Values.FirstOrDefault(trapDef => trapDef.Name == trapName) is { } trapDef)
            Create(new TrapDescriptor(position, trapDef.Id, triggeredByNetId, lifetime ?? trapDef.Lifetime));
        else
            ReportMissing($"There is no trap {trapName}");
    }

    // Pickups are created separately, because the closures for all other objects would be allocated for each of the many pickups.
    public IInteractiveObject? Create(IInteractiveObjectDescriptor descriptor) =>
        descriptor is PickupDescriptor pickup ? CreatePickup(pickup) : CreateOther(descriptor);

    public List<T> GetAll<T>()
        where T : class, IEntity => _domain.ByInterface<T>();

    /// <summary>
    /// Entities go first and the pools last, so that living pickups and enemy traps are destroyed
    /// before the pools they came from. Of the kinds that CreateOther can build, those not listed
    /// here, such as magnets and walls, are not destroyed by this method.
    /// </summary>
    public void Dispose()
    {
        DestroyAll<Trap>();
        DestroyAll<Pickup>();
        DestroyAll<EnemyTrap>();
        foreach (var collector in _domain.Living<Collector>())
        {
            // The flag is set before the removal, while the entity still exists, because it is
            // what distinguishes the end of the match from a collector that disappears because it
            // is full.
            collector.ForceDestroy = true;
            collector.DestroySelf();
        }
        foreach (var grave in _domain.Living<Grave>())
        {
            // As with collectors, the flag has to precede the removal, so that this grave can be
            // told from one that was emptied.
            grave.ForceDestroy = true;
            grave.DestroySelf();
        }
        _container.Destroy(_pickupPool);
        _container.Destroy(_enemyTrapPool);
    }

    /// <summary>
    /// Callbacks fill in what the new entity needs for its cached settings and its first step, such
    /// as ids and lifetimes. A new descriptor type needs its own arm here, or Create throws an
    /// ArgumentException for it.
    /// </summary>
    private IInteractiveObject CreateOther(IInteractiveObjectDescriptor descriptor) => descriptor switch
    {
        TrapDescriptor trap => _container.Create<Trap>(created =>
        {
            created.Position = trap.Position;
            created.TrapDefId = trap.TrapDefId;
            created.TriggeredByNetId = trap.TriggeredByProfileId;
            created.Lifetime = trap.Lifetime;
        }),
        CollectorDescriptor collector => _container.Create<Collector>(created =>
        {
            created.CollectorInfoId = collector.CollectorInfoId;
            created.Position = collector.Position;
        }),
        MagnetDescriptor magnet => _container.Create<Magnet>(created =>
        {
            created.Position = magnet.Position;
            // The descriptor's owner has to be the server's Player. Another type makes the cast
            // throw, here and in the other arms that cast an owner.
            created.OwnerPlayer = (Player)magnet.Owner;
            created.Radius = magnet.Radius;
            created.Lifetime = magnet.Lifetime;
        }),
        WallDescriptor wall => _container.Create<Wall>(created =>
        {
            created.CreatorProfileId = wall.OwnerPlayerId;
            created.Position = wall.Position;
            created.Radius = wall.Radius;
            created.Lifetime = wall.Lifetime;
        }),
        EnemyTrapDescriptor enemyTrap => _enemyTrapPool.GetOrCreate(
            free => free.Descriptor!.TrapId == enemyTrap.TrapId, created => created.Descriptor = enemyTrap),
        GraveDescriptor grave => _container.Create<Grave>(created =>
        {
            created.GraveDefId = grave.GraveDefId;
            // Both values start equal, and Grave.Step compares them later. With 50 dropped
            // krobles, the grave is destroyed when the amount falls to 0. With 0 dropped, the
            // maximum is 0 too, so that rule doesn't apply and the grave waits until a receiver
            // comes near.
            created.MaxResourceAmount = created.ResourceAmount = grave.DroppedKrobles;
            created.Position = grave.Position;
            created.OwnerPlayer = (Player)grave.OwnerPlayer;
        }),
        HotSpotCollectorDescriptor collector => _container.Create<HotSpotCollector>(created =>
        {
            created.CollectorInfoId = collector.CollectorInfoId;
            created.Position = collector.Position;
            // HotSpotCollector.OnStart copies this value into the score of each team, so it
            // belongs in this callback and not after the creation.
            created.Capacity = collector.Capacity;
        }),
        StealZoneDescriptor zone => _container.Create<StealZone>(created =>
        {
            created.OwnerPlayer = (Player)zone.Owner;
            created.PerkDefId = zone.PerkDefId;
            created.Lifetime = zone.Lifetime;
        }),
        StealCloudDescriptor cloud => _container.Create<StealCloud>(created =>
        {
            created.Position = cloud.Position;
            created.OwnerPlayer = (Player)cloud.Owner;
            created.PerkDefId = cloud.PerkDefId;
            created.Lifetime = cloud.Lifetime;
        }),
        PulledCollectorDescriptor collector => _container.Create<PulledCollector>(created =>
        {
            created.CollectorInfoId = collector.CollectorInfoId;
            created.Position = collector.Position;
        }),
        PulledCollectorGoalZoneDescriptor zone => _container.Create<PulledCollectorGoalZone>(created => created.ZoneInfoId = zone.ZoneInfoId),
        PushedCollectorDescriptor collector =>
            _container.Create<PushedCollector>(created => created.CollectorInfoId = collector.CollectorInfoId),
        PushedCollectorCheckpointDescriptor checkpoint =>
            _container.Create<PushedCollectorCheckpoint>(created => created.InfoId = checkpoint.InfoId),
        _ => throw new ArgumentException($"Incorrect interactive object descriptor type: {descriptor.Type}"),
    };

    private Pickup? CreatePickup(PickupDescriptor descriptor)
    {
        // A pickup without a definition would cause exceptions in all code that searches for pickups.
        if (!BaseDataFacade.Instance.PickupDefs.ContainsKey(descriptor.PickupDefId))
        {
            ReportMissing($"There is no pickup {descriptor.PickupDefId}");
            return null;
        }
        // A free pickup is reused only if it has the same definition. The callback sets the
        // position anew, since a reused pickup may have lain elsewhere. The last argument is true
        // for a descriptor that isn't enabled, which is the case where the call merely fills the
        // pool.
        return _pickupPool.GetOrCreate<Pickup>(
            free => free.PickupDefId == descriptor.PickupDefId,
            created =>
            {
                created.Position = descriptor.Position;
                created.PickupDefId = descriptor.PickupDefId;
            },
            !descriptor.Enable);
    }

    private void ReportMissing(string message)
    {
        // Add returns false for a message that is already in the set. Ten requests for the same
        // missing pickup therefore give one log entry, while another id gives a new one.
        if (_missing.Add(message))
            Log.Error(message);
    }

    private void DestroyAll<T>()
        where T : class, IEntity
    {
        foreach (var entity in _domain.Living<T>())
            _container.Destroy(entity);
    }
}
