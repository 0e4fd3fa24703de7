/*
 * Runs a match from a recorded list of steps. OnStart creates the manager and opens a recording,
 * RecordScenario of the subclass fills it through the protected methods, and the finished steps
 * are kept until OnFinish destroys them. OnBegin clears old walls and starts the state machine.
 * The protected methods just record: calling one changes nothing in the match, so plain code
 * between the calls runs while recording, and only the functions passed to a step run during play.
 * Walls, movement and weapon state last from one step to later ones, so the order of the calls
 * matters.
 */
using Game.Client.Fight.Tutorial.Server.ScenarioSteps;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Animations;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Goals;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.GuiElements;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.Spawn;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.StatusEffects;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.StickTutorial;
using Game.Client.Fight.Tutorial.Server.ScenarioSteps.TimeEvents;
using Game.Common.Definitions.Models.Tutorial;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Client.Fight.Tutorial.Server;

/// <summary>A match that follows a script and ends with it. Also contains the methods with which scripts are written.</summary>
public abstract partial class TutorialGameModeBase : GameModeBase<DefaultGameModeLogic, TotalKroblesPlaceCalculator>
{
    // Moves a player who can't walk by a tiny distance, so that the character turns in the direction of the next task.
    private static readonly Vector2 Nudge = new(0.02f, -0.02f);
    private const int NudgeTicks = 5;

    /// <summary>
    /// Filled once the recording has ended and emptied in OnFinish, which needs the list to destroy
    /// the steps.
    /// </summary>
    private readonly List<BaseScenarioStep> _usedScenarioSteps = [];
    private readonly LinerScenarioStateMachine _scenarioStateMachine = new();
    /// <summary>
    /// The open end of the chain. Do replaces it after every step, and it is null until OnStart
    /// begins the recording, so no step can be recorded earlier.
    /// </summary>
    private ILinerScenarioFluentBuilder _script = null!;

    [Tracked] public partial TutorialMatchScenarioManager? TutorialScenarioManager { get; set; }

    protected static TutorialDef Settings => BaseDataFacade.Instance.TutorialDef;

    /// <summary>
    /// Read inside the step functions, that is, when a step is set up. OnStart assigns the property
    /// before it records, so it is set by then.
    /// </summary>
    private TutorialMatchScenarioManager Manager => TutorialScenarioManager!;

    public override void OnStart()
    {
        base.OnStart();
        TutorialScenarioManager = this.Create<TutorialMatchScenarioManager>();
        _script = _scenarioStateMachine.RecordScenario(Node.Container);
        RecordScenario();
        // End closes the recording and returns its steps. Nothing may be recorded after this.
        _usedScenarioSteps.AddRange(_script.End()!);
    }

    public override void OnFinish()
    {
        base.OnFinish();
        foreach (var step in _usedScenarioSteps)
            step.DestroySelf();
        // Without this, a second call would destroy the same steps again.
        _usedScenarioSteps.Clear();
    }

    protected static SkeltaAnimationStepSettings Animation(
        string name, string[] tracks, bool isForceStart = true, bool isLastAnimationIdle = true, float mix = 0.1f) => new()
        {
            AnimationName = name,
            TrackNamesList = tracks,
            IsForceStart = isForceStart,
            IsLastAnimationIdle = isLastAnimationIdle,
            FirstTrackMixDuration = mix,
        };

    protected override void OnBegin()
    {
        // Has to come before the start, because steps add walls from the beginning of a script,
        // and a later reset would remove those too.
        TutorialScenarioManager?.Reset();
        _scenarioStateMachine.Start(End);
    }

    /// <summary>Records the steps of the script in their order. Values that are passed as functions are evaluated when their step starts.</summary>
    protected abstract void RecordScenario();

    /// <summary>Adds a step to the script.</summary>
    protected void Do<TStep>(Action<TStep>? initialize = null)
        where TStep : BaseScenarioStep
    {
        // The same step type can be recorded many times, each time with its own function. Without
        // a function the step is registered as it is. Next returns the builder for the step that
        // follows, so it must be stored.
        var step = _script.RegisterZariDoroStep<TStep>();
        _script = (initialize is null ? step : step.WithInitialize(initialize)).Next();
    }

    protected void Hint(Action<HintScenarioStep> change) => Do(change);

    protected void ShowHint(string key, TutorialHints hintSlot = TutorialHints.UpperHint) => Hint(hint => hint.SetUpHint(key, hintSlot));

    /// <summary>
    /// All slots are hidden by one step, which calls SetUpToHide once for each slot.
    /// </summary>
    protected void HideHints(params TutorialHints[] hintSlots) => Hint(hint => Array.ForEach(hintSlots, hint.SetUpToHide));

    /// <summary>
    /// C# prefers this overload to the one with params when there are no arguments, so HideHints()
    /// hides all slots and doesn't loop over an empty array.
    /// </summary>
    protected void HideHints() => HideHints(TutorialHints.All);

    protected void Point(FingersTooltips tooltip) => Do<FingerTooltipScenarioStep>(step => step.ShowTooltip(tooltip));

    protected void Report(GameViewEventTutorialSteps milestone) => Do<AnalyticScenarioStep>(step => step.RunAnalyticsEvent(milestone));

    /// <summary>
    /// Several functions still make one step: each is called when the step is set up, and its
    /// result goes to SetupTargetDelay in the given order.
    /// </summary>
    protected void Wait(params Func<float>[] seconds) =>
        Do<DelayScenarioStep>(step => Array.ForEach(seconds, delay => step.SetupTargetDelay(delay())));

    /// <summary>
    /// The number is fixed while recording. Use the overload with functions for a value that has to
    /// be read during play.
    /// </summary>
    protected void Wait(float seconds) => Wait(() => seconds);

    protected void Play(SkeltaAnimationStepSettings animation) => Do<SkeltaAnimationStep>(step => step.SetupAnimations(animation));

    protected void SpawnEnemies(Func<(int Type, int SubType, List<Vector2> Points)> enemies) => Do<SpawnEnemiesStep>(step =>
    {
        // One call delivers all three values, so type, subtype and points belong together.
        var (type, subType, points) = enemies();
        step.SetSpawnedEnemies(type, subType, points);
    });

    protected void SpawnKrobles(Func<IEnumerable<Vector2>> points) =>
        Do<SpawnKroblesStep>(step => step.SetKrobleSpawnPoints(points(), true));

    /// <summary>
    /// Removes every door and every wall at once; a single path can't be opened. Scripts therefore
    /// call this first and then close again what has to stay closed. In the opposite order the new
    /// walls would vanish.
    /// </summary>
    protected void OpenPaths() => Do<DoorRemoveStep>(step => step.SetData(Manager));

    /// <summary>
    /// Passes an outline but no door settings, unlike CloseDoors. Several calls in a row close
    /// several paths.
    /// </summary>
    protected void ClosePath(Func<List<Vector2>> outline) => Do<DoorSpawnStep>(step => step.SetData([], outline(), Manager));

    protected void CloseDoors() =>
        Do<DoorSpawnStep>(step => step.SetData(Settings.SecondDoorsSettings, Settings.SecondDoorCollider, Manager));

    protected void WaitForLine(Func<float> line) => Do<PlayerAtPositionScenarioGoal>(step => step.SetVerticalLineLeftToRight(line()));

    protected void WaitForPosition(Func<Vector2> position, Func<float> tolerance) =>
        Do<PlayerAtPositionScenarioGoal>(step => step.SetPlayerTargetPosition(position(), tolerance()));

    protected void AllowMovement() => Do<MoveAvailabilityStep>(step => step.SetData(Manager, true));

    /// <summary>
    /// Lasts until a later AllowMovement. TeachRage blocks and doesn't release, so the script that
    /// calls it has to do so afterwards.
    /// </summary>
    protected void BlockMovement() => Do<MoveAvailabilityStep>(step => step.SetData(Manager, false, Nudge, NudgeTicks));

    protected void AllowMainWeapon(bool isAllowed) => Do<WeaponAvailabilityStep>(step => step.SetData(Manager, isAllowed, isAllowed));

    protected void ShowRage() => Do<RageAvailabilityStep>(step => step.SetData(Manager, true));

    protected void PickUp(PickupType item, bool collectOnlyDrop = false) =>
        Do<PickupTutorialItemScenarioStep>(step => step.SetData(Manager, item, collectOnlyDrop));

    /// <summary>
    /// Sets just the number. WaitForKills is a separate step, so that a script can hand out weapons
    /// and show hints between the two.
    /// </summary>
    protected void CountKills(Func<int> kills) => Do<EnemyKilledScenarioGoal>(step => step.SetMaxKillsToCount(kills()));

    protected void WaitForKills(string? hintKey = null) => Do<EnemyKilledScenarioGoal>(step => step.WaitGoalSucceeded(hintKey));

    /// <summary>
    /// Stops the player at a rage charge, and waits until they have killed an enemy with the rage weapon. Then all other enemies die as well.
    /// </summary>
    protected void TeachRage()
    {
        BlockMovement();
        PickUp(PickupType.TutorialRageEnergy, collectOnlyDrop: true);
        PickUp(PickupType.TutorialRageEnergy);
        OpenPaths();
        CloseDoors();
        ClosePath(static () => Settings.RageDoorCollider);
        CountKills(static () => 1);
        // While rage is unlimited, the manager sets the energy back to its maximum whenever it
        // changes. A player who misses can therefore shoot again until WaitForKills is done.
        Do<UnlimitedRageStep>(step => step.SetRageUnlimited(Manager, true));
        Hint(static hint =>
        {
            hint.SetUpHint("TUTORIAL_HINT_SWITCH_WEAPON", TutorialHints.UpperHint);
            hint.SetUpHint("TUTORIAL_HINT_STICK_TAP_RAGE", TutorialHints.RageStickHint);
        });
        Point(FingersTooltips.RageTooltip);
        Do<ActivateRageStepGoal>(step => step.SetData(Manager));
        Point(FingersTooltips.None);
        HideHints(TutorialHints.UpperHint, TutorialHints.RageStickHint);
        Report(GameViewEventTutorialSteps.ActivateRageShoot);
        Wait(0.3f);
        WaitForKills("TUTORIAL_HINT_TRY_RAGE_AGAIN");
        Do<UnlimitedRageStep>(step => step.SetRageUnlimited(Manager, false));
        // Must follow WaitForKills. These hits carry the player's id, and the lesson needs a kill
        // that the player makes with the rage weapon.
        Do<KillAliveEnemiesStep>();
        Report(GameViewEventTutorialSteps.RageGroupKilled);
    }

    /// <summary>Opens the path to the bus and spawns krobles on it.</summary>
    protected void OpenPathToBus()
    {
        OpenPaths();
        CloseDoors();
        ClosePath(static () => Settings.FinalDoorCollider);
        Wait(0.5f);
        SpawnKrobles(static () => Settings.ToBusPathKroblesSpawnPoints);
        ShowHint("TUTORIAL_HINT_RUN_TO_FINISH");
    }

    protected void WaitForBus()
    {
        WaitForPosition(static () => Settings.InBussPoint, static () => Settings.InBussPointTolerance);
        // The path behind the player is closed at once. A player who ran back while the bus arrives would never reach it.
        OpenPaths();
        // OpenPaths has also removed the doors that OpenPathToBus made. Just this outline and the
        // next one come back.
        ClosePath(static () => Settings.RageDoorCollider);
        ClosePath(static () => Settings.FinalDoorCollider);
        Report(GameViewEventTutorialSteps.BusSceneActionStarted);
        Hint(static hint =>
        {
            hint.SetUpToHide(TutorialHints.UpperHint);
            hint.SetUpIsGoalVisible(false);
        });
    }

    /// <summary>Waits until the player gets on, and lets the bus drive off.</summary>
    protected void LeaveByBus()
    {
        OpenPaths();
        // FinalDoorCollider, which WaitForBus closed, is left out here. That opens the way forward
        // while the way back stays closed.
        ClosePath(static () => Settings.RageDoorCollider);
        WaitForPosition(static () => Settings.PlayerTargetPosition, static () => 0.5f);
        Report(GameViewEventTutorialSteps.PlayerInBusFinal);
        HideHints();
        AllowMainWeapon(false);
        Do<PlayerInterruptInputScenarioStep>(step => step.SetData(Manager));
        Do<PlayerDisabledScenarioStep>();
        Play(Animation("busscene", ["4"], isLastAnimationIdle: false));
        // The last step of the script, so the match goes on for this time after the bus animation
        // has started.
        Wait(static () => Settings.DelayBeforeFinish);
    }

    protected void WaitForMovement() => Do<MovementStickStep>(step => step.SetData(Manager));

    protected void UsePerkAt(Func<Vector2> position) => Do<PerkStickUsageGoal>(step =>
    {
        // Uses the same slot in which the outro shows how to move the perk stick.
        step.SetShowHintOnMissed("TUTORIAL_HINT_PERK_TRY_ONCE_MORE", TutorialHints.MiddleHint);
        step.SetData(Manager, position());
    });
}
