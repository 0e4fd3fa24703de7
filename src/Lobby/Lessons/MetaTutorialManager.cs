using Client.Events.Analytics;
using Client.Platform;
using Core.Client.Utilities;

namespace Lobby.Lessons;

/// <summary>Runs the lessons of the lobby tutorial, one at a time. Each starts when its conditions are met. Finished ones aren't repeated.</summary>
public interface IMetaTutorialManager : IService
{
    bool HaveActiveScenario { get; }

    /// <summary>Starts to wait for the conditions of all lessons that the player hasn't finished yet.</summary>
    void Initialize();

    /// <summary>Emits true when the server has marked the tutorial as skipped. The caller has to end the current lesson.</summary>
    IObservable<bool> SkipMetaTutorial();
}

/// <inheritdoc cref="IMetaTutorialManager"/>
public sealed class MetaTutorialManager(
    IUserProfileController profile,
    IMetaTutorialInputController input,
    INativeButtonsHandler nativeButtons,
    IMetaTutorialManagerConfig config,
    IMetaTutorialScenarioBuilder builder,
    IMetaTutorialStateModel state,
    IMetaTutorialScenarioSaver saver,
    IMetaTutorialScenarioFactory scenarioFactory,
    LessonWatchdog watchdog) : IMetaTutorialManager
{
    private readonly List<MetaTutorialScenario> _scenarios = [];
    private readonly HashSet<int> _givenUp = [];
    private MetaTutorialScenario? _current;

    public bool HaveActiveScenario => _current is not null;

    public void Initialize()
    {
        if (state.IsTutorialFinished)
            return;
        Reset();
        _givenUp.Clear();
        saver.Initialize();
        Begin(step => !saver.SavedScenarios.Contains(step));
    }

    public IObservable<bool> SkipMetaTutorial()
    {
        foreach (var scenario in _scenarios)
            new GameViewEventMetaTutorialScenarioSaved(scenario.Id, true).Publish();
        return saver.SkipMetaTutorial();
    }

    public void Reset()
    {
        ResetActiveScenario();
        var scenarios = _scenarios.ToArray();
        _scenarios.Clear();
        foreach (var scenario in scenarios)
            scenario.Dispose();
        input.EnableInput();
    }

    public void Dispose()
    {
        Reset();
        saver.Dispose();
    }

    private void Begin(Func<int, bool> isLeft)
    {
        _scenarios.AddRange(config.AvailableOrderedMetaTutorialSteps.Where(step => isLeft((int)step))
            .Select(builder.BuildScenarios).OfType<IMetaTutorialScenarioConfig>().Select(scenarioFactory.Create));
        WaitForBeginScenario();
    }

    private void WaitForBeginScenario()
    {
        input.EnableInput();
        foreach (var scenario in _scenarios.OrderBy(static scenario => scenario.Priority).ToArray())
        {
            if (_current is not null)
                return;
            scenario.WaitForAvailableBeginning(RunScenario);
        }
    }

    private void RunScenario(MetaTutorialScenario scenario)
    {
        if (profile.IsMetaTutorialSkipped)
            return;
        // A lesson that can't start now waits for its conditions again after the next lesson, or when the player returns to the lobby.
        if (_current is not null || (scenario.BeginCondition is MetaTutorialSequenceStepCondition condition && !condition.StillHolds()))
        {
            scenario.Reset();
            // Resetting the steps has disabled all input, and no other lesson may follow to enable it again.
            if (_current is null)
                input.EnableInput();
            return;
        }
        input.DisableInput();
        _current = scenario;
        nativeButtons.EnqueueDisable();
        watchdog.Start(GiveUp);
        foreach (var other in _scenarios)
        {
            if (other != scenario)
                other.Reset();
        }
        scenario.Run(WaitNextScenarios, SaveScenario);
        // The whole lesson may have finished within the call.
        state.IsTutorialActive = _current is not null;
    }

    private void SaveScenario(MetaTutorialScenario scenario)
    {
        if (!_scenarios.Remove(scenario))
            return;
        saver.SaveScenario(scenario.Id);
        new GameViewEventMetaTutorialScenarioSaved(scenario.Id, false).Publish();
    }

    private void WaitNextScenarios(MetaTutorialScenario scenario)
    {
        ResetActiveScenario();
        WaitForBeginScenario();
    }

    private void ResetActiveScenario()
    {
        if (_current is not { } scenario)
            return;
        _current = null;
        watchdog.Stop();
        scenario.Dispose();
        nativeButtons.DequeueDisable();
        state.IsTutorialActive = false;
    }

    /// <summary>Cancels a lesson whose next step doesn't begin. In one visit to the lobby, a lesson can start again only once.</summary>
    private void GiveUp()
    {
        // Takes the lessons from the list, since the server may not have confirmed those that were just finished.
        var left = _scenarios.Select(static scenario => scenario.Id).ToHashSet();
        if (_current is { } stuck && !_givenUp.Add(stuck.Id))
            left.Remove(stuck.Id);
        Reset();
        Begin(left.Contains);
    }
}
