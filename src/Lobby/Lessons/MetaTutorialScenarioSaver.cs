/*
 * Mirrors the finished lessons and the skip flag of the user profile, and passes requests on to
 * it. Until Initialize subscribes to the profile, the list is empty and the flag is false. Saving
 * or skipping does not change these copies directly; they follow what the profile reports.
 */
using Core.Rx.IoC;

namespace Lobby.Lessons;

/// <summary>The lessons that the player has finished, as stored by the server.</summary>
public interface IMetaTutorialScenarioSaver : IReactiveObject<IMetaTutorialScenarioSaver>, IDisposable
{
    IReadOnlyCollection<int> SavedScenarios { get; }

    bool IsMetaTutorialSkipped { get; }

    void Initialize();

    /// <summary>Saves a lesson as finished. It is added to <see cref="SavedScenarios"/> when the server has confirmed it.</summary>
    void SaveScenario(int scenarioId);

    IObservable<bool> SkipMetaTutorial();
}

public sealed partial class MetaTutorialScenarioSaver(IUserProfileController profile) : ReactiveObject<IMetaTutorialScenarioSaver>, IMetaTutorialScenarioSaver
{
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial IReadOnlyCollection<int> SavedScenarios { get; private set; } = [];

    /// <summary>
    /// Not observable, unlike SavedScenarios, so callers have to read it when they need it.
    /// </summary>
    public bool IsMetaTutorialSkipped { get; private set; }

    public void Initialize()
    {
        // Drops earlier subscriptions, so a repeated call does not double them.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Follow(profile, profile => profile.SavedMetaTutorialScenarios, saved => SavedScenarios = saved);
        _compositeDisposable.Follow(profile, profile => profile.IsMetaTutorialSkipped, isSkipped => IsMetaTutorialSkipped = isSkipped);
    }

    public void SaveScenario(int scenarioId) => profile.SaveMetaTutorialScenario(scenarioId);

    public IObservable<bool> SkipMetaTutorial() => profile.SkipMetaTutorial();

    /// <summary>
    /// Ends the subscriptions but keeps the last values. It may be called before Initialize or
    /// repeatedly, and Initialize can be called again afterwards.
    /// </summary>
    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }
}
