using Lobby.Referral;
using Screens.Storage;

namespace Lobby.TitleScreen;

/// <summary>Whether a friend has brought something.</summary>
public sealed partial class TitleScreenReferralBonusSubModel(IUserProfileController profile, ILogger log)
    : SubModelBase<TitleScreenReferralBonusSubModel>(log)
{
    [Observable] public partial bool HaveUnclaimedRewards { get; private set; }

    protected override void OnInitialize() => profile.When(profile => profile.ReferralBonus).StartWith(profile.ReferralBonus)
        .Subscribe(entry => HaveUnclaimedRewards = entry?.OwnCodeActivations.Values.Any(static activation => !activation.IsReceived) == true)
        .AddTo(CompositeDisposable);
}

/// <summary>Leads to the code for friends. It wears a dot until somebody has looked there, and whenever a present waits.</summary>
public sealed partial class TitleScreenReferralBonusSubViewModel(
    TitleScreenReferralBonusSubModel model, IUIManager uiManager, ILocalPlayerPrefs preferences, ILogger log)
    : SubViewModelBase<TitleScreenReferralBonusSubModel, TitleScreenReferralBonusSubViewModel>(model, log)
{
    // Set by the screen that it leads to.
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
