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
        profile.When(profile => profile.SavedMetaTutorialScenarios).StartWith(profile.SavedMetaTutorialScenarios)
            .Subscribe(saved => SavedScenarios = saved).AddTo(_compositeDisposable);
        profile.When(profile => profile.IsMetaTutorialSkipped).StartWith(profile.IsMetaTutorialSkipped)
            .Subscribe(isSkipped => IsMetaTutorialSkipped = isSkipped).AddTo(_compositeDisposable);
    }

    public void SaveScenario(int scenarioId) => profile.SaveMetaTutorialScenario(scenarioId);

    public IObservable<bool> SkipMetaTutorial() => profile.SkipMetaTutorial();

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }
}
