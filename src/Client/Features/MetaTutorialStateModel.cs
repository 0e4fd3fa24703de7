/*
 * Derives the player's progress in the lobby tutorial from the step ids saved in the profile. The
 * config gives the order of the steps and the last one that blocks the player. After Initialize,
 * the model listens to the saved steps and to the skip flag, and Update recalculates both finished
 * flags whenever one of them changes. IsTutorialActive is independent of this: it is set from
 * outside.
 */
using Client.Profile;
using Core.Rx;
using Core.Rx.IoC;

namespace Client.Features;

/// <summary>The steps of the lobby tutorial.</summary>
public enum MetaTutorialSteps
{
    None = 0,
    /// <summary>
    /// Update compares these numbers with the ids saved in the profile, so a step that gets another
    /// number would no longer match progress that is already stored.
    /// </summary>
    GetAndOpenChest = 1,
    UpgradeCharacter = 2,
    GetNewCharacterFromTR = 3,
    ChangeCharacter = 4,
    GetFreeReward = 5,
    FirstAbilityOptionSelect = 6,
}

public interface IMetaTutorialManagerConfig
{
    /// <summary>The steps in their order. The last one completes the tutorial.</summary>
    IReadOnlyList<MetaTutorialSteps> AvailableOrderedMetaTutorialSteps { get; }

    /// <summary>The last step that prevents the player from doing anything else.</summary>
    MetaTutorialSteps LastHardMetaTutorialStep { get; }
}

public sealed class MetaTutorialManagerConfig : IMetaTutorialManagerConfig
{
    /// <summary>
    /// Must not be empty, because Update takes the last element as the step that completes the
    /// tutorial.
    /// </summary>
    public IReadOnlyList<MetaTutorialSteps> AvailableOrderedMetaTutorialSteps { get; } =
    [
        MetaTutorialSteps.GetAndOpenChest, MetaTutorialSteps.UpgradeCharacter, MetaTutorialSteps.GetNewCharacterFromTR,
        MetaTutorialSteps.ChangeCharacter, MetaTutorialSteps.GetFreeReward, MetaTutorialSteps.FirstAbilityOptionSelect,
    ];

    public MetaTutorialSteps LastHardMetaTutorialStep => MetaTutorialSteps.ChangeCharacter;
}

/// <summary>The player's progress in the lobby tutorial, as stored on the server.</summary>
public interface IMetaTutorialStateModel : IReactiveObject<IMetaTutorialStateModel>, IDisposable
{
    bool IsTutorialFinished { get; }

    /// <summary>Whether a step is running.</summary>
    bool IsTutorialActive { get; set; }

    bool IsHardTutorialFinished { get; }

    void Initialize(IUserProfileController profile);
}

public sealed partial class MetaTutorialStateModel(IMetaTutorialManagerConfig config) : ReactiveObject<IMetaTutorialStateModel>, IMetaTutorialStateModel
{
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial bool IsTutorialFinished { get; private set; }

    [Observable] public partial bool IsTutorialActive { get; set; }

    [Observable] public partial bool IsHardTutorialFinished { get; private set; }

    public void Initialize(IUserProfileController profile)
    {
        // Checked before Dispose, so a null profile leaves the existing subscriptions untouched.
        ArgumentNullException.ThrowIfNull(profile);
        // Ends the subscriptions to an earlier profile; otherwise that one could still overwrite
        // the flags after a second call.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        profile.When(profile => profile.SavedMetaTutorialScenarios).Subscribe(_ => Update(profile)).AddTo(_compositeDisposable);
        profile.When(profile => profile.IsMetaTutorialSkipped).Subscribe(_ => Update(profile)).AddTo(_compositeDisposable);
        // Sets the flags at once instead of waiting for the profile's next change.
        Update(profile);
    }

    /// <summary>
    /// Ends the subscriptions but keeps the last flags. The model can be initialized again
    /// afterwards.
    /// </summary>
    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    private void Update(IUserProfileController profile)
    {
        var saved = profile.SavedMetaTutorialScenarios;
        // Looks for the last step alone, not for all of them. With 4 saved, the hard part is
        // finished and the tutorial isn't; with 6 saved, or after a skip, both are finished.
        IsTutorialFinished = profile.IsMetaTutorialSkipped || saved.Contains((int)config.AvailableOrderedMetaTutorialSteps[^1]);
        IsHardTutorialFinished = IsTutorialFinished || saved.Contains((int)config.LastHardMetaTutorialStep);
    }
}
