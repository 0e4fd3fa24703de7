using Core.Logging;
using Engine.Assets;
using Engine.Storage;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>An asynchronous request for a bundle.</summary>
public interface IAssetBundleRequest : IDisposable
{
    bool IsDone { get; }

    bool HasError { get; }

    /// <summary>Whether a retry may succeed.</summary>
    bool IsRetryAvailable { get; }

    /// <summary>From 0 to 1.</summary>
    float Progress { get; }

    AssetBundle? GetResult();

    /// <summary>Cancels the request, and disposes its bundle if it has one.</summary>
    void Abort();
}

/// <summary>The base of requests that run on pool threads.</summary>
public abstract class AssetBundleRequest : IAssetBundleRequest
{
    private Task<AssetBundle?>? _work;

    public bool IsDone => _work is { IsCompleted: true };

    public bool HasError => IsDone && GetResult() is null;

    public abstract bool IsRetryAvailable { get; }

    public virtual float Progress => IsDone ? 1f : 0f;

    protected abstract ILogger Log { get; }

    public AssetBundle? GetResult() => _work is { IsCompletedSuccessfully: true } ? _work.Result : null;

    public virtual void Abort() =>
        _work?.ContinueWith(static work => work.Result?.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <param name="work">Loads the bundle. Exceptions are logged and count as a missing bundle.</param>
    /// <param name="name">The name for the log.</param>
    protected void Start(Func<Task<AssetBundle?>> work, string name) => _work = Task.Run(async () =>
    {
        try
        {
            return await work();
        }
        catch (Exception error)
        {
            Log.Error($"Unable to read bundle: {name}", error);
            return null;
        }
    });
}

/// <summary>Loads a bundle from the cache, or downloads it.</summary>
public sealed class VellumWebRequestAdapter : AssetBundleRequest
{
    // A connection that has died silently would block one of the few parallel loads forever.
    private static readonly TimeSpan StallTimeout = TimeSpan.FromSeconds(30);

    private readonly BundleCache _cache;
    private readonly PhysicalFile _file;
    private readonly string _address;
    private readonly bool _ignoreCache;
    private volatile DataRequest? _download;
    private volatile bool _isAborted;

    public VellumWebRequestAdapter(string address, PhysicalFile file, BundleCache cache, bool ignoreCache, ILogger log)
    {
        _address = address;
        _file = file;
        _cache = cache;
        _ignoreCache = ignoreCache;
        Log = log;
        Start(GetAsync, address);
    }

    public override bool IsRetryAvailable => _download?.Status is null or System.Net.HttpStatusCode.OK;

    public override float Progress => _download?.Progress ?? base.Progress;

    protected override ILogger Log { get; }

    public override void Abort()
    {
        _isAborted = true;
        _download?.Dispose();
        base.Abort();
    }

    private async Task<AssetBundle?> GetAsync()
    {
        if (!_ignoreCache && _cache.Find(_file) is { } kept)
            return kept;
        if (_isAborted)
            return null;
        var download = _download = DataRequest.Get(_address, stallTimeout: StallTimeout);
        await download.Ended;
        if (download.Error is not null)
        {
            Log.Warn($"Unable to download bundle: {_address}. {download.Error}");
            return null;
        }
        // If the server sent something else, it must be neither opened nor cached.
        if (BundleCache.IsIntact(download.Data, _file))
            return _cache.Keep(_file, download.Data);
        Log.Error($"Bundle doesn't have the expected content: {_address}");
        return null;
    }
}
