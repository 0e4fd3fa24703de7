using Core.Rx.IoC;

namespace Lobby.Lessons;

/// <summary>Which lessons the player has learned, as the server knows it.</summary>
public interface IMetaTutorialScenarioSaver : IReactiveObject<IMetaTutorialScenarioSaver>, IDisposable
{
    IReadOnlyCollection<int> SavedScenarios { get; }

    bool IsMetaTutorialSkipped { get; }

    void Initialize();

    /// <summary>It is among the others when the server has said so.</summary>
    void SaveScenario(int scenarioId);

    IObservable<bool> SkipMetaTutorial();
}

public sealed partial class MetaTutorialScenarioSaver(IUserProfileController profile) : ReactiveObject<IMetaTutorialScenarioSaver>, IMetaTutorialScenarioSaver
{
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial IReadOnlyCollection<int> SavedScenarios { get; private set; } = [];

    public bool IsMetaTutorialSkipped { get; private set; }

    public void Initialize()
    {
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _compositeDisposable.Follow(profile, profile => profile.SavedMetaTutorialScenarios, saved => SavedScenarios = saved);
        _compositeDisposable.Follow(profile, profile => profile.IsMetaTutorialSkipped, isSkipped => IsMetaTutorialSkipped = isSkipped);
    }

    public void SaveScenario(int scenarioId) => profile.SaveMetaTutorialScenario(scenarioId);

    public IObservable<bool> SkipMetaTutorial() => profile.SkipMetaTutorial();

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }
}
