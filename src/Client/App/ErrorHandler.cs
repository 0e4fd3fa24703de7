using Client.Events.Analytics;
using Client.Platform;
using Core.Client.UI;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

/// <summary>Shows one sentence and one button for every error, and one error at a time. What else there is to say stands in the log.</summary>
public sealed class ErrorHandler(IGameReset gameReset, IUIManager uiManager, IAppStoreTools appStoreTools, IUIDispatcher dispatcher, ILogger log) : IErrorHandler
{
    private bool _isHandlingError;
    private string? _lostRoom;

    public void Handle(AppException exception)
    {
        ArgumentNullException.ThrowIfNull(exception);
        // The player is being told already, and what he is told to do mends this one too.
        if (_isHandlingError)
            return;
        _isHandlingError = true;
        log.Error($"Application error {(int)exception.Code}", exception);
        try
        {
            GameEventEx.GameEventAppException((int)exception.Code).Publish();
            Tell(exception);
        }
        catch (Exception failure)
        {
            // An error while telling of errors must not silence those that follow.
            log.Fatal("Unable to handle error", failure);
            _isHandlingError = false;
        }
    }

    private void Tell(AppException exception)
    {
        var code = exception.Code;
        // The server leads back into a match that still runs. Whoever has tried that in vain wants to go home.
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
                // The start stays where it is: an old client must not go on.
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

    /// <summary>The way back is taken once, however the box is closed, and at once when there can be none.</summary>
    private void Show(string text, string button, Action goOn)
    {
        var isOver = false;
        var box = Ask(text, button, End);
        if (box is null)
            End();
        else
            box.CompositeDisposable.Add(new EndOfBox(End));

        void End()
        {
            if (isOver)
                return;
            isOver = true;
            _isHandlingError = false;
            goOn();
        }
    }

    private void ForceToDefaultRoom()
    {
        if (!gameReset.GoToDefaultRoom())
            gameReset.HardReset();
    }

    /// <summary>Only whoever wants to sees the store, not whoever closes the window or wants to go back.</summary>
    private void AskForUpdate()
    {
        var box = Ask("ERROR_SERVERDISCOVERY_OLDCLIENT", "UPDATE", () =>
        {
            _isHandlingError = false;
            new GameViewEventGoToStore().Publish();
            appStoreTools.GoToStore();
            // Whoever comes back without an update would look at a loading screen that says nothing, for ever.
            dispatcher.Dispatch(AskForUpdate);
        });
        box?.Buttons[0].IsOnlyWay = false;
    }

    private MessageBoxModel? Ask(string text, string button, Action onClick) =>
        uiManager.SystemMessage($"{text}_TITLE", $"{text}_MESSAGE").WithButton($"ERROR_MESSAGEBOX_BUTTON_{button}", onClick, isHighlighted: true);

    private sealed class EndOfBox(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
