/*
 * Loads groups of sound banks by resource id and counts the requests for each, so that a group
 * stays loaded until its last user gives it back. The first request starts an asset load; its
 * success passes the banks to the audio engine and starts a coroutine that waits for them. The
 * entry then moves from the loading to the loaded dictionary, and the waiting callers are
 * notified. Later requests join the running load or succeed at once. Reset drops only the running
 * loads, while Dispose also unloads the finished ones, whatever their count.
 */
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Sound;
using Microsoft.Extensions.Logging;
using Screens.Resources;
using Audio = Engine.Sound.SoundSystem;

namespace Core.Client.Vellum.SoundSystem;

/// <summary>Loads sound banks, and unloads them when nobody uses them any more.</summary>
public sealed class AURELSoundLoader : ISoundLoader, IService
{
    /// <summary>
    /// An id is in at most one of the two dictionaries: LoadSounds adds it here only if both lack
    /// it, and LoadBanksCoroutine removes it before adding it to the loaded ones.
    /// </summary>
    private readonly Dictionary<string, LoadingSoundResource> _loadingBanks = [];
    private readonly Dictionary<string, LoadedSoundResource> _loadedBanks = [];
    private readonly ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private readonly IResourceManager _resourceManager;
    private readonly ICoroutineManager _coroutineManager;
    private readonly ILogger _log;
    private readonly ulong _coroutineTag;

    public AURELSoundLoader(IResourceManager resourceManager, ICoroutineManager coroutineManager, ILogger log)
    {
        _resourceManager = resourceManager;
        _coroutineManager = coroutineManager;
        _log = log;
        _coroutineTag = coroutineManager.NewCoroutineTag();
    }

    /// <summary>
    /// Duplicate ids count as one request. The UnloadSounds overload for several ids drops them
    /// too, so passing the same list to both keeps the counts balanced.
    /// </summary>
    public void LoadSounds(IEnumerable<string> resourceIds, IResourceNotifier notifier) =>
        _coroutineManager.RunCoroutine(LoadSoundsCoroutine([.. resourceIds.Distinct()], notifier), _coroutineTag);

    public void LoadSounds(string resourceId, IResourceNotifier notifier)
    {
        if (_loadedBanks.TryGetValue(resourceId, out var loaded))
        {
            loaded.RefsCount++;
            notifier.EmptySuccess();
            return;
        }
        if (_loadingBanks.TryGetValue(resourceId, out var loading))
        {
            // Joining also revives a load whose count has dropped to 0, since the count is only
            // checked once the banks are done.
            loading.Notifier.Subscribe<object>(notifier);
            loading.RefsCount++;
            return;
        }
        loading = new LoadingSoundResource(_resourceManager.GetNotifier(_compositeDisposable));
        loading.Notifier.Subscribe<object>(notifier);
        // Must happen before LoadAsync: a callback that came before that call returned would not
        // pass IsAwaited and would be ignored.
        _loadingBanks.Add(resourceId, loading);
        _resourceManager.LoadAsync<TextGroupAsset>(resourceId, _resourceManager.GetNotifier(_compositeDisposable)
            .OnFail(() => Fail(resourceId, loading))
            .OnProgressChange(loading.Notifier.ProgressChanged)
            .OnSuccess<TextGroupAsset>(group => LoadBanks(resourceId, loading, group)));
    }

    public void UnloadSounds(IEnumerable<string> resourceIds)
    {
        foreach (var resourceId in resourceIds.Distinct())
            UnloadSounds(resourceId);
    }

    /// <summary>
    /// Gives back one request; an id in neither dictionary is ignored. The count of a running load
    /// is unsigned, so it is only lowered while above 0: otherwise it would wrap to a huge number
    /// and the load would seem wanted.
    /// </summary>
    public void UnloadSounds(string resourceId)
    {
        if (_loadedBanks.TryGetValue(resourceId, out var loaded))
        {
            if (--loaded.RefsCount == 0)
                Unload(resourceId, loaded);
        }
        else if (_loadingBanks.TryGetValue(resourceId, out var loading) && loading.RefsCount > 0)
        {
            // The load sees at its end that nobody waits for it any more.
            loading.RefsCount--;
        }
    }

    /// <summary>Drops the loads in progress, which would never complete. Later requests start them again.</summary>
    public void Reset()
    {
        _coroutineManager.KillCoroutines(_coroutineTag);
        foreach (var (resourceId, loading) in _loadingBanks.ToArray())
        {
            Forget(resourceId, loading);
            loading.Notifier.Dispose();
        }
        _compositeDisposable.Clear();
    }

    public void Dispose()
    {
        Reset();
        foreach (var (resourceId, loaded) in _loadedBanks.ToArray())
            Unload(resourceId, loaded);
    }

    private void LoadBanks(string resourceId, LoadingSoundResource loading, TextGroupAsset group)
    {
        // Reset may have dropped the load while the asset was being read. Its banks must not reach
        // the engine then, as no entry would be left to unload them.
        if (!IsAwaited(resourceId, loading))
            return;
        foreach (var bank in group.TextAssets)
        {
            if (bank is null)
                _log.Error($"Sound asset has invalid banks: {group.Name}");
            else
                loading.Banks.Add(Audio.LoadBank(bank.Name, bank.Bytes));
        }
        _coroutineManager.RunCoroutine(LoadBanksCoroutine(resourceId, loading), _coroutineTag);
    }

    private IEnumerator<YieldData> LoadBanksCoroutine(string resourceId, LoadingSoundResource loading)
    {
        do
            yield return default;
        while (loading.Banks.Exists(static bank => !bank.IsDone));

        // One failed bank fails the whole group, and Fail then unloads the others as well.
        if (loading.Banks.Exists(static bank => bank.Error is not null))
        {
            Fail(resourceId, loading);
        }
        else if (loading.RefsCount == 0)
        {
            Forget(resourceId, loading);
        }
        else
        {
            // The entry moves before the callers are notified, so that a callback which calls
            // UnloadSounds finds it among the loaded ones. The count goes with it: three requests
            // and one unload during the load give 2.
            _loadingBanks.Remove(resourceId);
            _loadedBanks.Add(resourceId, new LoadedSoundResource(loading.Banks) { RefsCount = loading.RefsCount });
            loading.Notifier.EmptySuccess();
        }
    }

    private IEnumerator<YieldData> LoadSoundsCoroutine(string[] resourceIds, IResourceNotifier notifier)
    {
        var common = _resourceManager.GetNotifier(_compositeDisposable);
        common.Subscribe<object>(notifier);
        var (loaded, hasFailed) = (0, false);
        foreach (var resourceId in resourceIds)
        {
            LoadSounds(resourceId, _resourceManager.GetNotifier(_compositeDisposable)
                .OnFail(() =>
                {
                    _log.Error($"Failed to load resource with id: {resourceId}");
                    hasFailed = true;
                })
                .OnProgressChange(progress => common.ProgressChanged(progress / resourceIds.Length))
                .OnSuccess(() => loaded++));
        }
        // Polls the two locals that the callbacks above change. The first failure ends the wait,
        // while the other loads go on. With no ids the loop is skipped and the result is a
        // success, as 0 >= 0.
        while (loaded < resourceIds.Length && !hasFailed)
            yield return default;
        if (loaded >= resourceIds.Length)
            common.EmptySuccess();
        else
            common.Fail();
    }

    /// <summary>
    /// Compares references, so a late callback of a dropped load is recognized even if the same id
    /// is being loaded again: the dictionary then holds a different object.
    /// </summary>
    private bool IsAwaited(string resourceId, LoadingSoundResource loading) => _loadingBanks.GetValueOrDefault(resourceId) == loading;

    /// <summary>Fails a load. It is removed first, so that callbacks can request the sounds again.</summary>
    private void Fail(string resourceId, LoadingSoundResource loading)
    {
        if (!IsAwaited(resourceId, loading))
            return;
        Forget(resourceId, loading);
        loading.Notifier.Fail();
    }

    private void Forget(string resourceId, LoadingSoundResource loading)
    {
        _loadingBanks.Remove(resourceId);
        _resourceManager.Unload(resourceId);
        foreach (var bank in loading.Banks)
            Audio.UnloadBank(bank.Name);
    }

    private void Unload(string resourceId, LoadedSoundResource loaded)
    {
        _resourceManager.Unload(resourceId);
        _loadedBanks.Remove(resourceId);
        foreach (var bank in loaded.Banks)
            Audio.UnloadBank(bank.Name);
    }

    private sealed class LoadingSoundResource(IResourceNotifier notifier)
    {
        /// <summary>Reports the progress and result to all callers.</summary>
        public IResourceNotifier Notifier => notifier;

        public List<SoundBank> Banks { get; } = [];

        public uint RefsCount { get; set; } = 1;
    }

    private sealed class LoadedSoundResource(IReadOnlyList<SoundBank> banks)
    {
        public IReadOnlyList<SoundBank> Banks => banks;

        public uint RefsCount { get; set; }
    }
}
