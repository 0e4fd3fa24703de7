using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.StatusEffectsSystem;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem;

namespace Game.Client.Fight;

/// <summary>The client's side of a match: applies the server's snapshots and events, and updates what is predicted.</summary>
public abstract class ClientGameSessionBase : GameSessionBase
{
    private readonly INetEventDtoConverter _netEventDtoConverter;
    private readonly IEntityDtoConverter _entityDtoConverter;

    // Entities that are registered but not started yet: the event that starts them hasn't arrived, or was lost.
    private readonly HashSet<IEntity> _waiting = new(ReferenceEqualityComparer.Instance);

    // Entities for which an update has failed. The next full snapshot creates them again.
    private readonly HashSet<IEntity> _broken = new(ReferenceEqualityComparer.Instance);
    private readonly UsedEventRecords _usedRecords = new();
    private readonly List<NetEventDtoBase> _records = [];
    private int _lastSentEventIdx;

    protected ClientGameSessionBase(ZariDoro core, INetEventDtoConverter netEventDtoConverter, IEntityDtoConverter entityDtoConverter)
        : base(core) =>
        (_netEventDtoConverter, _entityDtoConverter) = (netEventDtoConverter, entityDtoConverter);

    private NetPlayer CurrentNetPlayer => Core.Domain.NetPlayerManager.CurrentNetPlayer!;

    /// <summary>Whether to send the event: only changes and signals, since entities that a client creates exist on its side only.</summary>
    public override bool IsValidNetEvent(NetEvent netEvent) =>
        base.IsValidNetEvent(netEvent) && netEvent is IFieldChangedNetEvent or ISignalNetEvent;

    /// <summary>Applies a full snapshot. Entities that it doesn't contain are removed.</summary>
    public void ApplyState(PlayerMessage.StateMsg state, NetPlayer netPlayer)
    {
        ArgumentNullException.ThrowIfNull(state);
        var records = (state.EntityDtos ?? []).OfType<EntityDtoBase>().ToArray();
        DestroyStale(records, netPlayer);

        var entities = Array.ConvertAll(records, record => Read(record, netPlayer));
        for (var i = 0; i < records.Length; i++)
        {
            if (entities[i] is { } entity)
                Steps.Run(records[i], record => _entityDtoConverter.ResolveReferences(record, entity, Core, netPlayer));
        }
        UpdateStatusEffectHolders(entities);
        foreach (var entity in entities)
        {
            if (entity is not null && _waiting.Remove(entity) && !Steps.Run(entity, entity => Start(entity, true)))
                _broken.Add(entity);
        }
    }

    public void ApplyEventsFromServer(IReadOnlyList<NetEventDtoBase> eventDtos, NetPlayer netPlayer)
    {
        ArgumentNullException.ThrowIfNull(eventDtos);
        for (var i = 0; i < eventDtos.Count; i++)
        {
            try
            {
                ApplyEvent(eventDtos[i], netPlayer);
            }
            catch (Exception exception)
            {
                Log.Error($"Error while applying event: \n{exception}");
                if (eventDtos[i] is { } eventDto && Core.Domain.TryGetById(eventDto.SenderNodeId, netPlayer, out var sender))
                    _broken.Add(sender);
            }
        }
    }

    public void UpdatePredictionDependent()
    {
        ForEach<IPredictionClientInput>(static entity => entity.CalculateInput());
        foreach (var entity in Core.Domain.Living<IPredictionDependent>())
        {
            if (!IsMovedHere(entity.NetPlayerOwnerNetId))
                continue;
            Steps.Run(entity, static entity =>
            {
                entity.SharedUpdate(true);
                entity.PhysicPredictionUpdate(true);
            });
        }
        foreach (var entity in Core.Domain.Living<IClientUpdatable>())
        {
            if (IsMovedHere(entity.NetPlayerOwner))
                Steps.Run(entity, static entity => entity.ClientUpdate());
        }
    }

    public void ClientPostUpdate() => ForEach<IClientPostUpdatable>(static entity => entity.ClientPostUpdate());

    /// <summary>Returns this client's changes since the last call. The list is reused by the next one.</summary>
    public IReadOnlyList<NetEventDtoBase> GetDtoEvents()
    {
        _usedRecords.TakeBack(_records);
        foreach (var netEvent in GetEventsSinceLastUpdate(_lastSentEventIdx))
        {
            _lastSentEventIdx = netEvent.Number;
            if (TryConvert(_netEventDtoConverter, netEvent, _usedRecords) is { } record)
                _records.Add(record);
        }
        return _records;
    }

    /// <summary>Rebuilds the holders of status effects, since a snapshot contains only the effects and their targets.</summary>
    private static void UpdateStatusEffectHolders(IEntity?[] entities)
    {
        foreach (var holder in entities.OfType<StatusEffectHolder>())
            holder.StatusEffects.RemoveAll(effect => HolderOf(effect) != holder);
        foreach (var effect in entities.OfType<BaseStatusEffect>())
        {
            if (HolderOf(effect) is not { StatusEffects: var effectsByType } || effectsByType.GetValueOrDefault(effect.StatusEffectType) == effect)
                continue;
            effectsByType.Remove(effect.StatusEffectType);
            // A free id: those that the server assigns to entries are all negative.
            effectsByType.AddByJointIdIfNotExist(effect.Node.Id, effect.StatusEffectType, effect);
        }
    }

    private static StatusEffectHolderBase? HolderOf(IBaseStatusEffect effect) => effect.Target switch
    {
        TargetableActor actor => actor.StatusEffectHolderBase,
        Enemy enemy => enemy.StatusEffectHolderBase,
        _ => null,
    };

    private bool IsMovedHere(byte ownerNetId) =>
        ownerNetId == CurrentNetPlayer.NetPlayerId || ownerNetId == NetPlayerManager.ServerNetPlayerId;

    /// <summary>Reads one record of a snapshot. If it is invalid, returns null, so that the others can still be applied.</summary>
    private IEntity? Read(EntityDtoBase record, NetPlayer netPlayer)
    {
        IEntity? read = null;
        var isNew = false;
        if (Steps.Run(record, record => read = _entityDtoConverter.FromDto(record, Core, netPlayer, out isNew)))
        {
            if (isNew)
                _waiting.Add(read!);
            return read;
        }
        if (Core.Domain.TryGetById(record.NodeId, netPlayer, out var broken))
        {
            if (isNew)
                Remove(broken);
            else
                _broken.Add(broken);
        }
        return null;
    }

    private void DestroyStale(EntityDtoBase[] records, NetPlayer netPlayer)
    {
        var codesById = new Dictionary<int, EntityTypeCode>();
        foreach (var record in records)
            codesById[record.NodeId] = record.ClassType;
        var stale = Core.Domain.All<IEntity>().FindAll(entity =>
            Core.Container.NeedsContainerNetEvent(entity) && entity.Node.NetPlayer == netPlayer && (!IsInSnapshot(entity) || _broken.Contains(entity)));
        foreach (var entity in stale)
            Remove(entity);
        foreach (var entity in stale)
            Core.Dispatcher.Dispatch(new LifetimeEvent(entity) { EventType = LifetimeEventType.OnDestroyed });
        _broken.Clear();

        bool IsInSnapshot(IEntity entity) => codesById.TryGetValue(entity.Node.Id, out var code)
            && EntityDtoConverter.ClientEntityTypesByCode.TryGetValue(code, out var type)
            && type.IsInstanceOfType(entity);
    }

    private void Remove(IEntity entity)
    {
        _waiting.Remove(entity);
        // The displayed bullet follows this one, and only ends when it becomes inactive.
        (entity as BaseBulletEntity)?.IsActive = false;
        // An entity that was never complete may throw when it finishes. It has to be removed nevertheless.
        if (!Steps.Run(entity, entity => Finish(entity, true)))
            Steps.Run(entity, Core.Container.Destroy);
    }

    private void ApplyEvent(NetEventDtoBase eventDto, NetPlayer netPlayer)
    {
        var netEvent = _netEventDtoConverter.FromDto(eventDto, Core, netPlayer);
        IEntity? sender = null;
        if (netEvent is not ContainerNetEvent && !Core.Domain.TryGetById(netEvent.SenderNodeId, netPlayer, out sender))
            throw new InvalidOperationException($"Cannot find sender of event: {netEvent}. SenderNodeId = {netEvent.SenderNodeId}");
        // The server sends back the client's own input, which is outdated by then.
        if (sender is INetController controller && controller.OwnerId == CurrentNetPlayer.NetPlayerId)
            return;
        if (netEvent is ContainerNetEvent lifetime)
            ApplyLifetime(lifetime, netPlayer);
        else
            TryApplyEvent(netEvent, sender, netPlayer, true);
    }

    private void ApplyLifetime(ContainerNetEvent lifetime, NetPlayer netPlayer)
    {
        var isKnown = Core.Domain.TryGetById(lifetime.SenderNodeId, netPlayer, out var entity);
        // After lost events the entity may already be running. Starting it again would leave its first physics body behind.
        if (isKnown && lifetime.EventType == ContainerEventType.Create && !_waiting.Contains(entity!))
            return;
        TryApplyEvent(lifetime, null, netPlayer, true);
        if (lifetime.EventType is ContainerEventType.Destroy or ContainerEventType.DestroyPoolable)
            _broken.Remove(entity!);
        if (lifetime.EventType is not (ContainerEventType.Activate or ContainerEventType.ActivatePoolable))
            _waiting.Remove(entity!);
        else if (!isKnown && Core.Domain.TryGetById(lifetime.SenderNodeId, netPlayer, out var created))
            _waiting.Add(created);
    }
}
