using Core.Client.UI;
using Core.Client.Vellum.UI.Extensions;

namespace Client.Platform;

public static class AdvertisingErrors
{
    /// <summary>The player has closed the video early. There is no message for this.</summary>
    public const AdvertisingErrorType Cancelled = (AdvertisingErrorType)(-1);

    /// <summary>Shows a message that explains why a video has brought no reward, if there is one for the error.</summary>
    public static void ShowAdvertisingError(this IUIManager uiManager, AdvertisingErrorType type)
    {
        var message = type switch
        {
            AdvertisingErrorType.UnknownError => "ADVERTISING_UNKNOWN_ERROR",
            AdvertisingErrorType.LimitExceeded => "ADVERTISING_LIMIT_EXCEEDED",
            AdvertisingErrorType.VideoServiceError => "ADVERTISING_VIDEO_SERVICE_ERROR",
            AdvertisingErrorType.ServiceNotInitialized => "ADVERTISING_SERVICE_NOT_INITIALIZED",
            AdvertisingErrorType.ServiceError => "ADVERTISING_SERVICE_ERROR",
            AdvertisingErrorType.VideoLoadingTimeout => "ADVERTISING_VIDEO_LOADING_TIMEOUT",
            _ => null,
        };
        if (message is not null)
            uiManager.SystemMessage("ADVERTISING_TITLE", message).WithButton("BUTTON_OKAY_TEXT", null, isHighlighted: true);
    }
}
