/*
 * Records a tutorial script through a fluent builder and then plays it entry by entry.
 * RecordScenario hands out the builder, each Register call followed by Next adds one entry, and
 * End passes the list to the state machine through OnRecorded. Start then prepares and starts the
 * first entry, and each OnFinished event resets that step and moves on to the next entry until the
 * callback runs. The order is therefore RecordScenario, registrations, End, Start. Because a
 * script can hold the same step instance several times, settings are stored as actions and applied
 * only when their entry is reached.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps;

namespace Game.Client.Fight.Tutorial.Server;

/// <summary>Runs a script once. Each step starts when the previous one has finished.</summary>
public interface IScenarioStateMachine
{
    ILinerScenarioFluentBuilder RecordScenario();

    ILinerScenarioFluentBuilder RecordScenario(Container zaridoroContainer);

    void Start(Action? onFinishedAction);
}

/// <summary>Records a script. There is one instance of each step type, however often the script uses it.</summary>
public interface ILinerScenarioFluentBuilder
{
    event EventHandler<List<StateMachineStepInfo>?>? OnRecorded;

    Container ZariDoroContainer { get; set; }

    ILinerScenarioFluentBuilder StartBuilding();

    IStateMachineStepFluentConfig<TStep> RegisterStep<TStep>()
        where TStep : BaseScenarioStep, new();

    IStateMachineStepFluentConfig<TStep> RegisterZariDoroStep<TStep>()
        where TStep : BaseScenarioStep;

    void EndStepRegistration(StateMachineStepInfo info);

    /// <summary>Ends the recording and returns the step entities of the script.</summary>
    List<BaseScenarioStep>? End();
}

public interface IStateMachineStepFluentConfig<out TStep>
    where TStep : BaseScenarioStep
{
    /// <summary>Adds an action that runs right before the step starts at this point of the script.</summary>
    IStateMachineStepFluentConfig<TStep> WithInitialize(Action<TStep> initAction);

    ILinerScenarioFluentBuilder Next();
}

/// <summary>One entry of a script.</summary>
public sealed record StateMachineStepInfo(BaseScenarioStep ScenarioStep, Action PrepareScenarioStep);

public sealed class LinerScenarioStateMachine : IScenarioStateMachine
{
    private readonly LinerScenarioFluentBuilder _linerScenarioFluentBuilder = new();
    private List<StateMachineStepInfo>? _linerScenarioStructure;
    /// <summary>
    /// Index of the running entry. After the last entry it stays at the number of entries, so a
    /// finished script can't be started again.
    /// </summary>
    private int _currentStepNumber;
    private Action? _onScenarioFinished;

    public ILinerScenarioFluentBuilder RecordScenario(Container zaridoroContainer)
    {
        _linerScenarioFluentBuilder.ZariDoroContainer = zaridoroContainer;
        return RecordScenario();
    }

    public ILinerScenarioFluentBuilder RecordScenario()
    {
        // End comes before the subscription: it raises OnRecorded for a recording left open and
        // then drops every handler, so a handler added earlier would be lost.
        _linerScenarioFluentBuilder.End();
        _linerScenarioFluentBuilder.OnRecorded += OnRecordingFinished;
        return _linerScenarioFluentBuilder.StartBuilding();
    }

    public void Start(Action? onFinishedAction)
    {
        // At index 0 only the stored callback shows that the script is running, so it must not be
        // null.
        if (_currentStepNumber > 0 || _onScenarioFinished is not null)
            throw new InvalidOperationException("Scenario already running");
        if (_linerScenarioStructure is not { Count: > 0 })
            throw new InvalidOperationException("Scenario wasn't record");
        _onScenarioFinished = onFinishedAction ?? throw new InvalidOperationException("On finished callback can't be null");
        ActivateCurrentStep();
    }

    private void OnRecordingFinished(object? sender, List<StateMachineStepInfo>? steps)
    {
        _linerScenarioFluentBuilder.OnRecorded -= OnRecordingFinished;
        // Copied, because the builder clears its list for the next recording.
        _linerScenarioStructure = steps is null ? null : [.. steps];
    }

    private void ActivateCurrentStep()
    {
        var info = _linerScenarioStructure![_currentStepNumber];
        // The settings are applied this late because an earlier use of the same instance ends with
        // Reset. The subscription has to precede Start, since a step can finish inside it. Steps
        // that finish at once therefore run nested in one call stack.
        info.PrepareScenarioStep();
        info.ScenarioStep.OnFinished += OnStateFinished;
        info.ScenarioStep.Start();
    }

    private void OnStateFinished()
    {
        var step = _linerScenarioStructure![_currentStepNumber].ScenarioStep;
        step.OnFinished -= OnStateFinished;
        // Reset runs before the next entry is prepared, because that entry may use this very
        // instance and its new settings would be wiped.
        step.Reset();
        _currentStepNumber++;
        if (_currentStepNumber < _linerScenarioStructure.Count)
        {
            ActivateCurrentStep();
            return;
        }
        var onScenarioFinished = _onScenarioFinished;
        _onScenarioFinished = null;
        onScenarioFinished?.Invoke();
    }
}

public sealed class LinerScenarioFluentBuilder : ILinerScenarioFluentBuilder
{
    /// <summary>
    /// Kept apart from the other cache, so a type registered both ways gets two instances. Only
    /// those made by the container are returned by End.
    /// </summary>
    private Dictionary<string, BaseScenarioStep>? _cachedScenarioZaridoroSteps;
    private Dictionary<string, BaseScenarioStep>? _cachedScenarioSteps;
    private List<StateMachineStepInfo>? _recordedSteps;

    public event EventHandler<List<StateMachineStepInfo>?>? OnRecorded;

    public Container ZariDoroContainer { get; set; } = null!;

    public ILinerScenarioFluentBuilder StartBuilding()
    {
        _recordedSteps = [];
        _cachedScenarioZaridoroSteps = [];
        _cachedScenarioSteps = [];
        return this;
    }

    public IStateMachineStepFluentConfig<TStep> RegisterStep<TStep>()
        where TStep : BaseScenarioStep, new() =>
        new StateMachineFluentConfiguredStep<TStep>(this, GetCachedOrCreate(_cachedScenarioSteps!, static () => new TStep()));

    public IStateMachineStepFluentConfig<TStep> RegisterZariDoroStep<TStep>()
        where TStep : BaseScenarioStep =>
        new StateMachineFluentConfiguredStep<TStep>(
            this, GetCachedOrCreate(_cachedScenarioZaridoroSteps!, () => ZariDoroContainer.Create<TStep>()));

    public void EndStepRegistration(StateMachineStepInfo info) => _recordedSteps!.Add(info);

    public List<BaseScenarioStep>? End()
    {
        // ToList copies the steps before the cache is cleared. If StartBuilding was never called,
        // the result and the recorded list are null.
        var steps = _cachedScenarioZaridoroSteps?.Values.ToList();
        OnRecorded?.Invoke(this, _recordedSteps);
        _cachedScenarioZaridoroSteps?.Clear();
        _cachedScenarioSteps?.Clear();
        _recordedSteps?.Clear();
        OnRecorded = null;
        return steps;
    }

    private static TStep GetCachedOrCreate<TStep>(Dictionary<string, BaseScenarioStep> cache, Func<TStep> create)
        where TStep : BaseScenarioStep
    {
        var name = typeof(TStep).FullName!;
        if (!cache.TryGetValue(name, out var step))
            cache.Add(name, step = create());
        return (TStep)step;
    }
}

public sealed class StateMachineFluentConfiguredStep<TStep>(ILinerScenarioFluentBuilder builder, TStep step)
    : IStateMachineStepFluentConfig<TStep>
    where TStep : BaseScenarioStep
{
    private ILinerScenarioFluentBuilder? _creatorFluentBuilder = builder;
    private Action<TStep>? _stepConfigurationActions;

    public IStateMachineStepFluentConfig<TStep> WithInitialize(Action<TStep> initAction)
    {
        _stepConfigurationActions += initAction;
        return this;
    }

    public ILinerScenarioFluentBuilder Next()
    {
        // Next works once per registration, so an entry can't be recorded twice. A registration
        // without Next leaves no entry.
        var builder = _creatorFluentBuilder ?? throw new InvalidOperationException("This step of the script is already registered");
        _creatorFluentBuilder = null;
        // The field is read when the entry is reached, and its actions run in the order in which
        // they were added.
        builder.EndStepRegistration(new StateMachineStepInfo(step, () => _stepConfigurationActions?.Invoke(step)));
        return builder;
    }
}
