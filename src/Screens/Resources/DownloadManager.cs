using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Core.Utils;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Downloads files as raw bytes.</summary>
public interface IDownloadManager : IDisposable
{
    /// <param name="notifier">Receives the bytes. Disposing it cancels the download.</param>
    /// <param name="retryCount">The maximum number of attempts.</param>
    /// <param name="timeout">The timeout of each attempt, in seconds.</param>
    /// <param name="parameters">The parameters of the query string.</param>
    void DownloadFile(string url, IBinaryNotifier notifier, int retryCount, int timeout, params (string? Name, object? Value)[]? parameters);

    /// <inheritdoc cref="DownloadFile(string, IBinaryNotifier, int, int, ValueTuple{string?, object?}[])"/>
    void DownloadFile(string url, IBinaryNotifier notifier, params (string? Name, object? Value)[]? parameters);

    /// <summary>Returns a notifier that is disposed together with the given object.</summary>
    IBinaryNotifier GetNotifier(ICompositeDisposable compositeDisposable);
}

/// <inheritdoc cref="IDownloadManager"/>
public sealed class DownloadManager(
    DownloadManagerConfig config, IBinaryNotifierFactory notifierFactory, ICoroutineManager coroutineManager, ILogger log) : IDownloadManager
{
    private readonly BinaryNotifierPool _notifiersPool = new(notifierFactory);

    public IBinaryNotifier GetNotifier(ICompositeDisposable compositeDisposable) => _notifiersPool.GetNotifier(compositeDisposable);

    public void DownloadFile(string url, IBinaryNotifier notifier, params (string? Name, object? Value)[]? parameters) =>
        DownloadFile(url, notifier, config.RetryCount, config.DefaultTimeout, parameters);

    public void DownloadFile(
        string url, IBinaryNotifier notifier, int retryCount, int timeout, params (string? Name, object? Value)[]? parameters)
    {
        log.Trace($"Download file from: {url}");
        var address = config.IgnoreParameters ? url : url.MakeQueryUrl(parameters);
        coroutineManager.RunCoroutine(Download(address, notifier, Math.Max(1, retryCount), TimeSpan.FromSeconds(timeout)));
    }

    public void Dispose()
    {
    }

    private IEnumerator<YieldData> Download(string address, IBinaryNotifier notifier, int tries, TimeSpan timeout)
    {
        // Tracked here instead of by IsDisposed: notifiers are pooled, so this one may already serve another caller later.
        var isGivenUp = notifier.IsDisposed;
        notifier.OnDisposed(_ => isGivenUp = true);
        for (; tries > 0 && !isGivenUp; tries--)
        {
            using var request = DataRequest.Get(address, timeout: timeout);
            while (!request.IsDone)
            {
                notifier.ProgressChanged(request.Progress);
                yield return default;
                if (isGivenUp)
                    yield break;
            }
            if (request.Error is null)
            {
                notifier.Success(request.Data);
                yield break;
            }
            log.Error($"Network error while downloading from: {address}\nerror:{request.Error}");
        }
        if (!isGivenUp)
            notifier.Fail();
    }
}
