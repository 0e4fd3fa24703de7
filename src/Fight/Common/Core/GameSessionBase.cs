using Game.Common.Fight.Generated;
using Game.Common.Fight.Helpers;

namespace Game.Common.Fight.PvpCore;

/// <summary>Connects one side of a match with its frame loop and with the other side.</summary>
public abstract class GameSessionBase : IDisposable
{
    private readonly CommonZaridoroGameNodeDescriptor _descriptor = new() { NetPlayer = null! };
    private readonly List<NetEvent> _newEvents = [];

    protected GameSessionBase(ZariDoro core)
    {
        Core = core;
        core.LoopProvider.OnUpdate += OnUpdate;
    }

    public ZariDoro Core { get; }

    public bool IsStopped { get; private set; }

    protected StepGuard Steps { get; } = new();

    protected static ILogger Log => field ??= LogManager.GetLogger<GameSessionBase>();

    public void StopProcessing()
    {
        if (IsStopped)
            return;
        Core.LoopProvider.OnUpdate -= OnUpdate;
        Core.Dispatcher.ClearAllEvents();
        IsStopped = true;
    }

    public virtual void Dispose()
    {
        StopProcessing();
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs one step of the session. Called once per frame.</summary>
    public abstract void OnUpdate(int frameId);

    public void UpdatePhysicSteppable() => ForEach<ISharedPhysicSteppable>(static entity => entity.SharedPhysicStep());

    public void UpdateWeaponTickable() => Core.Domain.Get<IWeaponTickProvider>()?.PerformTick();

    /// <summary>Whether the event is sent to the other side.</summary>
    public virtual bool IsValidNetEvent(NetEvent netEvent) => !netEvent.ShouldBeSkipped;

    /// <summary>Returns the events for the other side after the given number, oldest first. The list is reused by the next call.</summary>
    public List<NetEvent> GetEventsSinceLastUpdate(int lastSentEventIdx)
    {
        _newEvents.Clear();
        foreach (var netEvent in Core.Dispatcher.GetEventsSince(lastSentEventIdx))
        {
            if (IsValidNetEvent(netEvent))
                _newEvents.Add(netEvent);
        }
        return _newEvents;
    }

    /// <summary>Applies an event of the other side.</summary>
    /// <param name="sender">The entity that the event is about, or null for creation and destruction events.</param>
    /// <param name="netPlayer">The participant to whom a created or destroyed entity belongs. Not used for other events.</param>
    /// <param name="isClient">Whether this side is a client.</param>
    public void TryApplyEvent(NetEvent netEvent, IEntity? sender, NetPlayer netPlayer, bool isClient)
    {
        switch (netEvent)
        {
            case ContainerNetEvent lifetime:
                ApplyLifetime(lifetime, netPlayer, isClient);
                break;
            case IFieldChangedNetEvent change:
                SetValue(change, sender!);
                break;
            case CollectionSimpleNetEvent whole:
                if (whole.EventType != CollectionEventType.Cleared)
                    throw new ArgumentOutOfRangeException(nameof(whole.EventType));
                ((PrimitiveCollection)sender!).Clear();
                break;
            case ICollectionItemNetEvent item:
                item.ApplyItemEvent(sender!);
                break;
            case ISignalNetEvent signal:
                signal.ApplyEvent(sender!);
                break;
        }
    }

    /// <summary>Returns the record of an event, or null if it can't be converted.</summary>
    protected static NetEventDtoBase? TryConvert(INetEventDtoConverter converter, NetEvent netEvent, UsedEventRecords? used = null)
    {
        try
        {
            return converter.ToDto(netEvent, used);
        }
        catch (Exception exception)
        {
            // The other side misses this one change. If the exception were passed on, it would miss all later ones too.
            Log.Error($"{netEvent} is not sent", exception);
            return null;
        }
    }

    private static void SetValue(IFieldChangedNetEvent change, IEntity sender)
    {
        try
        {
            change.SetValue(sender);
        }
        catch (Exception exception)
        {
            var joint = change.PropertyJoint;
            throw new InvalidOperationException(
                $"Failed set property \"{joint.Name}\" in {joint.DeclaringPropertyInfo.DeclaringType!.GetReadableName()}", exception);
        }
    }

    private static void LogDuplicate(string message, IEntity existing, ContainerNetEvent lifetime, NetPlayer netPlayer)
    {
        Log.Error(message);
        Log.Error($"Old Entity Params:\r\n\tId:{existing.Node?.Id}\r\n\tType:{existing.GetType()}\r\n\tOwnerId:{existing.Node?.NetPlayer?.PlayerId}");
        Log.Error($"New Entity Params:\r\n\tId:{lifetime.SenderNodeId}\r\n\tType:{lifetime.Type}\r\n\tOwnerId:{netPlayer.PlayerId}");
    }

    private void ApplyLifetime(ContainerNetEvent lifetime, NetPlayer netPlayer, bool isClient)
    {
        if (lifetime.EventType is < ContainerEventType.Activate or > ContainerEventType.DestroyPoolable)
            throw new ArgumentOutOfRangeException(nameof(lifetime), lifetime.EventType, null);
        var id = lifetime.SenderNodeId;
        var isKnown = Core.Domain.TryGetById(id, netPlayer, out var entity);
        switch (lifetime.EventType)
        {
            case ContainerEventType.Activate when isKnown:
                LogDuplicate("Item trying add again. WTF...", entity!, lifetime, netPlayer);
                break;
            case ContainerEventType.Activate:
                Core.Container.Create(lifetime.Type, null, netPlayer, id);
                break;
            case ContainerEventType.Create:
                Start(entity ?? throw new ArgumentOutOfRangeException(nameof(lifetime), id, null), isClient);
                break;
            case ContainerEventType.Destroy:
                Finish(entity ?? throw new InvalidOperationException($"Entity {id} not found in domain"), isClient);
                break;
            case ContainerEventType.ActivatePoolable when isKnown:
                LogDuplicate("Poolable item trying add again. WTF...", entity!, lifetime, netPlayer);
                break;
            case ContainerEventType.ActivatePoolable:
                (_descriptor.EntityId, _descriptor.NetPlayer) = (id, netPlayer);
                Core.GameNodeFactory.Create(lifetime.Type, _descriptor);
                break;
            default:
                var gameNode = (entity ?? throw new InvalidOperationException($"Poolable entity {id} not found in domain")) as IZaridoroGameNode;
                Core.GameNodeFactory.Release(gameNode ?? throw new InvalidOperationException($"Poolable entity {id} is not GameNode"));
                break;
        }
    }

    protected void ForEach<T>(Action<T> step)
        where T : class, IEntity
    {
        foreach (var entity in Core.Domain.Living<T>())
            Steps.Run(entity, step);
    }

    /// <summary>Starts a replica after it has received all its values.</summary>
    protected void Start(IEntity entity, bool isClient)
    {
        entity.Node.Dispatch(LifetimeEventType.Created);
        if (!isClient)
            return;
        if (entity.Node.IsLifetimeEnabled)
            (entity as IManagedLifetime)?.OnStart();
        (entity as IClientManagedLifetime)?.OnStartClient();
    }

    protected void Finish(IEntity entity, bool isClient)
    {
        if (isClient)
        {
            if (entity.Node.IsLifetimeEnabled)
                (entity as IManagedLifetime)?.OnFinish();
            (entity as IClientManagedLifetime)?.OnFinishClient();
        }
        Core.Container.Destroy(entity);
    }
}
