/*
 * Turns requests for figures into built ones, sharing one pack of data among requests with the
 * same key. Create builds at once from _packCache, joins a running pack, or queues a task that the
 * Work coroutine starts; CompletePack then caches the pack and builds a figure for each waiting
 * notifier. _ownersCount decides how long a pack lives: requests raise it, Release lowers it, and
 * at zero the pack is dropped and Free unloads what was loaded for it. Locked ids stay loaded
 * until UnlockResources removes their last lock. Reset cancels the work and forgets owners and
 * packs, but not locks.
 */
using System.Diagnostics.CodeAnalysis;
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Resources;

namespace Screens.Skeletons;

/// <summary>Creates figures, and caches the data that equal ones share while any of them is in use.</summary>
/// <example><code>
/// manager.Create(descriptor, manager.GetNotifier(CompositeDisposable)
///     .OnSuccess((ISkeltaSkeletonBuilderResult result) => _figure = result)
///     .OnFail(() => Log.Error("Unable to create skelta")));
///
/// manager.Release(_figure.Descriptor);      // later
/// _figure.Dispose();
/// </code></example>
public interface ISkeltaSkeletonManager : IService
{
    /// <summary>Creates a figure and passes an <see cref="ISkeltaSkeletonBuilderResult"/> to the notifier, at once if its data is cached.</summary>
    void Create<T>(T descriptor, ISkeltaNotifier notifier)
        where T : ISkeltaSkeletonDescriptor;

    /// <summary>Releases a figure. Must be called once for each one that was requested.</summary>
    void Release(ISkeltaSkeletonDescriptor descriptor);

    /// <summary>Prevents this manager from unloading some loaded assets.</summary>
    void LockResources(IEnumerable<string> resourceIds);

    void UnlockResources(IEnumerable<string> resourceIds);

    /// <summary>Creates a figure at once; throws if its asset isn't loaded.</summary>
    bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result);

    /// <summary>Returns a notifier that is disposed together with the given object.</summary>
    ISkeltaNotifier GetNotifier(ICompositeDisposable compositeDisposable);
}

/// <inheritdoc cref="ISkeltaSkeletonManager"/>
public sealed class SkeltaSkeletonManager : ISkeltaSkeletonManager
{
    /// <summary>
    /// Further tasks wait in _tasksQueue until a running one completes or fails.
    /// </summary>
    private const int MaxParallelTasks = 3;
    private const int InitialCapacity = 100;

    /// <summary>
    /// Locks per resource id. An id leaves with its last lock, so being a key here means being
    /// locked.
    /// </summary>
    private readonly Dictionary<string, uint> _resourcesLockers = [];
    /// <summary>
    /// Open requests per descriptor key. A count of 0 may stay behind and means the same as a
    /// missing key.
    /// </summary>
    private readonly Dictionary<string, uint> _ownersCount = new(InitialCapacity);
    /// <summary>
    /// Tasks that haven't started. Several may have the same key; StartTask merges them.
    /// </summary>
    private readonly Queue<SkeltaPackTask> _tasksQueue = new(InitialCapacity);
    /// <summary>
    /// Started packs by key, so no key is packed twice at the same time.
    /// </summary>
    private readonly Dictionary<string, SkeltaPackTask> _currentTasks = [];
    private readonly Dictionary<string, ISkeltaSkeletonPackResult> _packCache = new(InitialCapacity);

    // Assets that this manager has loaded for a key and has to unload with it. All others belong to whoever has loaded them.
    private readonly Dictionary<string, List<string>> _heldResources = [];
    /// <summary>
    /// One entry per unload still owed: an id freed twice while locked is listed twice and later
    /// unloaded twice.
    /// </summary>
    private readonly List<string> _lockedOnRelease = [];
    private readonly ICoroutineManager _coroutineManager;
    /// <summary>
    /// The notifiers given to the packer are bound to this, so Reset can cancel them without
    /// touching those of callers.
    /// </summary>
    private readonly ICompositeDisposable _compositeDisposable;
    private readonly ILogger _log;
    private readonly ISkeltaSkeletonPacker _skeletonPacker;
    private readonly ISkeltaSkeletonBuilder _skeletonBuilder;
    private readonly SkeltaNotifierPool _notifierPool;
    private readonly IResourceManager _resourceManager;
    private readonly ulong _coroutineTag;
    private bool _isCoroutineStarted;

    public SkeltaSkeletonManager(
        ICoroutineManager coroutineManager,
        IResourceManager resourceManager,
        ISkeltaSkeletonPacker skeletonPacker,
        ISkeltaSkeletonBuilder skeletonBuilder,
        ISkeltaNotifierFactory notifierFactory,
        IRxFacade rxFacade,
        ILogger log)
    {
        _coroutineManager = coroutineManager;
        _resourceManager = resourceManager;
        _skeletonPacker = skeletonPacker;
        _skeletonBuilder = skeletonBuilder;
        _log = log;
        _compositeDisposable = rxFacade.CreateCompositeDisposable();
        _notifierPool = new SkeltaNotifierPool(notifierFactory);
        _coroutineTag = coroutineManager.NewCoroutineTag();
    }

    public void Create<T>(T descriptor, ISkeltaNotifier notifier)
        where T : ISkeltaSkeletonDescriptor
    {
        var key = descriptor.Key;
        // Counted first, because StartTask and CompletePack discard work for a key without owners.
        AddOwner(key);
        if (_packCache.TryGetValue(key, out var pack))
        {
            Build(descriptor, pack, notifier);
            return;
        }
        // Finds only started tasks. If an equal one is still queued, another is queued behind it
        // and joined in StartTask.
        if (_currentTasks.TryGetValue(key, out var running))
        {
            running.AddNotifier(notifier);
            return;
        }
        var task = new SkeltaPackTask(descriptor);
        task.AddNotifier(notifier);
        _tasksQueue.Enqueue(task);
        // A running Work loop picks up the new task by itself.
        if (_isCoroutineStarted)
            return;
        _isCoroutineStarted = true;
        _coroutineManager.RunCoroutine(Work(), _coroutineTag);
    }

    public bool TryCreateNow(ISkeltaSkeletonDescriptor descriptor, [NotNullWhen(true)] out ISkeltaSkeletonBuilderResult? result)
    {
        result = null;
        // The request counts even if packing or building fails below, so it needs its Release in
        // that case too.
        AddOwner(descriptor.Key);
        if (!_packCache.TryGetValue(descriptor.Key, out var pack))
        {
            if (!_skeletonPacker.TryPack(descriptor, out pack))
                return false;
            // Nothing is added to _heldResources, since someone else loaded the asset; releasing
            // the last owner then drops the pack without unloading.
            _packCache.Add(descriptor.Key, pack!);
        }
        return _skeletonBuilder.TryBuild(descriptor, pack!, out result);
    }

    public void Release(ISkeltaSkeletonDescriptor descriptor)
    {
        var key = descriptor.Key;
        // Ignores surplus calls. The count is unsigned, so lowering 0 would wrap around to
        // 4294967295.
        if (!_ownersCount.TryGetValue(key, out var count) || count == 0)
            return;
        // With two owners, the first call leaves 1 and keeps the pack; the second leaves 0 and
        // frees it.
        _ownersCount[key] = count - 1;
        // If the figure is still being packed, CompletePack sees that it has no owner any more.
        if (count > 1 || _currentTasks.ContainsKey(key))
            return;
        _packCache.Remove(key);
        Free(key);
    }

    public void LockResources(IEnumerable<string> resourceIds)
    {
        foreach (var id in resourceIds)
        {
            // Only the first lock requires a cached asset; an unknown id leaves count at 0 and is
            // stored with 1. An id that fails the test ends the call, and the ids before it stay
            // locked.
            if (!_resourcesLockers.TryGetValue(id, out var count) && !_resourceManager.IsCached(id))
            {
                _log.Error($"Unable to lock skelta resource: \"{id}\" because it's not cached!");
                return;
            }
            _resourcesLockers[id] = count + 1;
        }
    }

    public void UnlockResources(IEnumerable<string> resourceIds)
    {
        foreach (var id in resourceIds)
        {
            // Ids without a lock are skipped.
            if (!_resourcesLockers.TryGetValue(id, out var count))
                continue;
            if (count > 1)
            {
                _resourcesLockers[id] = count - 1;
                continue;
            }
            _resourcesLockers.Remove(id);
            // Unloads what was released while it was locked.
            while (_lockedOnRelease.Remove(id))
                _resourceManager.Unload(id);
        }
    }

    public ISkeltaNotifier GetNotifier(ICompositeDisposable compositeDisposable)
    {
        var notifier = _notifierPool.GetNotifier(compositeDisposable);
        _log.Trace($"Notifier is created: {notifier.Id}");
        return notifier;
    }

    public void Reset()
    {
        _coroutineManager.KillCoroutines(_coroutineTag);
        // The killed coroutine never reaches the line that clears this flag. If it stayed set,
        // Create would queue tasks that nothing starts.
        _isCoroutineStarted = false;
        _compositeDisposable.Clear();
        // Cancelled packs never complete, and must not block later requests.
        _tasksQueue.Clear();
        _currentTasks.Clear();
        _ownersCount.Clear();
        _packCache.Clear();
        // Loops over a copy, because Free removes the keys. Locked ids are only noted in
        // _lockedOnRelease, as locks outlast a reset.
        foreach (var key in _heldResources.Keys.ToArray())
            Free(key);
    }

    public void Dispose() => Reset();

    private void AddOwner(string key) => _ownersCount[key] = _ownersCount.GetValueOrDefault(key) + 1;

    private bool IsOwned(string key) => _ownersCount.GetValueOrDefault(key) > 0;

    private void Free(string key)
    {
        // Nothing is held for packs made by TryCreateNow or for keys already freed.
        if (!_heldResources.Remove(key, out var held))
            return;
        foreach (var id in held)
        {
            if (_resourcesLockers.ContainsKey(id))
                _lockedOnRelease.Add(id);
            else
                _resourceManager.Unload(id);
        }
    }

    /// <summary>Starts at most one pack per frame, because many at once would stall the game.</summary>
    private IEnumerator<YieldData> Work()
    {
        // Goes on while packs are running, even with an empty queue, so tasks added meanwhile need
        // no new coroutine.
        while (_tasksQueue.Count > 0 || _currentTasks.Count > 0)
        {
            if (_tasksQueue.Count > 0 && _currentTasks.Count < MaxParallelTasks)
                StartTask(_tasksQueue.Dequeue());
            yield return 0f;
        }
        // There is no yield between the last check and this line, so a later Create reliably
        // starts a new loop.
        _isCoroutineStarted = false;
    }

    private void StartTask(SkeltaPackTask task)
    {
        // All requests were released while the task was queued, so it is dropped without calling
        // its notifiers.
        if (!IsOwned(task.Key))
            return;
        // Two quick requests for one key queue two tasks. The second hands its notifiers to the
        // first here, or is built from the cache below if the first has finished.
        if (_currentTasks.TryGetValue(task.Key, out var running))
        {
            running.AddNotifiers(task);
            return;
        }
        if (_packCache.TryGetValue(task.Key, out var pack))
        {
            BuildAll(task, pack);
            return;
        }
        // Registered before the call, because the packer can report a failure at once and FailPack
        // looks the task up here.
        _currentTasks.Add(task.Key, task);
        try
        {
            _skeletonPacker.PackAsync(
                task.Descriptor,
                _notifierPool.GetNotifier(_compositeDisposable)
                    .OnSuccess((ISkeltaSkeletonPackResult result) => CompletePack(task.Key, result))
                    .OnFail(() => FailPack(task.Key)));
        }
        catch (Exception error)
        {
            // The asset may be of another type. An exception in Work would prevent all further figures.
            _log.Error($"Unable to pack skelta: {task.Descriptor.ResourceId}", error);
            FailPack(task.Key);
        }
    }

    private void CompletePack(string key, ISkeltaSkeletonPackResult pack)
    {
        // Recorded before the checks below, so that Free can unload the assets if nobody owns the
        // key. An existing list is extended, which keeps one entry per load.
        if (!_heldResources.TryGetValue(key, out var held))
            _heldResources.Add(key, held = []);
        held.AddRange(pack.Resources);
        if (!_currentTasks.Remove(key, out var task))
        {
            _log.Error($"Unable to complete pack task. It wasn't found. Key\r\n:{key}");
            return;
        }
        if (!IsOwned(key))
        {
            Free(key);
            return;
        }
        // TryCreateNow may have cached a pack for this key in the meantime. That one then stays,
        // while the waiting notifiers are served from the new one.
        _packCache.TryAdd(key, pack);
        BuildAll(task, pack);
    }

    private void FailPack(string key)
    {
        // Makes a second report harmless, such as an exception after the packer has already failed
        // the notifier.
        if (!_currentTasks.Remove(key, out var task))
            return;
        // Copied, because a notifier that is disposed in its callback removes itself from the
        // list.
        foreach (var notifier in task.Notifiers.ToArray())
            notifier.Fail();
    }

    /// <summary>
    /// Gives each notifier a figure of its own. All are built from the descriptor of the task that
    /// ran, which has the same key as those of the requests that joined it.
    /// </summary>
    private void BuildAll(SkeltaPackTask task, ISkeltaSkeletonPackResult pack)
    {
        foreach (var notifier in task.Notifiers.ToArray())
        {
            // An earlier callback may have disposed it.
            if (!notifier.IsDisposed)
                Build(task.Descriptor, pack, notifier);
        }
    }

    /// <summary>
    /// A failed build is reported, but the pack stays cached and the request stays counted until
    /// Release.
    /// </summary>
    private void Build(ISkeltaSkeletonDescriptor descriptor, ISkeltaSkeletonPackResult pack, ISkeltaNotifier notifier)
    {
        if (_skeletonBuilder.TryBuild(descriptor, pack, out var result))
            notifier.Success(result);
        else
            notifier.Fail();
    }

    /// <summary>A pack in progress, with the notifiers that wait for it.</summary>
    private sealed class SkeltaPackTask(ISkeltaSkeletonDescriptor descriptor)
    {
        private readonly List<ISkeltaNotifier> _notifiers = [];

        public ISkeltaSkeletonDescriptor Descriptor { get; } = descriptor;

        public string Key { get; } = descriptor.Key;

        public IReadOnlyList<ISkeltaNotifier> Notifiers => _notifiers;

        public void AddNotifier(ISkeltaNotifier notifier)
        {
            // Disposed notifiers aren't kept, and the others leave the list on disposal, so a
            // closed view isn't called when the pack completes.
            if (notifier.IsDisposed)
                return;
            _notifiers.Add(notifier);
            notifier.OnDisposed(disposed => _notifiers.Remove(disposed));
        }

        /// <summary>
        /// Uses AddNotifier so that a later disposal removes the notifier from this list too, not
        /// just from the one it came from.
        /// </summary>
        public void AddNotifiers(SkeltaPackTask other)
        {
            foreach (var notifier in other._notifiers)
                AddNotifier(notifier);
        }
    }
}
