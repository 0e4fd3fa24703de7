using System.Collections.Concurrent;
using Game.Common.Fight.Generated;

namespace Game.Client.Fight;

/// <summary>
/// The client's side of a match on a server. A jitter buffer evens out the arrival of messages: a step applies none while the buffer is below its
/// minimum, and more than one only to bring it down to its maximum or to catch up on ticks that the client has missed.
/// </summary>
public sealed class ClientGameSession : ClientGameSessionBase
{
    private readonly IMatchLink _gameServerApi;
    private readonly IListNetEventDtoProtoFormatter _listNetEventDtoProtoFormatter;
    private readonly Queue<PlayerMessage> _evenlyElapsedBuffer = new();
    private readonly EvenBufferBoundsBalancer _evenBufferBoundsBalancer = new();
    private readonly IDisposable _onStateDisposable;
    private readonly IDisposable _onEventsDisposable;
    private readonly ConcurrentQueue<PlayerMessage> _received = [];
    private readonly Action _takeReceived;
    private readonly PlayerMessage.ReadyMsg _input = new() { NetControllersEventDtos = [] };
    private readonly NetPlayer _netPlayerServer;
    private readonly NetPlayer _netPlayerCurrent;
    private int _lastTick;

    public ClientGameSession(
        ZariDoro core,
        IMatchLink gameServerApi,
        INetEventDtoConverter netEventDtoConverter,
        IEntityDtoConverter entityDtoConverter,
        IListNetEventDtoProtoFormatter listNetEventDtoProtoFormatter)
        : base(core, netEventDtoConverter, entityDtoConverter)
    {
        ArgumentNullException.ThrowIfNull(gameServerApi);
        (_gameServerApi, _listNetEventDtoProtoFormatter) = (gameServerApi, listNetEventDtoProtoFormatter);
        _takeReceived = TakeReceived;
        _onStateDisposable = gameServerApi.Subscribe<PlayerMessage.StateMsg>(MessageReceived);
        _onEventsDisposable = gameServerApi.Subscribe<PlayerMessage.EventsMsg>(MessageReceived);
        _netPlayerServer = core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
        _netPlayerCurrent = core.Domain.NetPlayerManager.CurrentNetPlayer!;
    }

    public event Action? OnStateApplied;

    public override void OnUpdate(int frameId)
    {
        if (IsStopped)
            return;
        ProcessEvenBuffer(frameId);
        UpdatePredictionDependent();
        UpdateWeaponTickable();
        UpdatePhysicSteppable();
        SendReady();
        Core.Dispatcher.ClearOldEvents();
        Core.Dispatcher.CleanSubscriptions();
        ClientPostUpdate();
    }

    /// <summary>Requests a full snapshot of the match.</summary>
    public void SendEmptyReadyMessage() =>
        _gameServerApi.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });

    public override void Dispose()
    {
        base.Dispose();
        _onStateDisposable.Dispose();
        _onEventsDisposable.Dispose();
    }

    private void MessageReceived(PlayerMessage message)
    {
        _received.Enqueue(message);
        Core.LoopProvider.Post(_takeReceived);
    }

    private void TakeReceived()
    {
        if (_received.TryDequeue(out var message))
            _evenlyElapsedBuffer.Enqueue(message);
    }

    private void ProcessEvenBuffer(int frameId)
    {
        var ticks = Core.Container.CurrentFrameId - _lastTick;
        _lastTick = Core.Container.CurrentFrameId;
        var waiting = _evenlyElapsedBuffer.Count;
        var (min, max) = (_evenBufferBoundsBalancer.MinCount, _evenBufferBoundsBalancer.MaxCount);
        if (waiting < min)
            return;
        // Messages of ticks that the client has missed, such as while it creates the views, are applied at once. If they stayed in the buffer, it
        // would take their number for the usual one, and the client would show everything late until the end of the match.
        var kept = Math.Clamp(waiting - ticks, min, max);
        for (var i = 0; i < waiting; i++)
        {
            ProcessMessage(_evenlyElapsedBuffer.Dequeue());
            if (_evenlyElapsedBuffer.Count <= kept)
                break;
        }
        _evenBufferBoundsBalancer.Process(_evenlyElapsedBuffer.Count, frameId);
    }

    private void ProcessMessage(PlayerMessage message)
    {
        switch (message)
        {
            case PlayerMessage.StateMsg state:
                ApplyState(state, _netPlayerServer);
                OnStateApplied?.Invoke();
                break;
            case PlayerMessage.EventsMsg events:
                var records = _listNetEventDtoProtoFormatter.ReadEvents(events.Events, events.EventsCount);
                _netPlayerCurrent.LastSyncedFrameIdx = events.LastSyncedFrameIdx;
                ApplyEventsFromServer(records, _netPlayerServer);
                events.GiveBack();
                break;
            default:
                Log.Warn($"Bad MessageCode in ProcessMessage: {message.ClassType}");
                break;
        }
    }

    private void SendReady()
    {
        var records = GetDtoEvents();
        if (records.Count == 0)
            return;
        if (_input.NetControllersEventDtos!.Length != records.Count)
            _input.NetControllersEventDtos = new NetEventDtoBase[records.Count];
        for (var i = 0; i < records.Count; i++)
            _input.NetControllersEventDtos[i] = records[i];
        _gameServerApi.Send(_input);
    }
}
