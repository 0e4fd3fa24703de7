using Core.Utils;

namespace Screens.Resources;

public enum ResourceSystemMode
{
    None = 0,

    /// <summary>A folder for each platform.</summary>
    Remote = 1,

    /// <summary>One address for all; the query tells the platform.</summary>
    ContentDeliveryNetwork = 2,
}

/// <summary>Where bundles come from.</summary>
/// <param name="Mode">How they are addressed.</param>
/// <param name="BaseUrl">Ends with "resources/".</param>
/// <param name="ContentDir">Named by the server, if it has several.</param>
/// <param name="Version">Of all resources.</param>
/// <param name="RetryCount">There are at most two tries more.</param>
/// <param name="IgnoreCache">Downloads everything anew each time.</param>
/// <param name="DownloadDelay">Seconds that every bundle takes longer.</param>
/// <param name="LeaveRemoteUrlAsIs">Asks without a query.</param>
public sealed record BundleLoaderConfig(
    ResourceSystemMode Mode,
    string BaseUrl,
    string ContentDir,
    string Version,
    int RetryCount,
    bool IgnoreCache,
    float DownloadDelay,
    bool LeaveRemoteUrlAsIs)
{
    public string GetUrl(PhysicalFile file) => Mode switch
    {
        ResourceSystemMode.Remote when LeaveRemoteUrlAsIs => GetRemoteUrl(file),
        ResourceSystemMode.Remote => GetRemoteUrl(file).MakeQueryUrl(("cd", ContentDir), ("rv", Version)),
        ResourceSystemMode.ContentDeliveryNetwork =>
            (BaseUrl + file.Url).MakeQueryUrl(("cd", ContentDir), ("rv", Version), ("p", file.Platform), ("l", file.Locale)),
        _ => throw new ArgumentOutOfRangeException(nameof(file), Mode, "Bundles have no address in this mode"),
    };

    private string GetRemoteUrl(PhysicalFile file) => $"{BaseUrl}{file.Platform}/{file.Url}.{file.Locale}";
}
