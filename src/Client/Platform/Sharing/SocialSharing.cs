using Client.App.Notices;
using Core.Client.UI;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Shares invitations with friends.</summary>
public interface ISocialSharing
{
    bool IsSocialSharingAvailable { get; }

    void ShareLink(string shareMessage);
}

/// <summary>Copies invitations to the clipboard, because desktops have no common way to share between programs.</summary>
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
