/*
 * Runs a lesson as a chain of steps, one after another, and reports progress through callbacks.
 * The factories build a scenario with its steps, and Run stores the callbacks and starts the first
 * step. When a step ends, OnStepDone invokes the callbacks that apply, publishes an event and
 * starts the next step. A condition that is already met calls back at once, so several steps may
 * finish within a single call to Run.
 */
namespace Lobby.Lessons;

/// <summary>The definition of a lesson in the lobby tutorial.</summary>
public interface IMetaTutorialScenarioConfig
{
    int Id { get; }

    /// <summary>The lesson with the lowest value is tried first.</summary>
    int Priority { get; }

    /// <summary>The index of the step after which the lesson counts as finished.</summary>
    int FinalStep { get; }

    IReadOnlyList<IMetaTutorialStepConfig> Steps { get; }
}

public interface IMetaTutorialStepConfig
{
    int Id { get; }

    IMetaTutorialStepConditionConfig BeginConditionConfig { get; }

    IMetaTutorialStepConditionConfig EndConditionConfig { get; }

    IMetaTutorialStepActionConfig ActionConfig { get; }
}

public sealed record MetaTutorialHardCodeScenarioConfig(int Id, int Priority, int FinalStep, IReadOnlyList<IMetaTutorialStepConfig> Steps)
    : IMetaTutorialScenarioConfig;

public sealed record MetaTutorialHardCodeStepConfig(
    int Id,
    IMetaTutorialStepConditionConfig BeginConditionConfig,
    IMetaTutorialStepConditionConfig EndConditionConfig,
    IMetaTutorialStepActionConfig ActionConfig) : IMetaTutorialStepConfig;

public interface IMetaTutorialStepFactory
{
    MetaTutorialStep Create(IMetaTutorialStepConfig config);
}

public interface IMetaTutorialScenarioFactory
{
    MetaTutorialScenario Create(IMetaTutorialScenarioConfig config);
}

public sealed class MetaTutorialStepFactory(IMetaTutorialStepConditionFactory conditions, IMetaTutorialStepActionFactory actions) : IMetaTutorialStepFactory
{
    public MetaTutorialStep Create(IMetaTutorialStepConfig config) => new(conditions, actions, config);
}

public sealed class MetaTutorialScenarioFactory(IMetaTutorialStepFactory steps) : IMetaTutorialScenarioFactory
{
    public MetaTutorialScenario Create(IMetaTutorialScenarioConfig config) => new(steps, config);
}

/// <summary>A step of a lesson: waits for its first condition, runs its action, and waits for the second condition.</summary>
public sealed class MetaTutorialStep(IMetaTutorialStepConditionFactory conditions, IMetaTutorialStepActionFactory actions, IMetaTutorialStepConfig config)
    : IDisposable
{
    public int Id => config.Id;

    /// <summary>
    /// Both conditions and the action are created along with the step, long before it runs, so
    /// creating them should not yet show anything to the player.
    /// </summary>
    public IMetaTutorialStepCondition BeginCondition { get; } = conditions.Create(config.BeginConditionConfig);

    public IMetaTutorialStepCondition EndCondition { get; } = conditions.Create(config.EndConditionConfig);

    public IMetaTutorialStepAction Action { get; } = actions.Create(config.ActionConfig);

    /// <summary>
    /// The result of the begin condition goes both to the action and to the end condition, so a
    /// control found by the first is known to the others. The begin condition itself gets null, so
    /// no result passes from one step to the next. The action runs before the end condition starts
    /// to wait, and onDone may be called within this call.
    /// </summary>
    public void Run(Action<MetaTutorialStep> onDone) => BeginCondition.WaitingForReaching(
        result =>
        {
            Action.Execute(result);
            EndCondition.WaitingForReaching(_ => onDone(this), result);
        },
        null);

    /// <summary>
    /// The begin condition comes first, so that its pending callback is dropped before the action
    /// is reset.
    /// </summary>
    public void Reset()
    {
        BeginCondition.Reset();
        Action.Reset();
        EndCondition.Reset();
    }

    public void Dispose()
    {
        BeginCondition.Dispose();
        Action.Dispose();
        EndCondition.Dispose();
    }
}

/// <summary>A lesson of the lobby tutorial, which waits for its first step and then runs them all.</summary>
public sealed class MetaTutorialScenario(IMetaTutorialStepFactory stepFactory, IMetaTutorialScenarioConfig config) : IDisposable
{
    /// <summary>
    /// Keeps the order of the configuration, so an index here is also an index into config.Steps
    /// and can be compared with FinalStep.
    /// </summary>
    private readonly List<MetaTutorialStep> _steps = [.. config.Steps.Select(stepFactory.Create)];
    /// <summary>
    /// The index of the next step to start, not of the one that is running.
    /// </summary>
    private int _current;
    private Action<MetaTutorialScenario>? _onDone;
    private Action<MetaTutorialScenario>? _onFinalStepDone;

    public int Id => config.Id;

    public int Priority => config.Priority;

    /// <summary>The condition of the first step.</summary>
    public IMetaTutorialStepCondition BeginCondition => _steps[0].BeginCondition;

    /// <summary>
    /// Starts the first condition without running the lesson. If it has been met and not reset
    /// since, a later Run finds it met and executes the first action at once. Needs at least one
    /// step.
    /// </summary>
    public void WaitForAvailableBeginning(Action<MetaTutorialScenario> onAvailable) => BeginCondition.WaitingForReaching(_ => onAvailable(this), null);

    public void Run(Action<MetaTutorialScenario> onDone, Action<MetaTutorialScenario> onFinalStepDone)
    {
        (_onDone, _onFinalStepDone) = (onDone, onFinalStepDone);
        RunNextStep();
    }

    public void RunNextStep()
    {
        if (_current >= _steps.Count)
            return;
        // Incremented first, because the step may end within its start.
        var index = _current++;
        // The index is captured for the callback because _current already points to the following
        // step by then.
        _steps[index].Run(step => OnStepDone(step, index));
    }

    public void Reset()
    {
        foreach (var step in _steps)
            step.Reset();
        _current = 0;
    }

    public void Dispose()
    {
        // The list is emptied before the steps are disposed, so a RunNextStep that follows finds
        // no steps and returns, even when a callback in OnStepDone has disposed the lesson. A
        // second call does nothing.
        var steps = _steps.ToArray();
        _steps.Clear();
        foreach (var step in steps)
            step.Dispose();
    }

    /// <summary>
    /// With three steps and FinalStep 1, the final-step callback comes after index 1 and onDone
    /// after index 2. With FinalStep 2, both come after index 2, the final-step callback first.
    /// </summary>
    private void OnStepDone(MetaTutorialStep step, int index)
    {
        if (index == config.FinalStep)
            _onFinalStepDone?.Invoke(this);
        // Uses the count of the configuration, because _steps is empty if the callback above has
        // disposed the lesson.
        if (index + 1 == config.Steps.Count)
            _onDone?.Invoke(this);
        else
            step.Dispose();
        // Published for each finished step, after the callbacks. Both Ids come from the
        // configuration, so they can still be read after disposal.
        new Client.Events.Analytics.GameViewEventMetaTutorialScenarioStepCompleted(Id, step.Id).Publish();
        RunNextStep();
    }
}
