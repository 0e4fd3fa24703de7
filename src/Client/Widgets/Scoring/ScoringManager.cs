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

/// <summary>Remembers what the player has gained, until a screen shows it flying to where it belongs.</summary>
public interface IScoringManager : IProfileFeature
{
    IScoringConfig Config { get; }

    bool IsInitialized { get; }

    void Initialize();

    /// <param name="context">The screen that is seen.</param>
    /// <param name="onDone">Called when everything has landed, at once when there is nothing, and never when it is stopped.</param>
    /// <param name="final">The gains are forgotten afterwards.</param>
    /// <returns>Whether anything flies.</returns>
    bool Play(ScoringContext context, Action? onDone, bool final);

    void StopAll();

    /// <summary>Whether some screen will show such a gain, so that counters wait for it.</summary>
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
        Tell(onDone);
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
        // The next player has gained nothing yet.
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
            // What can't be shown keeps nobody from his screen.
            log.Error($"{id} can't be played", error);
            // Its counter has waited for it.
            visualProfile.Value.UpdateResourceNow(id.Resource);
        }
    }

    private IEnumerator<YieldData> PlayCurrent(Action? onDone)
    {
        foreach (var sequence in _currentSequences.ToArray())
            yield return YieldData.Join(sequence.Play());
        Tell(onDone);
        StopAll();
    }

    private void Tell(Action? onDone)
    {
        try
        {
            onDone?.Invoke();
        }
        catch (Exception error)
        {
            // Those who wait can't stop what is shown.
            log.Error("What follows the gains has failed", error);
        }
    }
}
