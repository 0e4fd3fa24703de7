using System.Globalization;
using Client.Profile;
using Client.Server;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Links to support, communities and legal texts.</summary>
public enum FeedbackLincCode
{
    Undefined = 0,
    EmailBug = 1,
    Email = 2,
    Faq = 3,
    Discord = 4,
    Facebook = 5,
    Youtube = 6,
    Vkontakte = 7,
    Instagram = 8,
    Twitter = 9,
    Reddit = 10,
    PrivacyPolicy = 11,
    TermsOfUse = 12,
    Tiktok = 13,
}

/// <param name="SupportAddress">The e-mail address of the support, or an empty string if there is none.</param>
/// <param name="LinkHost">The server of all other links, such as <c>https://example.org</c>, or an empty string if there is none.</param>
public sealed record FeedbackConfig(string SupportAddress = "", string LinkHost = "");

public interface IShareFeedbackManager
{
    /// <summary>Whether there is a link that can be opened.</summary>
    bool HasLink(FeedbackLincCode code);

    void ShareFeedback(FeedbackLincCode code);
}

public sealed class ShareFeedbackManager(
    FeedbackConfig settings, IClientIdentity identity, IPrivateUserProfileData user, IServerDiscoveryService servers, ILogger log) : IShareFeedbackManager
{
    public bool HasLink(FeedbackLincCode code) => Addresses.CanOpen(GetLink(code));

    public void ShareFeedback(FeedbackLincCode code)
    {
        if (!Addresses.TryOpen(GetLink(code), log))
            log.Warn($"There is nothing to open for {code}");
    }

    /// <summary>Returns an empty string if there is no link.</summary>
    public string GetLink(FeedbackLincCode code) => code switch
    {
        FeedbackLincCode.Email or FeedbackLincCode.EmailBug when settings.SupportAddress.Length == 0 => "",
        FeedbackLincCode.Email => $"mailto:{settings.SupportAddress}",
        FeedbackLincCode.EmailBug => $"mailto:{settings.SupportAddress}?subject=Feedback&body={Uri.EscapeDataString(DescribeSender())}",
        FeedbackLincCode.PrivacyPolicy when servers.PolicyUrl.Length > 0 => servers.PolicyUrl,
        FeedbackLincCode.TermsOfUse when servers.TermsUrl.Length > 0 => servers.TermsUrl,
        _ when settings.LinkHost.Length == 0 => "",
        _ => $"{settings.LinkHost}/lnk/{code.ToString().ToLowerInvariant()}",
    };

    /// <summary>Returns the technical details for the end of the mail. The player can read and delete them before sending.</summary>
    private string DescribeSender() => string.Create(CultureInfo.InvariantCulture, $"""


        ---------------
        {identity.DescribeDevice()}
        UID: {user.UserId}

        {identity.DescribeVersion()}

        """);
}
