/*
 * Keeps a second copy of the player's resource amounts, the one shown on screen, which may lag
 * behind the profile while a gain is on its way. Initialize copies the profile's amounts and
 * subscribes to its changes. A change without a scoring sequence is shown at once; one with a
 * sequence waits until UpdateResource counts to it or UpdateResourceNow jumps to it. These paths
 * end in Show, which stores the value and then notifies the streams.
 */
using Client.Features;
using Client.Profile;
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Game.Client.Vellum.GameViewEvents.Scoring;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Profile;
using Screens.Events;

namespace Client.Widgets.Scoring;

/// <param name="ResourceType">The resource.</param>
/// <param name="NewValue">The displayed value.</param>
public readonly record struct ResourceChangeDataVisual(ResourceType ResourceType, int NewValue);

/// <summary>
/// The resources as they are displayed: gains are only added when they have reached their counter. Counters that are the target of such a
/// sequence show these values; what the player can pay with is in the profile.
/// </summary>
public interface IVisualUserProfile : IProfileFeature
{
    bool IsInitialized { get; }

    IReadOnlyDictionary<ResourceType, int> Resources { get; }

    IObservable<ResourceChangeDataVisual> ResourceChange { get; }

    void Initialize();

    /// <summary>Sends the displayed value now and after each change.</summary>
    IObservable<int> GetResourceValueStream(ResourceType resourceType);

    /// <summary>Counts from the displayed value to the actual one.</summary>
    void UpdateResource(ResourceType resource, float delayBeforeUpdate, float updateTime);

    /// <summary>Shows the actual value at once, and stops all counting.</summary>
    void UpdateResourceNow(ResourceType resource);
}

public sealed class VisualUserProfile(
    IUserProfileController profile, ICoroutineManager coroutineManager, IScoringManager scoringManager, IRxFacade rx) : IVisualUserProfile
{
    /// <summary>
    /// Shared by the counts of all resources, so killing this tag stops every one of them.
    /// </summary>
    private readonly ulong _updateResourcesCoroutineTag = coroutineManager.NewCoroutineTag();
    private Dictionary<ResourceType, int> _resources = [];
    private ISubject<ResourceChangeDataVisual> _resourceChangeSubject = rx.CreateSubject<ResourceChangeDataVisual>();
    private ICompositeDisposable? _compositeDisposable;

    public bool IsInitialized { get; private set; }

    public IReadOnlyDictionary<ResourceType, int> Resources => _resources;

    public IObservable<ResourceChangeDataVisual> ResourceChange => _resourceChangeSubject;

    public void Initialize()
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        _compositeDisposable = rx.CreateCompositeDisposable();
        // After a Dispose the previous subject is no longer usable, so each start needs a new one.
        // Streams taken earlier stay tied to the old subject, so take them after Initialize.
        _resourceChangeSubject = rx.CreateSubject<ResourceChangeDataVisual>();
        _compositeDisposable.Add(_resourceChangeSubject);
        _resources = profile.Resources.ToDictionary();
        profile.ResourceChange.Subscribe(HandleChange).AddTo(_compositeDisposable);
    }

    void IProfileFeature.Initialize(IUserProfileController userProfile) => Initialize();

    /// <summary>
    /// The first value is read when this method is called, not when someone subscribes. A resource
    /// without an entry starts at 0.
    /// </summary>
    public IObservable<int> GetResourceValueStream(ResourceType resourceType) => _resourceChangeSubject
        .Where(change => change.ResourceType == resourceType)
        .Select(static change => change.NewValue)
        .StartWith(_resources.GetValueOrDefault(resourceType));

    public void UpdateResource(ResourceType resource, float delayBeforeUpdate, float updateTime)
    {
        // Start and target are both fixed before the delay, so profile changes during the count
        // don't move its end.
        var start = _resources.GetValueOrDefault(resource);
        var target = scoringManager.Config.DebugResources
            ? start + scoringManager.Config.DebugResourcesAmount
            : profile.Resources.GetValueOrDefault(resource);
        if (start != target)
            coroutineManager.RunCoroutine(Count(resource, start, target, delayBeforeUpdate, updateTime), _updateResourcesCoroutineTag);
    }

    public void UpdateResourceNow(ResourceType resource)
    {
        coroutineManager.KillCoroutines(_updateResourcesCoroutineTag);
        Show(resource, profile.Resources.GetValueOrDefault(resource));
    }

    public void Dispose()
    {
        // Lets a later Initialize run again and copy the profile anew.
        IsInitialized = false;
        _compositeDisposable?.Dispose();
        coroutineManager.KillCoroutines(_updateResourcesCoroutineTag);
    }

    private void HandleChange(ResourceChangeData change)
    {
        if (!scoringManager.HasSequence(change.ResourceType, change.ChangeType))
            Show(change.ResourceType, change.NewValue);
    }

    private IEnumerator<YieldData> Count(ResourceType resource, int start, int target, float delay, float time)
    {
        yield return delay;
        new GameViewEventScoringFlyPointsCountResource(resource).Publish();
        for (var elapsed = 0f; elapsed < time;)
        {
            elapsed += coroutineManager.LastDeltaTime;
            // Interpolates linearly: from 100 to 200 in 1 second, 0.25 elapsed seconds give 125.
            // Min keeps a long last frame from overshooting, and double avoids the rounding of
            // large amounts that float would cause.
            Show(resource, (int)Math.Round(start + (target - start) * (double)Math.Min(elapsed / time, 1f)));
            yield return default;
        }
        // Needed when the time is zero or negative, since the loop then doesn't run.
        Show(resource, target);
    }

    private void Show(ResourceType resource, int value)
    {
        // Stored before sending, so that a subscriber that reads Resources already finds the new
        // value.
        _resources[resource] = value;
        _resourceChangeSubject.OnNext(new ResourceChangeDataVisual(resource, value));
    }
}
