using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Core.Utils;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Downloads files as they are.</summary>
public interface IDownloadManager : IDisposable
{
    /// <param name="url">A web address.</param>
    /// <param name="notifier">Success brings the bytes. Disposing it ends the download.</param>
    /// <param name="retryCount">How often it is tried at most.</param>
    /// <param name="timeout">For each try, in seconds.</param>
    /// <param name="parameters">For the query.</param>
    void DownloadFile(string url, IBinaryNotifier notifier, int retryCount, int timeout, params (string? Name, object? Value)[]? parameters);

    /// <inheritdoc cref="DownloadFile(string, IBinaryNotifier, int, int, ValueTuple{string?, object?}[])"/>
    void DownloadFile(string url, IBinaryNotifier notifier, params (string? Name, object? Value)[]? parameters);

    /// <summary>One that ends with its caller.</summary>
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
        // Asked again later, it might be somebody else's by then.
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
