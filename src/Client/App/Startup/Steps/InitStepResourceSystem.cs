/*
 * Keeps the resource catalogue up to date and initializes the resource manager with it. OnStart
 * may clear the bundle cache, then leaves the version check, download and loading to
 * InitStepContent. That class calls PrepareDownload only for a different version or content
 * folder, then Store and Load. The catalogue consists of two JSON files, one for physical and one
 * for logical files.
 */
using System.Text.Json;
using Screens.Resources;
using Screens.Storage;

namespace Client.App;

/// <summary>Loads the catalogue of all resources.</summary>
[InitStepOrder(1, typeof(InitStepCheckLocalDirs), typeof(InitStepCreateContentRuntimeConfig))]
public sealed class InitStepResourceSystem(
    ILocalPlayerPrefs preferences, IDownloadManager downloadManager, ResourceManager resourceManager, ResourceSystemConfig settings, BundleCache bundles)
    : InitStepContent(preferences, downloadManager)
{
    protected override string VersionKey => "ResourcesVersion";

    protected override string Address => "resources/data.zip";

    protected override string VersionParameter => "rv";

    protected override int? Timeout => 10;

    protected override AppExceptionCode DownloadFailed => AppExceptionCode.Resources_DatabaseDownloadFailed;

    protected override AppExceptionCode InitializationFailed => AppExceptionCode.Resources_InitializationFailed;

    protected override void OnStart()
    {
        // If clearing fails, TryClearCache has already failed the step, so the base class must not
        // start.
        if (!settings.ClearCacheOnStart || TryClearCache())
            base.OnStart();
    }

    protected override bool PrepareDownload(ContentRuntimeConfig config)
    {
        // Another server's content folder may contain different bundles with the same names.
        if (config.ResourceSystemMode == ResourceSystemMode.Remote)
            return TryClearCache();
        // Without a content folder of its own, the server's bundles needn't all be dropped, so
        // only unused ones are.
        bundles.ForgetUnused();
        return true;
    }

    protected override int GetVersion(ContentRuntimeConfig config) => config.ResourceVersion;

    /// <summary>
    /// Both files are read before Initialize is called, so a missing or damaged one throws without
    /// touching the manager.
    /// </summary>
    protected override object? Load(ContentRuntimeConfig config)
    {
        resourceManager.Initialize(
            config.ResourceSystemMode,
            config.ContentBaseUrl,
            config.ContentDir,
            config.ResourceVersion,
            Read<PhysicalFile>(LocalDirs.ResourcesPhysicalFilesLocalPath),
            Read<LogicalFile>(LocalDirs.ResourcesLogicalFilesLocalPath));
        return null;
    }

    /// <summary>
    /// All three files are deleted first because the archive may contain each of them, and
    /// extraction fails on existing files. The &amp;&amp; chain stops at the first failure, which
    /// has then already been reported.
    /// </summary>
    protected override bool Store(byte[] data) =>
        DeleteFiles(LocalDirs.ResourcesLogicalFilesLocalPath, LocalDirs.ResourcesPhysicalFilesLocalPath, LocalDirs.ResourcesVersionPath)
        && Unzip(data, LocalDirs.ResourcesLocalDir, AppExceptionCode.Resources_UnzipLocalDataFailed);

    /// <summary>
    /// Returns false only after failing the step, so callers just return.
    /// </summary>
    private bool TryClearCache()
    {
        try
        {
            bundles.Clear();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Fail(AppExceptionCode.Resources_ClearCacheFailed, exception);
            return false;
        }
    }

    private static T[] Read<T>(string path)
    {
        using var stream = File.OpenRead(path);
        // The Web options match property names without regard to case and expect camel case.
        return JsonSerializer.Deserialize<T[]>(stream, JsonSerializerOptions.Web)!;
    }
}
