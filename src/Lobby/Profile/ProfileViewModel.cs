/*
 * Turns the profile models into labels, sprites and click handlers for the profile windows. The
 * shared base class formats the figures, ProfileViewModel adds the buttons of the own profile, and
 * OtherProfileViewModel adds a second set of labels with the own figures. Labels are computed from
 * the model on each read and hold no state. Each derived class must bind UserBadges in its own
 * OnInitialize, since the base class only declares the property.
 */
using System.ComponentModel;
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Platform;
using Client.Profile.Badges;
using Client.Server;
using Client.Skeletons;
using Lobby.Gifts;
using Lobby.Referral;
using Lobby.Settings;
using Screens.Formatting;
using Screens.Storage;

namespace Lobby.Profile;

/// <summary>The members that the profile cards of all players share.</summary>
public interface IProfileCard : INotifyPropertyChanged
{
    UserBadgesSubViewModel? UserBadges { get; }

    string NameLabel { get; }

    string ProfileIdLabel { get; }

    /// <summary>Whether to show the player's id. Those of bots are negative, and aren't shown.</summary>
    bool HasProfileId { get; }

    string? PlayerAvatarSprite { get; }

    string CountryFlagSprite { get; }

    string CharactersCountLabel { get; }

    string BattlesCountLabel { get; }

    string VictoriesCountLabel { get; }

    string TrophiesCountLabel { get; }

    void CopyProfileIdClickHandler();
}

public abstract partial class ProfileViewModelBase<TModel, TSelf>(
    TModel model,
    IUIManager uiManager,
    ILocalizer localizer,
    IVellumAppAdapter clipboard,
    IChampionshipLeaguesSpriteSettings leaguePictures,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ViewModelWithSubViewModelBase<TModel, TSelf>(model, subViewModelFactory, log), IProfileCard
    where TModel : ProfileModelBase<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    [Observable] public partial UserBadgesSubViewModel? UserBadges { get; protected set; }

    public string NameLabel => Model.Name;

    /// <summary>
    /// Plain digits without group separators, as CopyProfileIdClickHandler puts the same text on
    /// the clipboard.
    /// </summary>
    public string ProfileIdLabel => Model.ProfileId.ToStringInvariant("D");

    /// <summary>
    /// Also false for 0, the value that the model has before it receives a player's data.
    /// </summary>
    public bool HasProfileId => Model.ProfileId > 0;

    public string? PlayerAvatarSprite => PlayerPictures.GetAvatar(Model.AvatarId);

    public string CountryFlagSprite => PlayerPictures.GetFlag(Model.CountryCode);

    public string CharactersCountLabel => FormatCharacters(Model.Figures);

    public string BattlesCountLabel => Model.Figures.BattlesCount.ToStringInvariant();

    public string VictoriesCountLabel => FormatVictories(Model.Figures);

    public string TrophiesCountLabel => Model.Figures.TrophiesCount.ToStringInvariant();

    /// <summary>
    /// Leagues count from 0 in the data but from 1 on the screen, so league 0 is shown as "1".
    /// </summary>
    public string LeagueId => (Model.Figures.MaxLeague + 1).ToStringInvariant();

    /// <summary>
    /// The key uses the number from the data, without the shift of LeagueId: for MaxLeague 3,
    /// LeagueId is "4" but the key is LEAGUE_3_HEADER.
    /// </summary>
    public string LeagueLabel => localizer.Localize($"LEAGUE_{Model.Figures.MaxLeague.ToStringInvariant()}_HEADER");

    public string LeagueSprite => leaguePictures.GetSpriteNameForLeague(Model.Figures.MaxLeague);

    /// <summary>
    /// Lets derived classes use the manager that this class already holds, instead of capturing
    /// their own constructor parameter a second time.
    /// </summary>
    protected IUIManager UIManager => uiManager;

    public void CopyProfileIdClickHandler()
    {
        clipboard.SystemCopyBuffer = ProfileIdLabel;
        uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_PROFILE_COPIED"), isGoodNews: true);
    }

    /// <summary>
    /// Takes the figures as a parameter, so that OtherProfileViewModel can format both players
    /// alike. With 12 of 40 characters, the result is "12/40".
    /// </summary>
    protected string FormatCharacters(PlayerFigures figures) =>
        $"{figures.UnlockedCharacters.ToStringInvariant()}/{Model.TotalCharactersCount.ToStringInvariant()}";

    /// <summary>
    /// The share of victories with one decimal: 7 of 40 matches give 700 / 40 = 17.5, so "17.5%"
    /// before the number is localized. The factor 100f makes this a float division, as integers
    /// would lose the decimal. The pattern keeps 0 matches from being a divisor and shows a plain
    /// "0%" when there are no victories.
    /// </summary>
    protected string FormatVictories(PlayerFigures figures) => figures is { BattlesCount: > 0, VictoriesCount: > 0 }
        ? $"{localizer.LocalizeNumber((figures.VictoriesCount * 100f / figures.BattlesCount).ToStringInvariant("F1"))}%"
        : "0%";
}

/// <summary>The player's own profile, with the buttons to change it.</summary>
public sealed partial class ProfileViewModel(
    ProfileModel model,
    IUIManager uiManager,
    ILocalizer localizer,
    IVellumAppAdapter clipboard,
    IChampionshipLeaguesSpriteSettings leaguePictures,
    ITopControlsController topControls,
    ILocalPlayerPrefs preferences,
    GameConfig server,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ProfileViewModelBase<ProfileModel, ProfileViewModel>(model, uiManager, localizer, clipboard, leaguePictures, subViewModelFactory, log)
{
    // The button in the lobby reads this key too.
    private const string PromocodeShown = "ReferalPromocodeShown";

    /// <summary>
    /// Only feeds the label. Whether championships are unlocked comes from the profile's available
    /// features, so changing this number doesn't move the threshold itself.
    /// </summary>
    private const int ChampionshipToUnlocked = 150;

    public bool IsChampionshipUnlocked => Model.IsChampionshipUnlocked;

    public string ChampionshipToUnlockedValue => ChampionshipToUnlocked.ToStringInvariant();

    /// <summary>Whether to offer the screen with the referral code, which friends can't use on a local server.</summary>
    public bool IsShareAvailable => Model.IsShareAvailable && !server.IsAlone;

    /// <summary>
    /// A copy of the stored preference that the view can observe. It is loaded on initialization
    /// and set along with the preference when the promo code window opens.
    /// </summary>
    [Observable] public partial bool IsPromocodePopupWasShown { get; private set; }

    public void CloseClickHandler() => CloseScreen();

    public void ChangeAvatarClickHandler() => UIManager.ShowView<ChangeAvatarViewModel>();

    /// <summary>Opens the screen with the player's referral code.</summary>
    public void InviteClickHandler()
    {
        // Closes this window first, because the screen opens below it.
        CloseScreen();
        UIManager.ShowView<ReferralBonusViewModel>();
    }

    public void SettingsClickHandler() => UIManager.ShowView<SettingsViewModel>();

    public void ChangeNameClickHandler() => UIManager.ShowView<RegistrationViewModel>();

    public void OpenPromoCodeClickHandler()
    {
        // The property updates the open window at once, and the preference keeps the state for the
        // next time. Both are needed, because the preference is read only on initialization.
        IsPromocodePopupWasShown = true;
        preferences.SetBool(PromocodeShown, true);
        UIManager.ShowView<PromocodeViewModel>();
    }

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        IsPromocodePopupWasShown = preferences.GetBool(PromocodeShown);
        // The id can be read right away, since ProfileModel takes it from the own profile when it
        // initializes.
        new GameViewEventProfileScreenAppear(Model.ProfileId).Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // Set on each gain of focus, so the top controls are also right again after a window above
        // this one has closed. Nothing is restored on loss: the next focused window sets its own
        // state.
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }
}

/// <summary>The profile of another player, with the own statistics for comparison.</summary>
/// <example><code>uiManager.ShowView&lt;OtherProfileViewModel, OtherProfileModel&gt;()?.InitializeFromData(player);</code></example>
public sealed partial class OtherProfileViewModel(
    OtherProfileModel model,
    IUIManager uiManager,
    ILocalizer localizer,
    IVellumAppAdapter clipboard,
    IChampionshipLeaguesSpriteSettings leaguePictures,
    ITopControlsController topControls,
    ISubViewModelFactory subViewModelFactory,
    ILogger log)
    : ProfileViewModelBase<OtherProfileModel, OtherProfileViewModel>(model, uiManager, localizer, clipboard, leaguePictures, subViewModelFactory, log)
{
    /// <summary>
    /// The Self labels use the same formatting as their counterparts in the base class, so that the
    /// two players' figures can be compared side by side. Change both together.
    /// </summary>
    public string SelfCharactersCountLabel => FormatCharacters(Model.Self);

    public string SelfBattlesCountLabel => Model.Self.BattlesCount.ToStringInvariant();

    public string SelfVictoriesCountLabel => FormatVictories(Model.Self);

    public string SelfTrophiesCountLabel => Model.Self.TrophiesCount.ToStringInvariant();

    /// <summary>
    /// Shifted by 1 like LeagueId, so both leagues count from 1.
    /// </summary>
    public string SelfMaxLeagueLabel => (Model.Self.MaxLeague + 1).ToStringInvariant();

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.UserBadges, viewModel => viewModel.UserBadges);
        // The model gets its id from InitializeFromData, which callers run after the view is
        // shown. Publishing follows the property for that reason, as the id would still be 0 here.
        Model.When(model => model.ProfileId).Subscribe(static id => new GameViewEventProfileScreenAppear(id).Publish()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.TrophyRoadState);
    }
}
