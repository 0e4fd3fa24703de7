using Core.Coroutines;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.Input;

namespace Game.Client.Fight;

/// <summary>The client's copy of one match, with the clock that moves it.</summary>
public sealed class ClientMatch : IDisposable
{
    private readonly int _tickMs = GlobalConfiguration.Shared.TickDurationMs;
    private readonly ClientCore _core;
    private readonly byte _controlledNetId;
    private long? _startFrameId;

    public ClientMatch(ClientMatchSetup setup, IMatchLink gameServerApi, ICoroutineManager coroutineManager)
    {
        _core = new ClientCore(setup, coroutineManager);
        _controlledNetId = setup.ControlledNetId;
        Session = new ClientGameSession(
            Core, gameServerApi, new NetEventDtoConverter(), new EntityDtoConverter(), new ListNetEventDtoProtoFormatter());
    }

    public ZariDoro Core => _core.Core;

    public ClientGameSession Session { get; }

    /// <summary>The sticks of the own player, from the moment on when it is in the match.</summary>
    public InputManagerEntity? Input { get; private set; }

    public Player? ControlledPlayer => Core.Domain.All<Player>().Find(player => player.PlayerNetId == _controlledNetId);

    /// <summary>Asks for the match, and lets its clock run.</summary>
    public void Start(long nowMs)
    {
        _startFrameId = nowMs / _tickMs;
        Session.SendEmptyReadyMessage();
    }

    /// <summary>Call once per rendered frame. A step is made when its time has come; missed ones are not made up for.</summary>
    public bool Update(long nowMs)
    {
        if (_startFrameId is not { } startFrameId)
            return false;
        var frame = (int)(nowMs / _tickMs - startFrameId);
        if (frame == Core.Container.CurrentFrameId)
            return false;
        Core.Container.CurrentFrameId = frame;
        Core.LoopProvider.Update();
        ConnectPlayers();
        return true;
    }

    public void Dispose()
    {
        Session.Dispose();
        _core.Dispose();
    }

    private void ConnectPlayers()
    {
        foreach (var player in Core.Domain.Living<Player>())
        {
            if (player.ClientWeaponsAdapter is not null || player.GetRageModel() is not { MainWeapon: not null, RageWeapon: not null })
                continue;
            player.ConnectClientsWeapons();
            if (player.PlayerNetId == _controlledNetId)
                (Input ??= Core.Container.Create<InputManagerEntity>()).Player = player;
        }
    }
}
