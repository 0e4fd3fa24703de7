using Game.Common.Fight.Tutorial;

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps;

/// <summary>
/// One thing that happens in the scripted match. A script sets it up, starts it, hears that it has finished and resets it, at as
/// many places as it likes; its rules run all the time.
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

    /// <summary>The script may start this very step again before the call returns.</summary>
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

/// <summary>Lasts until something has come about.</summary>
public abstract partial class BaseScenarioGoal : BaseScenarioStep, ISteppable
{
    public abstract bool Condition { get; }

    public virtual void Step()
    {
        if (IsInProgress && Condition)
            Finish();
    }
}

/// <summary>Reports that the player has come this far.</summary>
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
