/*
 * Recovers from errors in two stages. When an error is reported, ErrorHandler calls ExitRoom or
 * ExitRoomAndDisconnect to stop the game behind the message; once the message is closed,
 * GoToDefaultRoom or HardReset lets the player go on. Registry callbacks maintain the list of game
 * services that ExitRoom resets and HardReset disposes. Resets, disposals and network calls run
 * through Try, so that one failure is logged and the next step still runs.
 */
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Client.UI;
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

/// <summary>The ways to recover from an error.</summary>
public interface IGameReset
{
    /// <summary>Raised when the game has to start again from the first step.</summary>
    event Action? OnHardReset;

    /// <summary>Returns false if the client isn't connected or the request fails.</summary>
    bool GoToDefaultRoom();

    /// <summary>
    /// Keeps the connection; does nothing if there is no room.
    /// </summary>
    void ExitRoom();

    /// <summary>Also stops all coroutines: none advances until <see cref="HardReset"/>.</summary>
    void ExitRoomAndDisconnect();

    void HardReset();
}

public sealed class GameReset : IGameReset, IRegistryListener<IService>, IDisposable
{
    private readonly GameController _gameController;
    private readonly ICoroutineManager _coroutineManager;
    private readonly IGameStateMachine _stateMachine;
    private readonly IGamePreloader _preloader;
    /// <summary>
    /// Disposed on each hard reset but kept here, so their Dispose has to return them to a usable
    /// start state and bear repeated calls.
    /// </summary>
    private readonly IDisposable[] _others;
    private readonly IViewCache _viewCache;
    private readonly ILogger _log;
    private readonly List<IService> _gameServices = [];

    public GameReset(
        GameController gameController,
        ICoroutineManager coroutineManager,
        IGameStateMachine stateMachine,
        IGamePreloader preloader,
        IServerDiscoveryEndpoint discoveryEndpoint,
        IDevicePermissionsManager permissions,
        IUserProfileController userProfile,
        ISeenEntitiesManager seenEntities,
        IMetaTutorialStateModel metaTutorial,
        IEnumerable<IProfileFeature> features,
        IUserRuntimeProfile runtimeProfile,
        IAdvertisingManager advertising,
        IAdRewardsInfo adRewards,
        IViewCache viewCache,
        ILogger log)
    {
        _gameController = gameController;
        _coroutineManager = coroutineManager;
        _stateMachine = stateMachine;
        _preloader = preloader;
        _viewCache = viewCache;
        _log = log;
        _others = [discoveryEndpoint, permissions, userProfile, seenEntities, metaTutorial, .. features, preloader, runtimeProfile, advertising, adRewards];
        Registry.RegistrySubscribe(this);
    }

    public event Action? OnHardReset;

    public bool GoToDefaultRoom()
    {
        // The room is left even if the method then returns false; ForceToDefaultRoom in
        // ErrorHandler falls back to HardReset in that case.
        ExitRoom();
        if (!_gameController.ConnectionAdapter.IsConnected)
        {
            _log.Error("Unable to move to default room (no connection)");
            return false;
        }
        // True means only that the join call didn't throw.
        return Try("Unable to move to default room", () => _gameController.RoomController.RoomJoin(RoomTypeCode.Meta));
    }

    public void ExitRoom()
    {
        if (_gameController.RoomController.Room is null)
            return;
        _coroutineManager.Reset();
        // Iterates over a copy, because a service that is registered or removed during a reset
        // would change the list and break the loop.
        foreach (var service in _gameServices.ToArray())
        {
            _log.Trace($"Reset game service: {service.GetTypeName()}");
            Try($"{service.GetTypeName()} can't be reset", service.Reset);
        }
        _preloader.SetProgressView(false, "LOADING_GENERAL_TXT");
        // Comes last, so the services are reset while the room is still set.
        Try("Unable to exit room", _gameController.RoomController.RoomExit);
    }

    public void ExitRoomAndDisconnect()
    {
        ExitRoom();
        // Must follow ExitRoom, whose Reset would otherwise let coroutines advance again.
        _coroutineManager.Dispose();
        Try("Unable to disconnect", () =>
        {
            if (_gameController.ConnectionAdapter.IsConnected)
                _gameController.ConnectionAdapter.DisconnectFromServer();
            else
                _stateMachine.State = GameState.Disconnected;
        });
    }

    public void HardReset()
    {
        new GameViewEventRestartAfterAppException().Publish();
        // Lets coroutines advance again after ExitRoomAndDisconnect. Placed after OnHardReset, it
        // would also kill those that the listeners start.
        _coroutineManager.Reset();
        foreach (var service in _gameServices.ToArray<IDisposable>().Concat(_others))
        {
            _log.Trace($"Dispose game service: {service.GetTypeName()}");
            Try($"{service.GetTypeName()} can't be disposed", service.Dispose);
        }
        Try("The view cache can't be cleared", _viewCache.Clear);
        // Raised last, so listeners start from disposed services and an empty view cache. It runs
        // outside Try: an exception from a listener reaches the caller.
        OnHardReset?.Invoke();
    }

    public void Dispose() => Registry.RegistryUnsubscribe(this);

    public void OnRegistryAdd(IService element) => _gameServices.Add(element);

    public void OnRegistryRemove(IService element) => _gameServices.Remove(element);

    /// <summary>
    /// Returns whether the action ended without an exception.
    /// </summary>
    private bool Try(string failure, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception exception)
        {
            // A part that fails must not prevent the recovery.
            _log.Error(failure, exception);
            return false;
        }
    }
}
