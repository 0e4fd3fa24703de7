using Game.Client.Fight;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.PvpCore;
using Game.Common.Protocol;

namespace Client.Tutorial;

/// <summary>The server side of a match that runs in the client. Events are passed to the client side without serialization.</summary>
internal sealed class TutorialServerGameSession(ZariDoro core, INetEventDtoConverter netEventDtoConverter, IEntityDtoConverter entityDtoConverter)
    : ServerGameSessionBase(core, netEventDtoConverter, entityDtoConverter)
{
    // Records which events were already passed to the client side. The server's own net player is used for this, not the client's.
    private readonly NetPlayer _serverNetPlayer = core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
    private readonly NetPlayer _clientNetPlayer = core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(TutorialRoom.UserNetId);

    public List<NetEventDtoBase> EventsToClient { get; } = [];

    public int LastSyncedFrameIdx => _clientNetPlayer.LastSyncedFrameIdx;

    public PlayerMessage.StateMsg PrepareState() => PrepareStateForNetPlayer(_serverNetPlayer);

    public void ApplyEventsFromClient(IEnumerable<NetEventDtoBase> events) => ApplyEventsFromClient(events, _clientNetPlayer);

    public override void OnUpdate(int frameId)
    {
        if (IsStopped)
            return;
        ProcessCoreLogic();
        EventsToClient.Clear();
        EventsToClient.AddRange(GetDtoEventsForPlayer(_serverNetPlayer));
    }
}

/// <summary>The client side of a match that runs in the client.</summary>
internal sealed class TutorialClientGameSession(ZariDoro core, INetEventDtoConverter netEventDtoConverter, IEntityDtoConverter entityDtoConverter)
    : ClientGameSessionBase(core, netEventDtoConverter, entityDtoConverter)
{
    private readonly NetPlayer _serverNetPlayer = core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);

    public IReadOnlyList<NetEventDtoBase> EventsToServer { get; private set; } = [];

    public void ApplyState(PlayerMessage.StateMsg state) => ApplyState(state, _serverNetPlayer);

    public void ApplyEventsFromServer(IReadOnlyList<NetEventDtoBase> events, int lastSyncedFrameIdx)
    {
        Core.Domain.NetPlayerManager.CurrentNetPlayer!.LastSyncedFrameIdx = lastSyncedFrameIdx;
        ApplyEventsFromServer(events, _serverNetPlayer);
    }

    public override void OnUpdate(int frameId)
    {
        if (IsStopped)
            return;
        UpdatePredictionDependent();
        UpdateWeaponTickable();
        UpdatePhysicSteppable();
        EventsToServer = GetDtoEvents();
        Core.Dispatcher.ClearOldEvents();
        Core.Dispatcher.CleanSubscriptions();
        ClientPostUpdate();
    }
}
