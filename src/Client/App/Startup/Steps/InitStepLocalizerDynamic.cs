/*
 * Loads the translated texts that the server supplies, from the local copy or a downloaded
 * archive. InitStepContent drives the process and calls Store and Load; this class supplies the
 * keys, error codes and file handling.
 */
using Client.Platform;
using Screens.Resources;
using Screens.Storage;

namespace Client.App;

[InitStepOrder(1, typeof(InitStepCheckLocalDirs), typeof(InitStepCreateContentRuntimeConfig), typeof(InitStepLocalizerStatic), typeof(InitStepResourceSystem))]
public sealed class InitStepLocalizerDynamic(ILocalPlayerPrefs preferences, IDownloadManager downloadManager, ILocaleTables tables, IJsonFacade json)
    : InitStepContent(preferences, downloadManager)
{
    protected override string VersionKey => "LocaleVersion";

    protected override string Address => "locale/data.zip";

    protected override string VersionParameter => "lv";

    /// <summary>
    /// Null selects the download manager's default attempts and duration.
    /// </summary>
    protected override int? Timeout => null;

    protected override AppExceptionCode DownloadFailed => AppExceptionCode.Locale_DownloadDynamicFailed;

    protected override AppExceptionCode InitializationFailed => AppExceptionCode.Locale_LoadDynamicFailed;

    protected override int GetVersion(ContentRuntimeConfig config) => config.LocaleVersion;

    protected override object? Load(ContentRuntimeConfig config)
    {
        tables.LoadDynamicLocale(json.DeserializeObjectFromFile<Dictionary<string, Dictionary<string, string>>>(LocalDirs.LocaleLocalFilePath));
        // No step result is needed, since the texts are now in the tables.
        return null;
    }

    /// <summary>
    /// The old file must go first, because extraction fails on a file that exists. If deletion
    /// fails, the archive isn't extracted and false stops the base class from loading.
    /// </summary>
    protected override bool Store(byte[] data) =>
        DeleteFiles(LocalDirs.LocaleLocalFilePath) && Unzip(data, LocalDirs.LocaleLocalDir, AppExceptionCode.Locale_UnzipDynamicFailed);
}
