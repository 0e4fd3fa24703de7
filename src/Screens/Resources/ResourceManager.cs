/*
 * Hands out assets by resource id, from memory or by loading their bundle first. LoadAsync and
 * PreloadAsync resolve the id and meet in Load, which answers from _assetsCache, joins a request
 * in _loadingResources or creates one. LoadBundle then queues the bundle and its dependencies for
 * the worker, LoadAsset reads the asset, and Finish reports to the callers. A successful load adds
 * a reference, which is given back with Unload. Queued bundles wait until Initialize has started
 * the worker. Public methods and coroutines share plain collections without locks, so they must
 * not run at the same time.
 */
using System.Diagnostics.CodeAnalysis;
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Assets;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <inheritdoc cref="IResourceManager"/>
/// <remarks>
/// Assets are referenced by their callers, bundles by their referenced assets and by the loaded bundles that depend on them. Unreferenced
/// bundles stay loaded for a while, in case they are needed again.
/// </remarks>
public sealed partial class ResourceManager : IResourceManager
{
    // The share of the asset in the progress of a load; the rest is its bundle.
    private const float AssetWeight = 0.4f;

    private readonly ILogger _log;
    private readonly ResourceSystemConfig _config;
    private readonly ICoroutineManager _coroutineManager;
    private readonly IEmbeddedResources _embeddedResources;
    private readonly ICompositeDisposable _compositeDisposable;
    private readonly ResourceNotifierPool _notifiersPool;
    private readonly BundleCache _cache;
    /// <summary>
    /// Loads and the worker have separate tags, so StartWorker can replace the worker without
    /// killing loads.
    /// </summary>
    private readonly ulong _coroutineTag;
    private readonly ulong _workerTag;
    /// <summary>
    /// Keeps an asset after the last caller has given it back, with a RefsCount of 0, until its
    /// bundle is unloaded.
    /// </summary>
    private readonly Dictionary<string, LogicFileRef> _assetsCache;
    private readonly Dictionary<long, PhysicalFileRef> _bundlesCache;
    /// <summary>
    /// One request for each asset that is being loaded, by resource id; later callers join it
    /// instead of loading the asset again.
    /// </summary>
    private readonly Dictionary<string, ResourceRequest> _loadingResources = [];
    private readonly List<(MultiLoadNotifier Batch, Action OnFinish)> _multiLoadNotifiers = [];
    private BundleLoaderConfig? _bundleLoaderConfig;

    public ResourceManager(
        ResourceSystemConfig config,
        ICoroutineManager coroutineManager,
        IResourceResolver resolver,
        IEmbeddedResources embeddedResources,
        IResourceNotifierFactory notifierFactory,
        IRxFacade rxFacade,
        BundleCache cache,
        ILogger log)
    {
        _config = config;
        _coroutineManager = coroutineManager;
        Resolver = resolver;
        _embeddedResources = embeddedResources;
        _cache = cache;
        _log = log;
        _compositeDisposable = rxFacade.CreateCompositeDisposable();
        _notifiersPool = new ResourceNotifierPool(notifierFactory);
        _coroutineTag = coroutineManager.NewCoroutineTag();
        _workerTag = coroutineManager.NewCoroutineTag();
        _assetsCache = new(config.AssetsInitCacheSize);
        _bundlesCache = new(config.BundlesInitCacheSize);
    }

    public IResourceResolver Resolver { get; }

    /// <summary>Sets the catalogue and starts loading. Later calls replace the catalogue.</summary>
    /// <param name="mode">How the URLs of bundles are built.</param>
    /// <param name="baseUrl">The address of all content, ending with a slash.</param>
    /// <param name="contentDir">The content directory of the server; empty if it uses the common content.</param>
    /// <param name="resourcesVersion">The version of the catalogue.</param>
    /// <param name="physicalFiles">All bundles.</param>
    /// <param name="logicalFiles">All assets.</param>
    public void Initialize(
        ResourceSystemMode mode,
        string baseUrl,
        string contentDir,
        int resourcesVersion,
        IEnumerable<PhysicalFile> physicalFiles,
        IEnumerable<LogicalFile> logicalFiles)
    {
        Resolver.DataFacade.Initialize(physicalFiles, logicalFiles);
        // Set before StartWorker, because the worker passes it to each loader it creates. Loaders
        // that are already running were given the earlier one.
        _bundleLoaderConfig = new BundleLoaderConfig(
            mode,
            $"{baseUrl}resources/",
            contentDir,
            $"{resourcesVersion}",
            _config.RetryCount,
            _config.IgnoreCache,
            _config.FakeDownloadDelay,
            _config.LeaveRemoteUrlAsIs);
        StartWorker();
        _log.Trace("Resource System is initialized.");
    }

    /// <summary>Adds an observer of downloads or unpacking.</summary>
    public void RegisterPlugin(IResourceManagerPlugin plugin)
    {
        if (plugin is IBundleDownloadPlugin download && !_downloadPlugins.Contains(download))
            _downloadPlugins.Add(download);
        if (plugin is IAssetUnpackPlugin unpack && !_unpackPlugins.Contains(unpack))
            _unpackPlugins.Add(unpack);
    }

    public IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable)
    {
        var notifier = _notifiersPool.GetNotifier(compositeDisposable);
        _log.Trace($"Resource Notifier is created: {notifier.Id}");
        return notifier;
    }

    public bool IsCached(string resourceId) => _assetsCache.ContainsKey(resourceId);

    public bool IsCached(IEnumerable<string> resources) => resources.All(_assetsCache.ContainsKey);

    public bool IsBundleLoaded(long fileId) => _bundlesCache.ContainsKey(fileId);

    public void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
        where T : class
    {
        // A caller that is already disposed would never unload the asset.
        if (notifier.IsDisposed)
            return;
        if (TryResolve(resourceId, out var resource))
            Load<T>(resource, notifier);
        else
            notifier.Fail();
    }

    /// <summary>
    /// Loads a set of assets as one batch that succeeds or fails as a whole. Duplicate ids count
    /// once, an empty set succeeds at once, and null throws. Otherwise the result comes from
    /// FinishBatches in a pass of the worker, even if the assets are cached.
    /// </summary>
    public void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier)
    {
        ArgumentNullException.ThrowIfNull(resourceIds);
        if (notifier.IsDisposed)
            return;
        string[] ids = [.. resourceIds.Distinct()];
        if (ids.Length == 0)
        {
            notifier.EmptySuccess();
            return;
        }
        var resources = new List<Resource>(ids.Length);
        // The ids are resolved before the first load starts, so an unknown one fails the call with
        // nothing to unload.
        foreach (var id in ids)
        {
            if (!TryResolve(id, out var resource))
            {
                notifier.Fail();
                return;
            }
            resources.Add(resource);
        }

        var root = _notifiersPool.GetNotifier(_compositeDisposable);
        var progress = new MergedProgress(root.ProgressChanged);
        // The parts are added before any load starts, as a later one would lower the progress
        // already reported.
        var loads = resources.ConvertAll(resource =>
        {
            var fileProgress = progress.AddPart(resource.PhysicalFile.Size);
            var load = _notifiersPool.GetNotifier(_compositeDisposable)
                .OnProgressChange(fileProgress.SetProgress)
                .OnFail(() => _log.Error($"Unable to download resource: {resource.LogicalFile.ResourceId}"));
            return (resource, load);
        });
        root.Subscribe<object>(notifier);
        // The batch attaches its callbacks before the loads start, because Load reports a cached
        // asset immediately and the batch would miss that success otherwise.
        var batch = new MultiLoadNotifier(root, loads, _log);
        var isFinished = false;
        // FinishBatches and CancelLoads call this action before they dispose the batch, so a
        // caller that is disposed after that leaves the batch alone.
        _multiLoadNotifiers.Add((batch, () => isFinished = true));
        // If the caller is disposed early, the batch fails, so that what it has loaded is unloaded again.
        notifier.OnDisposed(_ =>
        {
            if (!isFinished)
                batch.OnTaskFailed();
        });
        foreach (var (resource, load) in loads)
            Load<object>(resource, load);
    }

    /// <summary>
    /// Gives back one reference for each distinct id, matching PreloadAsync, which takes one for an
    /// id however often it is listed.
    /// </summary>
    public void Unload(IEnumerable<string> resourcesId)
    {
        foreach (var id in resourcesId.Distinct().ToArray())
            Unload(id);
    }

    public void Unload(string resourceId)
    {
        // Unknown ids and assets without references are ignored, which also keeps the unsigned
        // count from wrapping below 0.
        if (!_assetsCache.TryGetValue(resourceId, out var asset) || asset.RefsCount == 0)
            return;
        asset.RefsCount--;
        if (asset.RefsCount == 0)
            Release(asset.Bundle);
    }

    /// <summary>
    /// Unloads bundles that have an expiry time, however recent, except those that a load in
    /// progress needs. The loop ends because each round that returns true has removed at least one
    /// bundle.
    /// </summary>
    public void UnloadUnused()
    {
        // Repeated, because unloading a bundle releases its dependencies.
        while (UnloadUnused(double.MaxValue))
        {
        }
    }

    /// <summary>
    /// Returns a cached asset without adding a reference, so the caller can rely on it only while
    /// it holds one from a load. Throws if the asset isn't cached or has another type.
    /// </summary>
    public T PickFromCache<T>(string resourceId)
        where T : class
    {
        if (!_assetsCache.TryGetValue(resourceId, out var cached))
            throw new InvalidOperationException($"Resource with id \"{resourceId}\" was not cached!");
        return cached.Asset as T
            ?? throw new InvalidOperationException(
                $"Resource with id \"{resourceId}\" was requested as \"{typeof(T).TypeName()}\" but actual is \"{cached.Asset.GetTypeName()}\"!");
    }

    /// <summary>
    /// Cancels loads but keeps the cached assets and bundles. Before Initialize and after Dispose
    /// there is no configuration, and the worker stays stopped.
    /// </summary>
    public void Reset()
    {
        CancelLoads();
        if (_bundleLoaderConfig is not null)
            StartWorker();
    }

    public void Dispose()
    {
        _log.Trace("Resource System disposing...");
        // Comes first, while the caches are still filled, because ending the batches gives back
        // the assets they have loaded.
        CancelLoads();
        _bundleLoaderConfig = null;
        _assetsCache.Clear();
        foreach (var bundle in _bundlesCache.Values)
            bundle.Bundle.Dispose();
        _bundlesCache.Clear();
        _notifiersPool.Reset();
        _log.Trace("Resource System is disposed");
    }

    private bool TryResolve(string resourceId, [NotNullWhen(true)] out Resource? resource)
    {
        if (Resolver.TryResolveResource(resourceId, out resource))
            return true;
        _log.Error($"Unable to resolve resource. Id: {resourceId}");
        return false;
    }

    private void Load<T>(Resource resource, IResourceNotifier notifier)
        where T : class
    {
        var id = resource.LogicalFile.ResourceId;
        if (_assetsCache.TryGetValue(id, out var cached))
        {
            // A cached asset of another type throws here, while a mismatch found after loading
            // fails the notifier in ResourceRequest.Refuse.
            if (cached.Asset is not T asset)
                throw new InvalidOperationException($"FATAL! Type mismatch for resource id: {id}");
            // Referenced before the callback runs, so that an Unload inside it finds the reference
            // to give back.
            Hold(cached, 1);
            _log.Trace($"New asset ref is added |||| ResourceId: \"{id}\", Ref Count: {cached.RefsCount}");
            notifier.Success(asset);
            return;
        }
        if (!_loadingResources.TryGetValue(id, out var request))
        {
            request = new ResourceRequest(resource, _notifiersPool.GetNotifier(_compositeDisposable));
            _loadingResources.Add(id, request);
            // Joined before LoadBundle, which can end the request at once if the dependencies
            // can't be resolved; the caller would miss that result.
            request.Join<T>(notifier);
            _log.Trace($"Resource: {id} Notifier: {request.RootNotifier.Id}");
            LoadBundle(request);
            return;
        }
        _log.Trace($"Notifier [{notifier.Id}] for resource: \"{id}\" was connected to base notifier [{request.RootNotifier.Id}]");
        request.Join<T>(notifier);
    }

    private void LoadBundle(ResourceRequest request)
    {
        var (file, id) = (request.Resource.PhysicalFile, request.Resource.LogicalFile.ResourceId);
        if (_bundlesCache.TryGetValue(file.FileId, out var cached))
        {
            _log.Trace($"Get file with id \"{file.FileId}\" from cache. ResourceId requested: {id}");
            _coroutineManager.RunCoroutine(LoadAsset(request, cached), _coroutineTag);
            return;
        }
        // False means that the dependencies can't be resolved. True with null means that the
        // bundle has none and can be queued directly.
        if (!Resolver.TryResolveDependencies(file, out var dependencies))
        {
            _log.Error($"Unable to resolve dependencies for resource: {id}!");
            Finish(request, null);
            return;
        }
        if (file.IsUncompressed && dependencies is not null)
        {
            var needed = dependencies.SelectMany(static level => level).Select(static needed => needed.FileId);
            _log.Error($"Uncompressed bundle [{file.FileId}] cannot have dependencies:\n{string.Join("\n-", needed)}");
            Finish(request, null);
            return;
        }

        _log.Trace($"Creating AssetFromBundle task for resource id: \"{id}\"");
        var progress = new MergedProgress(request.RootNotifier.ProgressChanged);
        // For a file of size 100 the bundle counts 60 and the asset 40. With a dependency of size
        // 50 the total is 150: progress is 0.33 after the dependency, 0.73 after the bundle and 1
        // after the asset.
        var bundlePart = progress.AddPart(file.Size * (1f - AssetWeight));
        request.AssetPart = progress.AddPart(file.Size * AssetWeight);
        var task = new BundleTask(file, bundlePart, bundle =>
        {
            if (bundle is not null)
            {
                _coroutineManager.RunCoroutine(LoadAsset(request, bundle), _coroutineTag);
                return;
            }
            _log.Error($"Unable to download resource: {id}");
            Finish(request, null);
        });
        if (dependencies is null)
            Enqueue(task);
        else
            _dependenciesQueue.Enqueue(new BundleDependencies(task, dependencies, progress));
    }

    private IEnumerator<YieldData> LoadAsset(ResourceRequest request, PhysicalFileRef bundle)
    {
        var (id, name) = (request.Resource.LogicalFile.ResourceId, request.Resource.LogicalFile.AssetName);
        _log.Trace($"Start loading asset. ResourceId: {id}");
        // Makes IsWanted keep the bundle while the asset is read, because this asset doesn't hold
        // it yet.
        bundle.Unpacking++;
        _unpackPlugins.Notify(plugin => plugin.OnUnpackStart(id), _log);
        // The asset is read on a thread pool thread. The coroutine polls for the end, so the
        // caches and counts are changed here and not on that thread.
        var work = Task.Run(() => bundle.Bundle.Load(name));
        while (!work.IsCompleted)
            yield return default;
        bundle.Unpacking--;
        var asset = GetAsset(work, id);
        _unpackPlugins.Notify(plugin => plugin.OnUnpackCompleted(id, asset is not null), _log);
        if (asset is not null)
        {
            // The order matters: refused notifiers that are disposed leave _waiting before
            // Requests is read, and the asset is cached and referenced before Finish runs the
            // callbacks. If one of three callers has left, the count starts at 2.
            if (request.Refuse(asset) is > 0 and var count)
                _log.Error($"{id} is {asset.GetTypeName()}, but {count} callers expect another type");
            _log.Trace($"Add asset ResourceId: {id} Asset Name: {name}");
            var cached = new LogicFileRef(asset, bundle);
            _assetsCache.Add(id, cached);
            Hold(cached, request.Requests);
        }
        else
        {
            _log.Error($"Unable to load asset: {id}");
        }
        // The bundle is unused if the asset can't be read, or if nobody waits for it any more.
        QueueForUnload(bundle);
        // Null if the bundle was already loaded when the request was made.
        request.AssetPart?.SetProgress(1f);
        Finish(request, asset);
    }

    private object? GetAsset(Task<object> work, string id)
    {
        try
        {
            // The task has completed, so this doesn't block. It throws the exception of the read
            // itself, not an AggregateException.
            var asset = work.GetAwaiter().GetResult();
            return asset is ITemplateAsset template ? template.Template : asset;
        }
        catch (Exception error)
        {
            _log.Error($"{id} can't be read", error);
            return null;
        }
    }

    /// <summary>Ends a request. It is removed before the callbacks run, so that they can request the asset again.</summary>
    private void Finish(ResourceRequest request, object? asset)
    {
        _log.Trace($"Remove base notifier: {request.RootNotifier.Id}");
        _loadingResources.Remove(request.Resource.LogicalFile.ResourceId);
        if (asset is not null)
            request.RootNotifier.Success(asset);
        else
            request.RootNotifier.Fail();
    }

    private static void Hold(LogicFileRef asset, uint count)
    {
        // The asset holds its bundle once, however many callers it has. Two callers give a
        // RefsCount of 2 and one Hold; after two calls of Unload the bundle is released. A count
        // of 0 changes nothing.
        if (asset.RefsCount == 0 && count > 0)
            asset.Bundle.Hold();
        asset.RefsCount += count;
    }

    private sealed class LogicFileRef(object asset, PhysicalFileRef bundle)
    {
        public object Asset => asset;

        public PhysicalFileRef Bundle => bundle;

        public uint RefsCount { get; set; }
    }

    /// <summary>A load in progress, with the notifiers that wait for it.</summary>
    private sealed class ResourceRequest(Resource resource, IResourceNotifier rootNotifier)
    {
        private readonly List<(IResourceNotifier Notifier, Predicate<object> IsExpected)> _waiting = [];

        public Resource Resource => resource;

        public IResourceNotifier RootNotifier => rootNotifier;

        public uint Requests => (uint)_waiting.Count;

        public MergedProgress.Part? AssetPart { get; set; }

        public void Join<T>(IResourceNotifier notifier)
            where T : class
        {
            rootNotifier.Subscribe<T>(notifier);
            // The type is remembered as a test, because the request itself has none and callers
            // may ask for different ones.
            _waiting.Add((notifier, static asset => asset is T));
            // Callers that are disposed before the end don't count as references.
            notifier.OnDisposed(left => _waiting.RemoveAll(one => one.Notifier == left));
        }

        /// <summary>Fails the notifiers that expect another type of asset. They would wait forever otherwise.</summary>
        /// <returns>The number of these notifiers.</returns>
        public int Refuse(object asset)
        {
            // FindAll returns a new list, so a failing notifier can be removed from _waiting
            // during the loop.
            var others = _waiting.FindAll(one => !one.IsExpected(asset));
            others.ForEach(static one => one.Notifier.Fail());
            return others.Count;
        }
    }
}
