using System.Text.RegularExpressions;
using Client.App;
using Client.Platform;
using Core.Logging;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Features;

/// <summary>Extracts the team code from links that players send to their friends.</summary>
public interface IDeepLinkProvider : IReactiveObject<IDeepLinkProvider>
{
    /// <summary>The code from the last link. Opening the same link again also counts as a change.</summary>
    string? AppDeepLinkCode { get; }

    void Initialize();

    /// <summary>Behaves as if a link with this code had been opened.</summary>
    void ForceDeeplink(string teamCode);
}

public sealed partial class DeepLinkProvider(IVellumAppAdapter appAdapter, ILocalPlayerPrefs preferences, ILogger log)
    : ReactiveObject<IDeepLinkProvider>, IDeepLinkProvider, IAppService
{
    // The preference in which developers can store a complete link for tests.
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
