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
