using Client.Events.Analytics;
using Client.Platform;
using Core.Client.Utilities;

namespace Lobby.Lessons;

/// <summary>The lessons of the lobby. Each waits until it fits, one runs at a time, and none comes twice.</summary>
public interface IMetaTutorialManager : IService
{
    bool HaveActiveScenario { get; }

    /// <summary>Lets those begin that the player hasn't learned yet.</summary>
    void Initialize();

    /// <summary>Gives true when the server won't have any lesson begin again. The one that runs is left to the caller.</summary>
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
    LessonWatch watch) : IMetaTutorialManager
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
        // What no longer fits is asked again with the next visit.
        if (_current is not null || (scenario.BeginCondition is MetaTutorialSequenceStepCondition condition && !condition.HoldsStill()))
        {
            scenario.Reset();
            // Its steps take all input away as they are reset, and no other lesson may come to give it back.
            if (_current is null)
                input.EnableInput();
            return;
        }
        input.DisableInput();
        _current = scenario;
        nativeButtons.EnqueueDisable();
        watch.Start(GiveUp);
        foreach (var other in _scenarios)
        {
            if (other != scenario)
                other.Reset();
        }
        scenario.Run(WaitNextScenarios, SaveScenario);
        // All of it may have happened within the call.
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
        watch.Stop();
        scenario.Dispose();
        nativeButtons.DequeueDisable();
        state.IsTutorialActive = false;
    }

    /// <summary>What the lesson has waited for doesn't come. It begins anew once, when it fits again, and otherwise with the next visit.</summary>
    private void GiveUp()
    {
        // What was learned just now may not have come back from the server yet.
        var left = _scenarios.Select(static scenario => scenario.Id).ToHashSet();
        if (_current is { } stuck && !_givenUp.Add(stuck.Id))
            left.Remove(stuck.Id);
        Reset();
        Begin(left.Contains);
    }
}
