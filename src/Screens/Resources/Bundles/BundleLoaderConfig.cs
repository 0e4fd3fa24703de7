using Core.Utils;

namespace Screens.Resources;

public enum ResourceSystemMode
{
    None = 0,

    /// <summary>Bundles are in one folder for each platform.</summary>
    Remote = 1,

    /// <summary>All platforms have the same address; the query string names the platform.</summary>
    ContentDeliveryNetwork = 2,
}

/// <summary>Where and how bundles are downloaded.</summary>
/// <param name="Mode">How the URLs of bundles are built.</param>
/// <param name="BaseUrl">The address of all bundles, ending with "resources/".</param>
/// <param name="ContentDir">The content directory of the server; empty if it uses the common content.</param>
/// <param name="Version">The version of the resource catalogue.</param>
/// <param name="RetryCount">The number of retries after the first two attempts.</param>
/// <param name="IgnoreCache">Whether to download bundles even if they are cached.</param>
/// <param name="DownloadDelay">An artificial delay before each bundle, in seconds.</param>
/// <param name="LeaveRemoteUrlAsIs">Whether to omit the query string in <see cref="ResourceSystemMode.Remote"/> mode.</param>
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
