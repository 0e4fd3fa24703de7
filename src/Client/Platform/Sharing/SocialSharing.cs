using Client.App.Notices;
using Core.Client.UI;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Passes an invitation on to friends.</summary>
public interface ISocialSharing
{
    bool IsSocialSharingAvailable { get; }

    void ShareLink(string shareMessage);
}

/// <summary>Desktops have no place where programs share things: the player takes the text from the clipboard to where his friend reads it.</summary>
public sealed class DesktopSocialSharing(IVellumAppAdapter appAdapter, IUIManager uiManager, ILocalizer localizer, ILogger log) : ISocialSharing
{
    public bool IsSocialSharingAvailable => true;

    public void ShareLink(string shareMessage)
    {
        log.Info($"DeepLink info - Message: {shareMessage}");
        appAdapter.SystemCopyBuffer = shareMessage;
        uiManager.ShowInfoMessage(localizer.Localize("TEAM_INVITE_SHARED_MESSAGE"), isGoodNews: true);
    }
}
