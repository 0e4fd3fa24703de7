using Client.Features;
using Client.Profile;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Enums;
using Microsoft.Extensions.Logging;

namespace Client.Widgets.Scoring;

/// <summary>Remembers the player's gains until a screen shows them flying to their counters.</summary>
public interface IScoringManager : IProfileFeature
{
    IScoringConfig Config { get; }

    bool IsInitialized { get; }

    void Initialize();

    /// <param name="context">The current screen.</param>
    /// <param name="onDone">Called when all sequences have ended, or at once if there are none. Not called if they are stopped.</param>
    /// <param name="final">Whether the gains are forgotten afterwards.</param>
    /// <returns>Whether there is anything to show.</returns>
    bool Play(ScoringContext context, Action? onDone, bool final);

    void StopAll();

    /// <summary>Whether a screen will show such a gain, so that its counter has to wait.</summary>
    bool HasSequence(ResourceType resource, UserProfileChangeType changeType);
}

public sealed class ScoringManager(
    IUserProfileController profile, ICoroutineManager coroutineManager, ScoringConfig config, IRxFacade rx,
    Lazy<IVisualUserProfile> visualProfile, ILogger log) : IScoringManager
{
    private static readonly UserProfileChangeType[] ChangeTypes = Enum.GetValues<UserProfileChangeType>();
    private static readonly ScoringContext[] AllScoringContexts = Enum.GetValues<ScoringContext>();

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly Dictionary<(UserProfileChangeType, ResourceType), int> _resourcesChanges = [];
    private readonly Dictionary<ScoringSequenceId, ScoringSequenceBaseConfig> _sequences = config.GetSequences();
    private readonly Dictionary<ScoringContext, ResourceType[]> _contextResourcesMap = config.GetContextResourcesMap();
    private readonly List<ScoringSequenceBase> _currentSequences = new(5);
    private ICompositeDisposable? _compositeDisposable;

    public IScoringConfig Config => config;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        _compositeDisposable = rx.CreateCompositeDisposable();
        profile.ResourceChange.Subscribe(change => _resourcesChanges[(change.ChangeType, change.ResourceType)] = change.NewValue - change.OldValue)
            .AddTo(_compositeDisposable);
    }

    void IProfileFeature.Initialize(IUserProfileController userProfile) => Initialize();

    public bool Play(ScoringContext context, Action? onDone, bool final)
    {
        if (_contextResourcesMap.TryGetValue(context, out var resources))
        {
            StopAll();
            foreach (var changeType in ChangeTypes)
            {
                foreach (var resource in resources)
                    Prepare(new ScoringSequenceId(context, resource, changeType), final);
            }
            if (_currentSequences.Count > 0)
            {
                coroutineManager.RunCoroutine(PlayCurrent(onDone), _coroutineTag);
                return true;
            }
        }
        InvokeSafely(onDone);
        return false;
    }

    public void StopAll()
    {
        foreach (var sequence in _currentSequences)
            sequence.Dispose();
        _currentSequences.Clear();
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    public bool HasSequence(ResourceType resource, UserProfileChangeType changeType) =>
        Array.Exists(AllScoringContexts, context => _sequences.ContainsKey(new ScoringSequenceId(context, resource, changeType)));

    public void Dispose()
    {
        IsInitialized = false;
        StopAll();
        _compositeDisposable?.Dispose();
        // The next player must not see these gains.
        _resourcesChanges.Clear();
    }

    private void Prepare(ScoringSequenceId id, bool final)
    {
        var key = (id.ChangeType, id.Resource);
        var amount = config.DebugResources ? config.DebugResourcesAmount : _resourcesChanges.GetValueOrDefault(key);
        if (amount == 0 || final)
            _resourcesChanges.Remove(key);
        if (amount == 0 || !_sequences.TryGetValue(id, out var settings))
            return;
        try
        {
            var sequence = settings.CreateSequence(amount);
            if (sequence.Verify())
                _currentSequences.Add(sequence);
            else
                sequence.Dispose();
        }
        catch (Exception error)
        {
            // An error in a sequence must not keep the player from using the screen.
            log.Error($"{id} can't be played", error);
            // The counter has been waiting for this sequence.
            visualProfile.Value.UpdateResourceNow(id.Resource);
        }
    }

    private IEnumerator<YieldData> PlayCurrent(Action? onDone)
    {
        foreach (var sequence in _currentSequences.ToArray())
            yield return YieldData.Join(sequence.Play());
        InvokeSafely(onDone);
        StopAll();
    }

    private void InvokeSafely(Action? onDone)
    {
        try
        {
            onDone?.Invoke();
        }
        catch (Exception error)
        {
            // An error in the callback must not keep the sequences from being disposed.
            log.Error("The callback after the gains has failed", error);
        }
    }
}
