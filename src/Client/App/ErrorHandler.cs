using Client.Events.Analytics;
using Client.Platform;
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

/// <summary>Shows an error as one sentence with one button, and logs the details. Errors are ignored while another one is shown.</summary>
public sealed class ErrorHandler(IGameReset gameReset, IUIManager uiManager, IAppStoreTools appStoreTools, IUIDispatcher dispatcher, ILogger log)
    : IErrorHandler
{
    private bool _isHandlingError;
    private string? _lostRoom;

    public void Handle(AppException exception)
    {
        ArgumentNullException.ThrowIfNull(exception);
        // The player already sees an error, and its button resolves this one too.
        if (_isHandlingError)
            return;
        _isHandlingError = true;
        log.Error($"Application error {(int)exception.Code}", exception);
        try
        {
            GameEventEx.GameEventAppException((int)exception.Code).Publish();
            Report(exception);
        }
        catch (Exception failure)
        {
            // If the error can't be shown, later ones must still be handled.
            log.Fatal("Unable to handle error", failure);
            _isHandlingError = false;
        }
    }

    private void Report(AppException exception)
    {
        var code = exception.Code;
        // After a restart, the server sends the player back into a match that still runs. If the same room fails again, go to the lobby.
        var isRoomLostAgain = code == AppExceptionCode.Resources_Room_DownloadFailed && exception.Message == _lostRoom;
        _lostRoom = code == AppExceptionCode.Resources_Room_DownloadFailed && !isRoomLostAgain ? exception.Message : null;
        switch (code)
        {
            case > AppExceptionCode.ForceToDefaultRoom and <= AppExceptionCode.ForceToDefaultRoom_UserNotAllowed:
            case AppExceptionCode.Resources_Room_DownloadFailed when isRoomLostAgain:
                gameReset.ExitRoom();
                log.Error($"\"ForceToDefaultRoom\" is triggered by \"{code}\"", exception);
                Show("ERROR_PVP_ERROR", "OK", ForceToDefaultRoom);
                break;
            case AppExceptionCode.Discovery_ApplicationIsOutOfDate:
                // The start-up stays stopped: an outdated client must not continue.
                AskForUpdate();
                break;
            default:
                gameReset.ExitRoomAndDisconnect();
                Show(GetFatalText(code), "RETRY", gameReset.HardReset);
                break;
        }
    }

    private static string GetFatalText(AppExceptionCode code) => code switch
    {
        AppExceptionCode.Network_OperationRequestTimeout or AppExceptionCode.Network_PingTimeoutByDisconnectDuration => "ERROR_REQUEST_TIMEOUT",
        AppExceptionCode.Network_DisconnectByPing => "ERROR_SERVERDISCOVERY_NETWORK",
        AppExceptionCode.Discovery_NoServersWereFound => "ERROR_SERVERDISCOVERY_NO_SERVERS",
        AppExceptionCode.Auth_ChangeAccount => "ERROR_AUTH_CHANGE_ACCOUNT",
        AppExceptionCode.Auth_DeleteAccount => "ERROR_AUTH_DELETE_ACCOUNT",
        _ => "ERROR_FATAL",
    };

    /// <summary>Shows the message and runs the action once, however the box is closed; at once if the box can't be shown.</summary>
    private void Show(string text, string button, Action onClosed)
    {
        var isClosed = false;
        var box = ShowBox(text, button, End);
        if (box is null)
            End();
        else
            box.CompositeDisposable.Add(new ActionOnDispose(End));

        void End()
        {
            if (isClosed)
                return;
            isClosed = true;
            _isHandlingError = false;
            onClosed();
        }
    }

    private void ForceToDefaultRoom()
    {
        if (!gameReset.GoToDefaultRoom())
            gameReset.HardReset();
    }

    /// <summary>Asks for an update. The Escape key doesn't open the store, although there is only one button.</summary>
    private void AskForUpdate()
    {
        var box = ShowBox("ERROR_SERVERDISCOVERY_OLDCLIENT", "UPDATE", () =>
        {
            _isHandlingError = false;
            new GameViewEventGoToStore().Publish();
            appStoreTools.GoToStore();
            // Without an update, the player would return to an endless loading screen, so the message is shown again.
            dispatcher.Dispatch(AskForUpdate);
        });
        box?.Buttons[0].IsOnlyWay = false;
    }

    private MessageBoxModel? ShowBox(string text, string button, Action onClick) =>
        uiManager.SystemMessage($"{text}_TITLE", $"{text}_MESSAGE").WithButton($"ERROR_MESSAGEBOX_BUTTON_{button}", onClick, isHighlighted: true);

    private sealed class ActionOnDispose(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
