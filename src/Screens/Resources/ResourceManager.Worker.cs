/*
 * Runs the background side of the resource manager: a worker coroutine that, pass by pass, expires
 * unused bundles, advances dependencies, ends finished batches and starts queued tasks while
 * loader slots are free. A task goes through Enqueue to Start, which answers it from _bundlesCache
 * or attaches it to a loader; its Finish callback then receives the bundle, or null after a
 * failure. Bundles without references get an expiry time, after which the clean-up unloads them.
 * The queues, caches and batches are shared with the public methods, and CancelLoads empties the
 * pending work.
 */
using Core.Coroutines;
using Core.Logging;
using Engine.Assets;

namespace Screens.Resources;

/// <content>Loads bundles, a few at a time, and unloads unused ones.</content>
public sealed partial class ResourceManager
{
    private readonly List<IBundleDownloadPlugin> _downloadPlugins = [];
    private readonly List<IAssetUnpackPlugin> _unpackPlugins = [];
    private readonly Queue<BundleTask> _uncompressedBundlesToLoadQueue = [];
    private readonly Queue<BundleTask> _bundlesToLoadQueue = [];
    private readonly Queue<BundleDependencies> _dependenciesQueue = [];
    private readonly List<BundleLoader> _activeLoaders = [];
    /// <summary>
    /// The one entry whose levels are being loaded. The next is taken from the queue after this one
    /// has failed or its own bundle has been queued.
    /// </summary>
    private BundleDependencies? _currentDependencies;
    private double _cleanUpTimer;
    private double _lastCleanup;

    /// <summary>Starts or restarts the worker. Loads in progress continue.</summary>
    private void StartWorker()
    {
        _coroutineManager.KillCoroutines(_workerTag);
        _coroutineManager.RunCoroutine(Work(), _workerTag);
    }

    private IEnumerator<YieldData> Work()
    {
        while (true)
        {
            yield return default;
            CleanUp();
            _activeLoaders.RemoveAll(static loader => loader.IsDisposed);
            StepDependencies();
            FinishBatches();
            if (_config.LogQueueState)
            {
                _log.Trace(
                    $"Compressed Queue: {_bundlesToLoadQueue.Count} Uncompressed Queue: {_uncompressedBundlesToLoadQueue.Count} "
                    + $"Active Loaders: {_activeLoaders.Count} To Start: {_config.MaxParallelBundleTasks - _activeLoaders.Count}");
            }
            // Compressed bundles are taken only when no uncompressed one is waiting. A task that
            // is answered from the cache or joins a running loader takes no slot, so the loop goes
            // on to the next.
            while (_activeLoaders.Count < _config.MaxParallelBundleTasks
                && (_uncompressedBundlesToLoadQueue.TryDequeue(out var task) || _bundlesToLoadQueue.TryDequeue(out task)))
            {
                Start(task);
            }
        }
    }

    private void Enqueue(BundleTask task) => (task.File.IsUncompressed ? _uncompressedBundlesToLoadQueue : _bundlesToLoadQueue).Enqueue(task);

    private void Start(BundleTask task)
    {
        if (_bundlesCache.TryGetValue(task.File.FileId, out var cached))
        {
            _log.Trace($"Found in cache: {task.File.Url}");
            Finish(task, cached);
            return;
        }
        // Two tasks for one file share a loader, so the file is loaded once and both get its
        // progress and result.
        var loader = _activeLoaders.Find(loader => !loader.IsDisposed && loader.File.FileId == task.File.FileId);
        var isNew = loader is null;
        // The configuration is set here, because Initialize assigns it before it starts the
        // worker, and Reset restarts the worker only if it is there.
        loader ??= new BundleLoader(task.File, _bundleLoaderConfig!, _embeddedResources, _cache, _log);
        loader.ProgressChanged += task.Progress.SetProgress;
        loader.OnDone(bundle => Finish(task, bundle is null ? null : Keep(task.File, bundle)));
        if (!isNew)
            return;
        _activeLoaders.Add(loader);
        _coroutineManager.RunCoroutine(loader.LoadAsync(_downloadPlugins), _coroutineTag);
    }

    /// <summary>Finishes a task. Sets its progress to 1 first, which bundles that came with the game or are already loaded never report.</summary>
    private static void Finish(BundleTask task, PhysicalFileRef? bundle)
    {
        task.Progress.SetProgress(1f);
        task.Finish(bundle);
    }

    private PhysicalFileRef Keep(PhysicalFile file, AssetBundle bundle)
    {
        // With several tasks on one loader this runs once for each. Later calls must return the
        // first reference, as a second Add would throw and the dependencies would be held twice.
        if (_bundlesCache.TryGetValue(file.FileId, out var cached))
            return cached;
        var kept = new PhysicalFileRef(file, bundle);
        _bundlesCache.Add(file.FileId, kept);
        foreach (var needed in file.Dependencies)
        {
            if (_bundlesCache.TryGetValue(needed, out var dependency))
                dependency.Hold();
        }
        return kept;
    }

    /// <summary>Loads the dependencies of one bundle at a time, the deepest level first, and then the bundle itself.</summary>
    private void StepDependencies()
    {
        if (_currentDependencies is null && !_dependenciesQueue.TryDequeue(out _currentDependencies))
            return;
        var current = _currentDependencies;
        // A failed level is also awaited to its end, so that Loaded is complete when its bundles
        // are queued for unloading.
        if (current.Waiting > 0)
            return;
        if (current.IsFailed)
        {
            _currentDependencies = null;
            current.Loaded.ForEach(QueueForUnload);
            current.Task.Finish(null);
        }
        else if (current.Levels.IsEmpty())
        {
            // From here on IsWanted protects the dependencies through the queued task or its
            // loader, whose file lists them, until Keep holds them.
            _currentDependencies = null;
            Enqueue(current.Task);
        }
        else
        {
            current.BeginLevel().ForEach(Enqueue);
        }
    }

    private void FinishBatches()
    {
        // A callback may reset the manager, which clears the list.
        for (var i = _multiLoadNotifiers.Count - 1; i >= 0 && i < _multiLoadNotifiers.Count; i--)
        {
            var (batch, onFinish) = _multiLoadNotifiers[i];
            if (!batch.IsFinished)
                continue;
            // Removed before the callbacks, so that a reset inside them doesn't end this batch
            // again. onFinish comes first because it stops a disposed caller from marking the
            // batch as failed, and Unload must read LoadedResources before Dispose clears it.
            _multiLoadNotifiers.RemoveAt(i);
            onFinish();
            if (batch.IsFailed)
                Unload(batch.LoadedResources);
            batch.Dispose();
        }
    }

    private void Release(PhysicalFileRef bundle)
    {
        bundle.Release();
        QueueForUnload(bundle);
    }

    /// <summary>
    /// Starts the countdown of a bundle without references and leaves others alone. A bundle that
    /// already has an expiry time keeps it, so repeated calls don't prolong its life.
    /// </summary>
    private void QueueForUnload(PhysicalFileRef bundle)
    {
        if (bundle.RefsCount == 0)
            bundle.ExpiryTime ??= _cleanUpTimer + _config.UnusedBundleLifeTime;
    }

    /// <summary>
    /// With an UnusedBundleLifeTime of 30, a bundle that becomes unused at 100 expires at 130 and
    /// is unloaded in the first clean-up after 160, since the limit is the timer minus 30.
    /// ForceCleanup skips both the delay and the limit.
    /// </summary>
    private void CleanUp()
    {
        _cleanUpTimer += _coroutineManager.LastDeltaTime;
        if (!_config.ForceCleanup)
        {
            if (_cleanUpTimer - _lastCleanup <= _config.CleanUpDelay)
                return;
            _lastCleanup = _cleanUpTimer;
        }
        UnloadUnused(_config.ForceCleanup ? double.MaxValue : _cleanUpTimer - _config.UnusedBundleLifeTime);
    }

    /// <returns>Whether any bundle was unloaded.</returns>
    private bool UnloadUnused(double before)
    {
        List<PhysicalFileRef>? due = null;
        foreach (var bundle in _bundlesCache.Values)
        {
            // The comparison is false for null, so referenced bundles are skipped.
            if (!(bundle.ExpiryTime < before))
                continue;
            if (IsWanted(bundle))
                _log.Trace($"Skip unload due to loading progress: {bundle.File.Url}");
            else
                (due ??= []).Add(bundle);
        }
        if (due is null)
            return false;
        _log.Trace("Resource System Cleanup");
        due.ForEach(UnloadBundle);
        return true;
    }

    /// <summary>Whether a load in progress needs the bundle.</summary>
    private bool IsWanted(PhysicalFileRef bundle) =>
        bundle.Unpacking > 0
        || (_currentDependencies?.Loaded.Contains(bundle) ?? false)
        || _bundlesToLoadQueue.Any(task => task.File.FileId == bundle.File.FileId || task.File.Dependencies.Contains(bundle.File.FileId))
        || _activeLoaders.Exists(loader => loader.File.Dependencies.Contains(bundle.File.FileId));

    private void UnloadBundle(PhysicalFileRef bundle)
    {
        _log.Trace($"Unloading bundle: {bundle.File.Url}");
        _bundlesCache.Remove(bundle.File.FileId);
        // A referenced asset would hold the bundle, so these have no callers left. If they stayed,
        // Load would hand out assets of a disposed bundle.
        foreach (var (id, _) in _assetsCache.Where(pair => pair.Value.Bundle == bundle).ToArray())
            _assetsCache.Remove(id);
        bundle.Bundle.Dispose();
        foreach (var needed in bundle.File.Dependencies)
        {
            if (_bundlesCache.TryGetValue(needed, out var dependency))
                Release(dependency);
        }
    }

    /// <summary>Cancels all loads in progress. Preloads fail; the callbacks of single loads are not called.</summary>
    private void CancelLoads()
    {
        _coroutineManager.KillCoroutines(_workerTag);
        _coroutineManager.KillCoroutines(_coroutineTag);
        _activeLoaders.ForEach(static loader => loader.Dispose());
        _activeLoaders.Clear();
        _currentDependencies = null;
        _dependenciesQueue.Clear();
        _uncompressedBundlesToLoadQueue.Clear();
        _bundlesToLoadQueue.Clear();
        _loadingResources.Clear();
        // The batch is marked as failed before Dispose, which then calls Fail on the main
        // notifier. Its assets are given back while the list of them still exists.
        foreach (var (batch, onFinish) in _multiLoadNotifiers.ToArray())
        {
            onFinish();
            Unload(batch.LoadedResources);
            batch.OnTaskFailed();
            batch.Dispose();
        }
        _multiLoadNotifiers.Clear();
        _compositeDisposable.Clear();
        foreach (var bundle in _bundlesCache.Values)
        {
            // The killed LoadAsset coroutines no longer lower this count, and the bundle would
            // stay wanted for good.
            bundle.Unpacking = 0;
            QueueForUnload(bundle);
        }
    }

    /// <summary>A loaded bundle with its reference count.</summary>
    private sealed class PhysicalFileRef(PhysicalFile file, AssetBundle bundle)
    {
        public PhysicalFile File => file;

        public AssetBundle Bundle => bundle;

        /// <summary>
        /// One for each referenced asset, however many callers it has, and one for each dependent
        /// bundle that took hold of this one in Keep.
        /// </summary>
        public uint RefsCount { get; private set; }

        /// <summary>The number of assets that are being read from the bundle.</summary>
        public int Unpacking { get; set; }

        /// <summary>
        /// When the bundle has been unused for <see cref="ResourceSystemConfig.UnusedBundleLifeTime"/>, by the clean-up timer; null while it is
        /// referenced. It is unloaded after the same time again.
        /// </summary>
        public double? ExpiryTime { get; set; }

        public void Hold()
        {
            RefsCount++;
            ExpiryTime = null;
        }

        public void Release() => RefsCount--;
    }

    private sealed record BundleTask(PhysicalFile File, MergedProgress.Part Progress, Action<PhysicalFileRef?> Finish);

    /// <summary>A bundle that waits for its dependencies.</summary>
    private sealed class BundleDependencies
    {
        public BundleDependencies(BundleTask task, ResourceDependencyQueue<PhysicalFile> dependencies, MergedProgress progress)
        {
            Task = task;
            // Reverses the order: the deepest level comes first. All parts are added at the start, because later ones would set the progress back.
            foreach (var level in dependencies)
                Levels.AddLevel().AddRange(level.Select(file => new BundleTask(file, progress.AddPart(file.Size), Finish)));
        }

        public BundleTask Task { get; }

        public ResourceDependencyQueue<BundleTask> Levels { get; } = new();

        public List<PhysicalFileRef> Loaded { get; } = [];

        /// <summary>
        /// Set by BeginLevel and lowered by each finished task; the next level starts at 0. For a
        /// level of three bundles it goes 3, 2, 1, 0, whether they load or fail.
        /// </summary>
        public int Waiting { get; private set; }

        public bool IsFailed { get; private set; }

        public List<BundleTask> BeginLevel()
        {
            var level = Levels.Pop();
            Waiting = level.Count;
            return level;
        }

        private void Finish(PhysicalFileRef? bundle)
        {
            Waiting--;
            if (bundle is null)
                IsFailed = true;
            else
                Loaded.Add(bundle);
        }
    }
}
