using Client.Platform;
using Client.Server;
using Core.Client.UI;
using Core.Client.Vellum.SoundSystem;
using Core.Logging;
using Core.Reflection;
using Microsoft.Extensions.Logging;

namespace Client.App;

/// <summary>Something that lives as long as the program and follows it: links from outside, notifications, and the like.</summary>
public interface IAppService : IDisposable
{
    void Initialize();

    void Pause(bool isPaused)
    {
    }
}

/// <summary>The whole client, for the program around it.</summary>
/// <param name="soundManager">None where nothing can be heard.</param>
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
    // Whoever closes the window wants it closed.
    private static readonly TimeSpan PatienceAtTheEnd = TimeSpan.FromSeconds(1);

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

    /// <summary>The player can't see the game, or sees it again.</summary>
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
            // The connection may have ended meanwhile, or not have begun.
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
        End(globalMessages, gameViewController);
        SaveScreens();
        End([gameController, appInit, nativeButtons, .. _services, advertisingManager]);
    }

    private void End(params IDisposable[] parts)
    {
        foreach (var part in parts)
        {
            try
            {
                part.Dispose();
            }
            catch (Exception exception)
            {
                // One that fails to end must not keep the others from it.
                log.Error($"{part.GetTypeName()} has failed to end", exception);
            }
        }
    }

    /// <summary>Some save on closing what was done in them, and need the line for it.</summary>
    private void SaveScreens()
    {
        try
        {
            uiManager.ResetLayers();
            gameServerApi.WaitForReplies(PatienceAtTheEnd);
        }
        catch (Exception exception)
        {
            log.Error("Screens have failed to close", exception);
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

    /// <summary>A video may end while the window is minimized, which is to stay silent.</summary>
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
