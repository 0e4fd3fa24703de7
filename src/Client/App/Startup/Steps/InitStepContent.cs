using System.Diagnostics.CodeAnalysis;
using System.IO.Compression;
using Core.Logging;
using Core.Utils;
using Screens.Resources;
using Screens.Storage;

namespace Client.App;

/// <summary>
/// A step that needs a file of the server's content. It takes the copy on this machine when the server still plays with that version, and
/// fetches the file otherwise, or when the copy can't be read.
/// </summary>
public abstract class InitStepContent(ILocalPlayerPrefs preferences, IDownloadManager downloadManager) : InitStepBase
{
    private ContentRuntimeConfig _config = null!;

    protected InitStepCheckLocalDirs.Result LocalDirs { get; private set; } = null!;

    /// <summary>Keeps the version of the copy.</summary>
    protected abstract string VersionKey { get; }

    /// <summary>Under the address of the content.</summary>
    protected abstract string Address { get; }

    /// <summary>Names the version in the address.</summary>
    protected abstract string VersionParameter { get; }

    /// <summary>Of each of two attempts, in seconds; none for as many and as long as usual.</summary>
    protected abstract int? Timeout { get; }

    protected abstract AppExceptionCode DownloadFailed { get; }

    protected abstract AppExceptionCode InitializationFailed { get; }

    protected abstract int GetVersion(ContentRuntimeConfig config);

    /// <summary>Takes the copy into use and gives the result of the step. Throws when the copy is no good.</summary>
    protected abstract object? Load(ContentRuntimeConfig config);

    /// <summary>Before another version is fetched. False when the step has failed on it.</summary>
    protected virtual bool PrepareDownload(ContentRuntimeConfig config) => true;

    /// <summary>Puts what was fetched in the place of the copy. False when the step has failed on it.</summary>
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
        // Another window may have put that of its own server in the place of the copy.
        preferences.Refresh(VersionKey);
        preferences.Refresh(InitStepSaveContentDir.ContentDirKey);
        var isCurrent = GetVersion(_config) == preferences.GetInt(VersionKey)
            && (_config.ResourceSystemMode != ResourceSystemMode.Remote
                || string.Equals(_config.ContentDir, preferences.GetString(InitStepSaveContentDir.ContentDirKey), StringComparison.OrdinalIgnoreCase));
        // A copy that is current but can't be read is only fetched again.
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

    /// <summary>Unpacks what was fetched beside other files of the folder, which must not be there already.</summary>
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
            // A full disk or an odd archive must not leave the player before the loading screen.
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
            // Whatever is wrong with the copy, the server has a good one.
            LogManager.GetLogger(GetType()).Warn($"{Address} of this machine is no good", exception);
            error = exception;
            return false;
        }
        error = null;
        preferences.SetInt(VersionKey, GetVersion(_config));
        Done(result);
        return true;
    }
}
