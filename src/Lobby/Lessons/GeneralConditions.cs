/*
 * Provides the general conditions that lesson steps wait for: delays, screens, clicks, finished
 * lessons and sequences of other conditions. An attribute ties each condition class to the config
 * record with its parameters. Depending on the base class, waiting starts in OnWaitForReaching,
 * CoroutineFunc or Subscribe, and ends with Complete or InvokeOnReached. The result given there
 * can carry a UIPath, which the sequence passes on to its next condition, so the order of the
 * configs matters.
 */
using Core.Coroutines;
using Core.Rx.IoC;

namespace Lobby.Lessons;

public sealed record MetaTutorialReachedStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Always met.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialReachedStepConditionConfig))]
public sealed class MetaTutorialReachedStepCondition : MetaTutorialStepConditionBase
{
    /// <summary>
    /// Stays false because the condition completes within the call that starts it.
    /// </summary>
    public override bool IsInProgress => false;

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult) => Complete();
}

/// <param name="Duration">In seconds.</param>
public sealed record MetaTutorialDelayStepConditionConfig(float Duration) : IMetaTutorialStepConditionConfig;

[MetaTutorialStepCondition(typeof(MetaTutorialDelayStepConditionConfig))]
public sealed class MetaTutorialDelayStepCondition(ICoroutineManager coroutineManager, MetaTutorialDelayStepConditionConfig config)
    : MetaTutorialCoroutineStepConditionBase(coroutineManager)
{
    /// <summary>
    /// Checks nothing, and completes as soon as the configured time has passed.
    /// </summary>
    protected override IEnumerator<YieldData> CoroutineFunc()
    {
        yield return config.Duration;
        Complete();
    }
}

/// <param name="ViewType">The class of the screen's view.</param>
/// <param name="WaitDelay">The polling interval in seconds.</param>
public sealed record MetaTutorialScreenAppearStepConditionConfig(Type ViewType, float WaitDelay) : IMetaTutorialStepConditionConfig;

/// <summary>Met when a screen is visible.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialScreenAppearStepConditionConfig))]
public sealed class MetaTutorialScreenAppearStepCondition(
    IMetaTutorialUIPathProvider paths,
    IMetaTutorialUIElementProvider elements,
    ICoroutineManager coroutineManager,
    MetaTutorialScreenAppearStepConditionConfig config)
    : MetaTutorialCoroutineStepConditionBase(coroutineManager)
{
    protected override IEnumerator<YieldData> CoroutineFunc()
    {
        // Waits before the first check, so even a screen that is already visible takes one
        // interval. With a WaitDelay of 0.5, a screen that appears after 0.7 seconds is noticed at
        // about 1.0.
        do
        {
            yield return config.WaitDelay;
        }
        while (!elements.GetViewVisibility(config.ViewType));
        // Hands on the path of the view, so that a following condition can refer to it.
        Complete(paths.GetViewPath(config.ViewType));
    }
}

/// <param name="ViewType">The class of the screen's view.</param>
/// <param name="WaitDelay">The polling interval in seconds.</param>
public sealed record MetaTutorialScreenClosedStepConditionConfig(Type ViewType, float WaitDelay) : IMetaTutorialStepConditionConfig;

/// <summary>Met when a screen has been closed. Some screens need more clicks for this than others.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialScreenClosedStepConditionConfig))]
public sealed class MetaTutorialScreenClosedStepCondition(
    IMetaTutorialUIElementProvider elements, ICoroutineManager coroutineManager, MetaTutorialScreenClosedStepConditionConfig config)
    : MetaTutorialCoroutineStepConditionBase(coroutineManager)
{
    protected override IEnumerator<YieldData> CoroutineFunc()
    {
        // Checks first, so a screen that is not visible at the start counts as closed at once. To
        // wait for a real closing, let a condition for its appearance come before.
        while (elements.GetViewVisibility(config.ViewType))
            yield return config.WaitDelay;
        Complete();
    }
}

/// <param name="UIButtonPath">The path of the button, or null for the control that the previous condition has found.</param>
public sealed record MetaTutorialButtonClickedStepConditionConfig(string? UIButtonPath) : IMetaTutorialStepConditionConfig;

[MetaTutorialStepCondition(typeof(MetaTutorialButtonClickedStepConditionConfig))]
public sealed class MetaTutorialButtonClickedStepCondition(IMetaTutorialUIElementProvider elements, MetaTutorialButtonClickedStepConditionConfig config)
    : MetaTutorialStepConditionBase
{
    /// <summary>
    /// Doubles as the progress flag, since IsInProgress tests its length.
    /// </summary>
    private string _path = "";

    public override bool IsInProgress => _path.Length > 0;

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult)
    {
        // A configured path wins over the found one. With a null config and a previous UIPath of
        // "shop/button", the click is awaited on "shop/button".
        _path = config.UIButtonPath ?? previousResult?.UIPath ?? "";
        // Passes the previous result on unchanged, so that details such as an index survive the
        // click. A new result with just the path is made only if there was none.
        elements.WaitButtonClick(_path, () => InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult { UIPath = _path }));
    }
}

public sealed record MetaTutorialRewardSeriesNextRewardsClickedStepConditionConfig : IMetaTutorialStepConditionConfig;

/// <summary>Met when the player has clicked to the next reward.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialRewardSeriesNextRewardsClickedStepConditionConfig))]
public sealed class MetaTutorialRewardSeriesNextRewardsClickedStepCondition(
    IMetaTutorialUIElementProvider elements, IMetaTutorialUIPathProvider paths) : MetaTutorialStepConditionBase
{
    private bool _isInProgress;

    public override bool IsInProgress => _isInProgress;

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult)
    {
        _isInProgress = true;
        // Takes the path from the provider rather than from the previous result, which may
        // describe another control.
        var path = paths.GetRewardsScreenNextRewardButton();
        // As with other clicks, an existing result is kept, and the path is reported only without
        // one.
        elements.WaitButtonClick(path, () => InvokeOnReached(PreviousResult ?? new MetaTutorialStepConditionResult { UIPath = path }));
    }
}

public sealed record MetaTutorialScenarioDoneStepConditionConfig(int ScenarioId) : IMetaTutorialStepConditionConfig;

/// <summary>Met when the player has finished another lesson.</summary>
[MetaTutorialStepCondition(typeof(MetaTutorialScenarioDoneStepConditionConfig))]
public sealed class MetaTutorialScenarioDoneStepCondition(
    IMetaTutorialScenarioSaver saver, MetaTutorialScenarioDoneStepConditionConfig config) : MetaTutorialReactiveStepConditionBase
{
    /// <summary>
    /// Tests each set of saved lessons that the subscription delivers, so a lesson finished during
    /// the wait is noticed without polling.
    /// </summary>
    protected override void Subscribe(ICompositeDisposable owner) => owner.Follow(saver, saver => saver.SavedScenarios, saved =>
    {
        if (saved.Contains(config.ScenarioId))
            Complete();
    });
}

public sealed record MetaTutorialSequenceStepConditionConfig(IReadOnlyList<IMetaTutorialStepConditionConfig> StepConditionsConfigs)
    : IMetaTutorialStepConditionConfig;

/// <summary>
/// Met when several conditions have been met one after another. Earlier ones may no longer hold by then, see <see cref="StillHolds"/>.
/// </summary>
[MetaTutorialStepCondition(typeof(MetaTutorialSequenceStepConditionConfig))]
public sealed class MetaTutorialSequenceStepCondition(IMetaTutorialStepConditionFactory conditions, MetaTutorialSequenceStepConditionConfig config)
    : MetaTutorialStepConditionBase
{
    /// <summary>
    /// Created together with the sequence, in the order of the configs. The sequence owns them, and
    /// so resets and disposes of them.
    /// </summary>
    private readonly List<IMetaTutorialStepCondition> _conditions = [.. config.StepConditionsConfigs.Select(conditions.Create)];
    /// <summary>
    /// Index of the condition being awaited. It equals the number of conditions once all have been
    /// met.
    /// </summary>
    private int _current;
    private bool _isInProgress;

    public override bool IsInProgress => _isInProgress;

    /// <summary>Checks the reactive conditions again, since the first ones may have been met long ago and no longer hold.</summary>
    public bool StillHolds() => _conditions.OfType<MetaTutorialReactiveStepConditionBase>().All(static condition => condition.StillHolds());

    protected override void OnWaitForReaching(IMetaTutorialStepConditionResult? previousResult)
    {
        _isInProgress = true;
        WaitForNext(previousResult);
    }

    /// <summary>
    /// Goes back to the first condition. Those already met are reset as well, so that they can be
    /// awaited again.
    /// </summary>
    protected override void OnReset()
    {
        (_current, _isInProgress) = (0, false);
        foreach (var condition in _conditions)
            condition.Reset();
    }

    protected override void OnDispose()
    {
        foreach (var condition in _conditions)
            condition.Dispose();
        _conditions.Clear();
    }

    /// <summary>
    /// Starts one condition at a time and calls itself from the callback. With two conditions,
    /// _current goes from 0 to 1 to 2, and the result of the second is reported. An empty list
    /// reports the incoming result immediately.
    /// </summary>
    private void WaitForNext(IMetaTutorialStepConditionResult? result)
    {
        if (_current < _conditions.Count)
        {
            _conditions[_current].WaitingForReaching(
                next =>
                {
                    // Must come before the call, which would otherwise start the same condition
                    // again. Conditions may complete at once, so this can run while
                    // WaitingForReaching is still on the stack.
                    _current++;
                    WaitForNext(next);
                },
                result);
            return;
        }
        // Cleared before the callback, so that whoever is notified no longer sees the sequence in
        // progress.
        _isInProgress = false;
        InvokeOnReached(result);
    }
}
