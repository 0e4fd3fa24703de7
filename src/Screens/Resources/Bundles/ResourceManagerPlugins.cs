/*
 * Defines the observers of bundle downloads and asset unpacking, and the helper that calls them.
 * BundleLoader reports through Notify, and ResourcesAnalyzer implements both interfaces to measure
 * times.
 */
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

public enum ResourceManagerPluginType
{
    None = 0,
    BundleDownload = 1,
    AssetUnpack = 2,
}

/// <summary>Observes how assets are loaded.</summary>
public interface IResourceManagerPlugin
{
    ResourceManagerPluginType Type { get; }
}

public interface IBundleDownloadPlugin : IResourceManagerPlugin
{
    void OnDownloadStart(long bundleId);

    /// <summary>
    /// Comes once after all attempts, not after each one, and is left out if the loader is disposed
    /// during a request.
    /// </summary>
    void OnDownloadCompleted(long bundleId, bool isSuccess);
}

public interface IAssetUnpackPlugin : IResourceManagerPlugin
{
    void OnUnpackStart(string resourceId);

    void OnUnpackCompleted(string resourceId, bool isSuccess);
}

internal static class PluginExtensions
{
    /// <summary>Calls all plugins. Their exceptions are only logged, since an observer must not stop a load.</summary>
    public static void Notify<TPlugin>(this IReadOnlyList<TPlugin> plugins, Action<TPlugin> notify, ILogger log)
    {
        foreach (var plugin in plugins)
        {
            // The try block is inside the loop, so the plugins after a failed one are still
            // called.
            try
            {
                notify(plugin);
            }
            catch (Exception error)
            {
                log.Error("A plugin of the resource system has failed", error);
            }
        }
    }
}
