using Core.Coroutines;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Input;

namespace Game.Client.Fight;

/// <summary>The client's copy of one match, with its clock.</summary>
public sealed class ClientMatch : IDisposable
{
    private readonly int _tickMs = GlobalConfiguration.Shared.TickDurationMs;
    private readonly ClientCore _core;
    private long? _startFrameId;

    public ClientMatch(ClientMatchSetup setup, IMatchLink gameServerApi, ICoroutineManager coroutineManager)
    {
        _core = new ClientCore(setup, coroutineManager);
        Session = new ClientGameSession(
            Core, gameServerApi, new NetEventDtoConverter(), new EntityDtoConverter(), new ListNetEventDtoProtoFormatter());
    }

    public ZariDoro Core => _core.Core;

    public ClientGameSession Session { get; }

    /// <inheritdoc cref="ClientCore.Input"/>
    public InputManagerEntity? Input => _core.Input;

    public Player? ControlledPlayer => _core.ControlledPlayer;

    /// <summary>Requests the match from the server and starts the clock.</summary>
    public void Start(long nowMs)
    {
        _startFrameId = nowMs / _tickMs;
        Session.SendEmptyReadyMessage();
    }

    /// <summary>Runs the next step if it is due. Call once per rendered frame; missed steps are not caught up.</summary>
    public bool Update(long nowMs)
    {
        if (_startFrameId is not { } startFrameId)
            return false;
        var frame = (int)(nowMs / _tickMs - startFrameId);
        if (frame == Core.Container.CurrentFrameId)
            return false;
        Core.Container.CurrentFrameId = frame;
        Core.LoopProvider.Update();
        _core.ConnectPlayers();
        return true;
    }

    public void Dispose()
    {
        Session.Dispose();
        _core.Dispose();
    }
}
