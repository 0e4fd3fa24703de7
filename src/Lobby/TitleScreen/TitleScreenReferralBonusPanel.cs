using Lobby.Referral;
using Screens.Storage;

namespace Lobby.TitleScreen;

/// <summary>Whether there are rewards for invited players.</summary>
public sealed partial class TitleScreenReferralBonusSubModel(IUserProfileController profile, ILogger log)
    : SubModelBase<TitleScreenReferralBonusSubModel>(log)
{
    [Observable] public partial bool HaveUnclaimedRewards { get; private set; }

    protected override void OnInitialize() => profile.When(profile => profile.ReferralBonus).StartWith(profile.ReferralBonus)
        .Subscribe(entry => HaveUnclaimedRewards = entry?.OwnCodeActivations.Values.Any(static activation => !activation.IsReceived) == true)
        .AddTo(CompositeDisposable);
}

/// <summary>The button that opens the referral code. It has a marker until the player has opened it, and whenever there are rewards.</summary>
public sealed partial class TitleScreenReferralBonusSubViewModel(
    TitleScreenReferralBonusSubModel model, IUIManager uiManager, ILocalPlayerPrefs preferences, ILogger log)
    : SubViewModelBase<TitleScreenReferralBonusSubModel, TitleScreenReferralBonusSubViewModel>(model, log)
{
    // The screen that the button opens sets this key.
    private const string InfoShown = "ReferralInfoShown";

    [Observable] public partial bool IsAttentionMarkerActive { get; private set; }

    public void ClickHandler() => uiManager.ShowView<ReferralBonusViewModel>();

    protected override void OnInitialize() => Model.When(model => model.HaveUnclaimedRewards).StartWith(Model.HaveUnclaimedRewards)
        .Subscribe(UpdateAttentionMarker).AddTo(Model.CompositeDisposable);

    protected override void OnVisibilityChanged(bool isVisible)
    {
        if (isVisible)
            UpdateAttentionMarker(Model.HaveUnclaimedRewards);
    }

    private void UpdateAttentionMarker(bool haveUnclaimedRewards) =>
        IsAttentionMarkerActive = haveUnclaimedRewards || !preferences.GetBool(InfoShown);
}
