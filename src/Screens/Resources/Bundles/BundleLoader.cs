/*
 * Runs one bundle load as a coroutine: it waits for the optional delay, tries requests one after
 * another, and then informs the plugins and the callbacks. At most one request exists at a time,
 * and the loader owns it until it has finished or Dispose aborts it. Callbacks have to be added
 * before the load ends, as they are called just once.
 */
using Core.Coroutines;
using Core.Logging;
using Engine.Assets;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Loads a bundle, with retries. Unless it is disposed, it completes with a bundle or with null.</summary>
internal sealed class BundleLoader(
    PhysicalFile file, BundleLoaderConfig config, IEmbeddedResources embeddedResources, BundleCache cache, ILogger log) : IDisposable
{
    private readonly List<Action<AssetBundle?>> _onDone = [];
    private IAssetBundleRequest? _request;

    public PhysicalFile File => file;

    public bool IsDisposed { get; private set; }

    public event Action<float>? ProgressChanged;

    /// <summary>Adds a callback for the bundle, or for null if it can't be loaded.</summary>
    public void OnDone(Action<AssetBundle?> action) => _onDone.Add(action);

    public IEnumerator<YieldData> LoadAsync(IReadOnlyList<IBundleDownloadPlugin> plugins)
    {
        if (config.DownloadDelay > 0f)
            yield return config.DownloadDelay;
        plugins.Notify(plugin => plugin.OnDownloadStart(file.FileId), log);

        AssetBundle? bundle = null;
        var isRetryAvailable = true;
        // With a RetryCount of 1, the counter runs from 1 to 3, so there are up to three attempts.
        // A request that rules out a retry ends the loop earlier.
        for (var counter = 1; bundle is null && isRetryAvailable && counter <= config.RetryCount + 2; counter++)
        {
            // Only the first attempt uses the bundles that came with the game.
            _request = TryCreateRequest(allowEmbeddedResources: counter == 1);
            if (_request is null)
                break;
            while (!_request.IsDone)
            {
                ProgressChanged?.Invoke(_request.Progress);
                yield return default;
                // Has to come before the loop condition is read again, because Dispose has set the
                // request to null. Plugins get no completion in this case.
                if (IsDisposed)
                    yield break;
            }
            bundle = _request.GetResult();
            isRetryAvailable = _request.IsRetryAvailable;
            _request.Dispose();
            _request = null;
        }

        plugins.Notify(plugin => plugin.OnDownloadCompleted(file.FileId, bundle is not null), log);
        IsDisposed = true;
        foreach (var action in _onDone)
            action(bundle);
    }

    /// <summary>Cancels the load without calling the callbacks.</summary>
    public void Dispose()
    {
        IsDisposed = true;
        _request?.Abort();
        _request?.Dispose();
        _request = null;
    }

    private IAssetBundleRequest? TryCreateRequest(bool allowEmbeddedResources)
    {
        try
        {
            // Without a matching embedded bundle, the first attempt already uses the cache or the
            // network.
            return (allowEmbeddedResources ? embeddedResources.CreateBundleRequest(file) : null)
                ?? new VellumWebRequestAdapter(config.GetUrl(file), file, cache, config.IgnoreCache, log);
        }
        catch (Exception error)
        {
            log.Error($"Unable to request bundle: {file.Url}", error);
            return null;
        }
    }
}
