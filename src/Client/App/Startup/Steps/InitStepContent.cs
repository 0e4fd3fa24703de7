using System.Diagnostics.CodeAnalysis;
using System.IO.Compression;
using Core.Logging;
using Core.Utils;
using Screens.Resources;
using Screens.Storage;

namespace Client.App;

/// <summary>
/// The base class of steps that need a file of the server's content. They use the local copy if the server still has the same version, and
/// download the file otherwise, or if the copy can't be read.
/// </summary>
public abstract class InitStepContent(ILocalPlayerPrefs preferences, IDownloadManager downloadManager) : InitStepBase
{
    private ContentRuntimeConfig _config = null!;

    protected InitStepCheckLocalDirs.Result LocalDirs { get; private set; } = null!;

    /// <summary>The preference that stores the version of the local copy.</summary>
    protected abstract string VersionKey { get; }

    /// <summary>The path below the base URL of the content.</summary>
    protected abstract string Address { get; }

    /// <summary>The URL parameter for the version.</summary>
    protected abstract string VersionParameter { get; }

    /// <summary>The timeout of each of two attempts, in seconds, or null for the default number and duration.</summary>
    protected abstract int? Timeout { get; }

    protected abstract AppExceptionCode DownloadFailed { get; }

    protected abstract AppExceptionCode InitializationFailed { get; }

    protected abstract int GetVersion(ContentRuntimeConfig config);

    /// <summary>Loads the local copy and returns the result of the step. Throws if the copy is invalid.</summary>
    protected abstract object? Load(ContentRuntimeConfig config);

    /// <summary>Called before a different version is downloaded. Returns false if the step has failed.</summary>
    protected virtual bool PrepareDownload(ContentRuntimeConfig config) => true;

    /// <summary>Replaces the local copy with the downloaded data. Returns false if the step has failed.</summary>
    protected abstract bool Store(byte[] data);

    protected override bool Prerequisites()
    {
        if (!ProvideStepResult<InitStepCreateContentRuntimeConfig, ContentRuntimeConfig>(out var config)
            || !ProvideStepResult<InitStepCheckLocalDirs, InitStepCheckLocalDirs.Result>(out var localDirs))
        {
            return false;
        }
        (_config, LocalDirs) = (config, localDirs);
        return true;
    }

    protected override void OnStart()
    {
        // Another instance of the game may have replaced the copy with the content of its own server.
        preferences.Refresh(VersionKey);
        preferences.Refresh(InitStepSaveContentDir.ContentDirKey);
        var isCurrent = GetVersion(_config) == preferences.GetInt(VersionKey)
            && (_config.ResourceSystemMode != ResourceSystemMode.Remote
                || string.Equals(_config.ContentDir, preferences.GetString(InitStepSaveContentDir.ContentDirKey), StringComparison.OrdinalIgnoreCase));
        // A copy of the right version that can't be read is just downloaded again, without preparations.
        if (isCurrent ? TryLoad(out _) : !PrepareDownload(_config))
            return;
        var notifier = downloadManager.GetNotifier(CompositeDisposable)
            .OnFail(() => Fail(DownloadFailed))
            .OnSuccess<byte[]>(data =>
            {
                if (TryStore(data) && !TryLoad(out var error))
                    Fail(InitializationFailed, error);
            });
        var address = _config.ContentBaseUrl + Address;
        (string?, object?)[] parameters = [("cd", _config.ContentDir), (VersionParameter, GetVersion(_config))];
        if (Timeout is { } timeout)
            downloadManager.DownloadFile(address, notifier, 2, timeout, parameters);
        else
            downloadManager.DownloadFile(address, notifier, parameters);
    }

    /// <summary>Extracts an archive into a folder. Files that exist there already are an error.</summary>
    protected bool Unzip(byte[] data, string folder, AppExceptionCode failure)
    {
        try
        {
            using var archive = new ZipArchive(new MemoryStream(data, writable: false));
            archive.ExtractToDirectoryWithoutUpdateLastWriteDate(folder);
            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Fail(failure, exception);
            return false;
        }
    }

    private bool TryStore(byte[] data)
    {
        try
        {
            return Store(data);
        }
        catch (Exception exception)
        {
            // A full disk or a damaged archive must not leave the player at the loading screen.
            Fail(InitializationFailed, exception);
            return false;
        }
    }

    private bool TryLoad([NotNullWhen(false)] out Exception? error)
    {
        object? result;
        try
        {
            result = Load(_config);
        }
        catch (Exception exception)
        {
            // The caller downloads the file again or reports the error.
            LogManager.GetLogger(GetType()).Warn($"{Address}: the local copy can't be used", exception);
            error = exception;
            return false;
        }
        error = null;
        preferences.SetInt(VersionKey, GetVersion(_config));
        Done(result);
        return true;
    }
}
