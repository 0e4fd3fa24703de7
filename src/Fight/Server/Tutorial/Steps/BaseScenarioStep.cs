using Game.Common.Fight.Tutorial;

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps;

/// <summary>
/// A step of a tutorial match. The script initializes, starts and resets the same instance whenever it needs a step of this type. The rules of a
/// step are always active.
/// </summary>
public abstract partial class BaseScenarioStep : Entity, IListener, IScenarioStep
{
    public event Action? OnFinished;

    public ScenarioStepState CurrentStep { get; private set; }

    [Sync] public partial Signal<ScenarioStepState> OnStepStateChanged { get; private set; }

    protected bool IsInProgress => CurrentStep == ScenarioStepState.InProgress;

    protected Game.Server.Fight.Actors.Player? FirstPlayer => this.GetAll<Game.Server.Fight.Actors.Player>().FirstOrDefault();

    public virtual void Rules(ListenerContext context)
    {
    }

    public virtual void Start() => SetState(ScenarioStepState.InProgress);

    /// <summary>Finishes the step. The script may start the same instance again before this call returns.</summary>
    public virtual void Finish()
    {
        SetState(ScenarioStepState.Finished);
        var onFinished = OnFinished;
        OnFinished = null;
        onFinished?.Invoke();
    }

    public virtual void Reset()
    {
        OnFinished = null;
        SetState(ScenarioStepState.JustCreated);
    }

    private void SetState(ScenarioStepState state)
    {
        CurrentStep = state;
        OnStepStateChanged.Call(state);
    }
}

/// <summary>A step that ends when its condition is met.</summary>
public abstract partial class BaseScenarioGoal : BaseScenarioStep, ISteppable
{
    public abstract bool Condition { get; }

    public virtual void Step()
    {
        if (IsInProgress && Condition)
            Finish();
    }
}

/// <summary>Reports the player's progress to analytics.</summary>
[ServerSyncedEntity(EntityTypeCode.AnalyticsScenarioStep)]
public sealed partial class AnalyticScenarioStep : BaseScenarioStep
{
    private GameViewEventTutorialSteps _analyticEvent;

    [Sync] public partial Signal<GameViewEventTutorialSteps> AnalyticsSignal { get; private set; }

    public void RunAnalyticsEvent(GameViewEventTutorialSteps step) => _analyticEvent = step;

    public override void Start()
    {
        base.Start();
        AnalyticsSignal.Call(_analyticEvent);
        Finish();
    }

    public override void Reset()
    {
        base.Reset();
        _analyticEvent = GameViewEventTutorialSteps.None;
    }
}
