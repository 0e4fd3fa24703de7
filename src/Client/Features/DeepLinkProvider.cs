using System.Text.RegularExpressions;
using Client.App;
using Client.Platform;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Features;

/// <summary>Takes the code of a team out of the link that somebody has sent his friend.</summary>
public interface IDeepLinkProvider : IReactiveObject<IDeepLinkProvider>
{
    /// <summary>Of the last link. The same again is told again.</summary>
    string? AppDeepLinkCode { get; }

    void Initialize();

    /// <summary>As if a link had brought this code.</summary>
    void ForceDeeplink(string teamCode);
}

public sealed partial class DeepLinkProvider(IVellumAppAdapter appAdapter, ILocalPlayerPrefs preferences, ILogger log)
    : ReactiveObject<IDeepLinkProvider>, IDeepLinkProvider, IAppService
{
    // A whole link, for developers.
    public const string TestLink = "test_deeplink";
    private const string TeamLink = "teamfight";

    private bool _isInitialized;

    public string? AppDeepLinkCode
    {
        get;
        private set
        {
            field = value;
            OnPropertyChanged();
        }
    }

    public void Initialize()
    {
        if (_isInitialized)
            log.Error("Deep link manager was already activated");
        else
            appAdapter.DeepLinkActivated += Process;
        _isInitialized = true;
        if (!string.IsNullOrEmpty(appAdapter.LaunchLink))
            Process(appAdapter.LaunchLink);
        if (preferences.GetString(TestLink) is { Length: > 0 } link)
            Process(link);
    }

    public void ForceDeeplink(string teamCode) => AppDeepLinkCode = teamCode;

    public void Dispose()
    {
        appAdapter.DeepLinkActivated -= Process;
        AppDeepLinkCode = "";
        _isInitialized = false;
    }

    [GeneratedRegex(".*/dl/", RegexOptions.IgnoreCase | RegexOptions.Singleline)]
    private static partial Regex Address();

    private void Process(string link)
    {
        if (string.IsNullOrEmpty(link))
        {
            log.Error($"DeepLink [IsNullOrEmpty]: {link}");
            return;
        }
        var path = Address().Replace(link, "");
        if (path == link)
            log.Error($"DeepLink [not valid]: {link}");
        else if (path.Split('/') is [TeamLink, var code])
            AppDeepLinkCode = code;
        else
            log.Error($"DeepLink [not supported]: {link}");
    }
}
