using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

public enum ResourceManagerPluginType
{
    None = 0,
    BundleDownload = 1,
    AssetUnpack = 2,
}

/// <summary>Watches how assets are loaded.</summary>
public interface IResourceManagerPlugin
{
    ResourceManagerPluginType Type { get; }
}

public interface IBundleDownloadPlugin : IResourceManagerPlugin
{
    void OnDownloadStart(long bundleId);

    void OnDownloadCompleted(long bundleId, bool isSuccess);
}

public interface IAssetUnpackPlugin : IResourceManagerPlugin
{
    void OnUnpackStart(string resourceId);

    void OnUnpackCompleted(string resourceId, bool isSuccess);
}

internal static class PluginExtensions
{
    /// <summary>Who only watches stops no load.</summary>
    public static void Tell<TPlugin>(this IReadOnlyList<TPlugin> plugins, Action<TPlugin> tell, ILogger log)
    {
        foreach (var plugin in plugins)
        {
            try
            {
                tell(plugin);
            }
            catch (Exception error)
            {
                log.Error("A plugin of the resource system has failed", error);
            }
        }
    }
}
