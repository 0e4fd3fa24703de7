using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.SoundSystem;
using Core.Logging;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>A service that lives as long as the program, such as deep links or crash reporting.</summary>
public interface IAppService : IDisposable
{
    void Initialize();

    void Pause(bool isPaused)
    {
    }
}

/// <summary>The client as a whole: <see cref="GameClient"/> launches, pauses and shuts it down through this class.</summary>
/// <param name="soundManager">Null if the client runs without sound.</param>
public sealed class AppController(
    AppInit appInit,
    GameController gameController,
    IGameStateMachine stateMachine,
    IErrorHandler errorHandler,
    IGameReset gameReset,
    IGlobalMessagesListener globalMessages,
    IGameViewController gameViewController,
    IUIManager uiManager,
    IGameServerApi gameServerApi,
    IPingHandler pingHandler,
    INativeButtonsHandler nativeButtons,
    IAdvertisingManager advertisingManager,
    IGameNotificationManager notifications,
    IEnumerable<IAppService> services,
    ILogger log,
    ISoundManager? soundManager = null)
{
    // The window should close quickly, even if the server doesn't reply.
    private static readonly TimeSpan ShutdownTimeout = TimeSpan.FromSeconds(1);

    private readonly IAppService[] _services = [.. services];
    private bool _wasPinging;
    private bool _isPaused;

    public void Launch()
    {
        stateMachine.FatalConnectionError += HandleFatalConnectionError;
        stateMachine.OnStateChanged += HandleState;
        gameReset.OnHardReset += Reset;
        advertisingManager.AdvertisingPlaying += HandleAdvertisingPlaying;
        globalMessages.Initialize();
        foreach (var service in _services)
            service.Initialize();
        appInit.Run();
    }

    /// <summary>Called when the window is minimized or restored.</summary>
    public void Pause(bool isPaused)
    {
        _isPaused = isPaused;
        soundManager?.Mapper.PauseAllSounds(isPaused || advertisingManager.IsAdvertisingPlaying);
        if (isPaused)
        {
            notifications.ScheduleNotifications();
            _wasPinging = pingHandler.IsInitialized;
            pingHandler.Dispose();
            nativeButtons.EnqueueDisable();
        }
        else
        {
            notifications.CancelAllNotification();
            // The connection may have been lost while the window was minimized, or pinging hadn't started yet.
            if (_wasPinging && gameController.ConnectionAdapter.IsConnected)
                pingHandler.Initialize();
            nativeButtons.DequeueDisable();
        }
        advertisingManager.OnApplicationPause(isPaused);
        foreach (var service in _services)
            service.Pause(isPaused);
    }

    public void Shutdown()
    {
        gameReset.OnHardReset -= Reset;
        stateMachine.OnStateChanged -= HandleState;
        stateMachine.FatalConnectionError -= HandleFatalConnectionError;
        advertisingManager.AdvertisingPlaying -= HandleAdvertisingPlaying;
        notifications.ScheduleNotifications();
        DisposeAll(globalMessages, gameViewController);
        CloseScreens();
        DisposeAll([gameController, appInit, nativeButtons, .. _services, advertisingManager]);
    }

    private void DisposeAll(params IDisposable[] disposables)
    {
        foreach (var disposable in disposables)
        {
            try
            {
                disposable.Dispose();
            }
            catch (Exception exception)
            {
                // The remaining parts are disposed even if one throws.
                log.Error($"{disposable.GetTypeName()} couldn't be disposed", exception);
            }
        }
    }

    /// <summary>Closes all screens and waits for the server's replies, because some screens save changes when they close.</summary>
    private void CloseScreens()
    {
        try
        {
            uiManager.ResetLayers();
            gameServerApi.WaitForReplies(ShutdownTimeout);
        }
        catch (Exception exception)
        {
            log.Error("Failed to close the screens", exception);
        }
    }

    private void Reset()
    {
        appInit.Reset();
        appInit.Run();
    }

    private void HandleState(GameState state)
    {
        if (state == GameState.Disconnected)
            pingHandler.Dispose();
    }

    /// <summary>Pauses all sounds while a video plays. If the video ends while the window is minimized, they stay paused.</summary>
    private void HandleAdvertisingPlaying(bool isPlaying) => soundManager?.Mapper.PauseAllSounds(isPlaying || _isPaused);

    private void HandleFatalConnectionError(DisconnectCodes code)
    {
        pingHandler.Dispose();
        errorHandler.Handle(new AppException(code switch
        {
            DisconnectCodes.SERVER_COMMUNICATION_ERROR => AppExceptionCode.Network_ServerCommunicationError,
            DisconnectCodes.DISCONNECTED_FROM_SERVER => AppExceptionCode.Network_DisconnectedFromServer,
            DisconnectCodes.DISCONNECTED_BY_PING => AppExceptionCode.Network_DisconnectByPing,
            DisconnectCodes.AUTH_CHANGE_ACCOUNT => AppExceptionCode.Auth_ChangeAccount,
            DisconnectCodes.REQUEST_TIMEOUT_ERROR => AppExceptionCode.Network_OperationRequestTimeout,
            DisconnectCodes.OPERATION_HANDLE_FAIL => AppExceptionCode.Network_OperationHandleFail,
            DisconnectCodes.AUTH_DELETE_ACCOUNT => AppExceptionCode.Auth_DeleteAccount,
            _ => AppExceptionCode.RestartOnDisconnect,
        }));
    }
}
