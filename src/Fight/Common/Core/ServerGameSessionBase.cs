using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.StatsTracker;

namespace Game.Common.Fight.PvpCore;

/// <summary>The server's side of a match: runs its ticks, applies the input of the clients and collects the events for them.</summary>
public abstract class ServerGameSessionBase : GameSessionBase
{
    private readonly INetEventDtoConverter _netEventDtoConverter;
    private readonly IEntityDtoConverter _entityDtoConverter;
    private readonly IGameEntityStatsTracker _statsTracker;
    private readonly ClientEventGuard _guard = new();
    private readonly StepAllowance _allowance = new();
    private readonly Predicate<NetPlayer> _canMove;

    // All clients receive the same events, so each one is converted only once per tick.
    private readonly Dictionary<int, NetEventDtoBase?> _converted = [];
    private readonly List<NetEventDtoBase> _batch = [];
    private readonly List<NetEventDtoBase> _records = [];
    private readonly UsedEventRecords _usedRecords = new();

    protected ServerGameSessionBase(
        ZariDoro core, INetEventDtoConverter netEventDtoConverter, IEntityDtoConverter entityDtoConverter)
        : base(core)
    {
        _netEventDtoConverter = netEventDtoConverter;
        _entityDtoConverter = entityDtoConverter;
        _statsTracker = core.Container.GetSingleton<IGameEntityStatsTracker>();
        _canMove = CanMove;
    }

    /// <summary>Applies a batch of a client's input and moves its player by one step. Never merge batches: each one is a step.</summary>
    public void ApplyEventsFromClient(IEnumerable<NetEventDtoBase?> eventDtos, NetPlayer netPlayer)
    {
        foreach (var eventDto in eventDtos)
        {
            if (eventDto is not null)
                ApplyEventFromClient(eventDto, netPlayer);
        }

        if (FindPlayer(netPlayer) is { } player)
            ClientEventGuard.CompleteAim(player);
        MakeStep(netPlayer);
    }

    /// <summary>
    /// Moves a player by one step, unless its allowance is used up. The steps of a bot that plays for a user count as well. Otherwise the user
    /// could move the player too, or save up steps meanwhile.
    /// </summary>
    public void MakeStep(NetPlayer netPlayer)
    {
        if (_allowance.TryTake(netPlayer))
            UpdatePredictionDependent(netPlayer.NetPlayerId);
    }

    public void UpdatePredictionDependent(byte playerId)
    {
        foreach (var entity in Core.Domain.Living<IPredictionDependent>())
        {
            if (entity.NetPlayerOwnerNetId != playerId)
                continue;
            Steps.Run(entity, static entity =>
            {
                entity.SharedUpdate(false);
                entity.PhysicPredictionUpdate(false);
            });
        }
    }

    /// <summary>Runs one tick of the match.</summary>
    public void ProcessCoreLogic()
    {
        _converted.Clear();
        _usedRecords.TakeBack(_records);
        _allowance.Refill(_canMove);
        using (_statsTracker.Use())
        {
            UpdatePhysicSteppable();
            UpdateWeaponTickable();
            UpdatePerkTickable();
            UpdateBoostSystemTickable();
            Core.Domain.Get<BattleEventSystemTickProvider>()?.PerformTick();
            UpdateSteppable();
            UpdateScattered();
        }

        Core.Dispatcher.ClearOldEvents();
        Core.Dispatcher.CleanSubscriptions();
    }

    public void UpdatePerkTickable() => Core.Domain.Get<IPerkTickProvider>()?.PerformTick();

    public void UpdateBoostSystemTickable() => Core.Domain.Get<IBoostSystemTickProvider>()?.PerformTick();

    public void UpdateSteppable() => ForEach<ISteppable>(static entity => entity.Step());

    public void UpdateScattered() => ForEach<IScattered>(static entity => entity.ScatteredUpdate());

    /// <summary>Returns a full snapshot for a client that joins. From now on this client receives events.</summary>
    public PlayerMessage.StateMsg PrepareStateForNetPlayer(NetPlayer netPlayer)
    {
        var state = new PlayerMessage.StateMsg
        {
            EntityDtos = [.. Core.Domain.All<IEntity>().Where(Core.Container.NeedsContainerNetEvent).Select(_entityDtoConverter.ToDto)],
        };
        netPlayer.HasState = true;
        netPlayer.LastSentEventIdx = Core.Dispatcher.LastEventIdx;
        return state;
    }

    /// <summary>
    /// Returns the events for a participant since the last call. The list is valid until the next call, its records until the next tick.
    /// </summary>
    public IReadOnlyList<NetEventDtoBase> GetDtoEventsForPlayer(NetPlayer netPlayer)
    {
        _batch.Clear();
        foreach (var netEvent in GetEventsSinceLastUpdate(netPlayer.LastSentEventIdx))
        {
            netPlayer.LastSentEventIdx = netEvent.Number;
            if (Convert(netEvent) is { } eventDto)
                _batch.Add(eventDto);
        }
        return _batch;
    }

    private bool CanMove(NetPlayer netPlayer) =>
        FindPlayer(netPlayer) is { IsDead: false } player && player.IsEnabled(Capabilities.Movement);

    private PlayerCommon? FindPlayer(NetPlayer netPlayer)
    {
        foreach (var player in Core.Domain.All<PlayerCommon>())
        {
            if (player.PlayerNetId == netPlayer.NetPlayerId)
                return player;
        }
        return null;
    }

    private void ApplyEventFromClient(NetEventDtoBase eventDto, NetPlayer netPlayer)
    {
        if (_guard.FindTarget(eventDto, Core.Domain, netPlayer) is not { } target)
            return;
        var netEvent = _netEventDtoConverter.FromDto(eventDto, Core, netPlayer);
        if (_guard.Check(netEvent, target, eventDto, netPlayer) is { } accepted)
            TryApplyEvent(accepted, target, netPlayer, false);
    }

    private NetEventDtoBase? Convert(NetEvent netEvent)
    {
        if (!_converted.TryGetValue(netEvent.Number, out var eventDto))
        {
            _converted.Add(netEvent.Number, eventDto = TryConvert(_netEventDtoConverter, netEvent, _usedRecords));
            if (eventDto is not null)
                _records.Add(eventDto);
        }
        return eventDto;
    }
}
