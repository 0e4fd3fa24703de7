/*
 * Feeds the title screen's panel for the selected game mode from the room's contexts, the profile
 * and the game mode controller. The sub-model subscribes to them in OnInitialize, and most changes
 * lead to UpdateTreasury, which recomputes the amounts, the count of multipliers and the reward
 * level together. The sub-view-model derives its labels, icons and fill values from these results.
 * Two markers need a reset: the one for new modes, which a click clears, and the blinking, whose
 * flag lives in the quest manager.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Lobby.GameModes;
using Lobby.Gifts;
using Lobby.Treasury;
using Screens.Formatting;
using Screens.Storage;

namespace Lobby.TitleScreen;

/// <summary>The selected game mode, and the contents of the treasury, from which matches pay their rewards.</summary>
public sealed partial class TitleScreenZoviGameModeSubModel(
    IRoomController roomController,
    IUserProfileController profile,
    IGameModeController gameModes,
    ILocalPlayerPrefs prefs,
    ILogger log) : SubModelBase<TitleScreenZoviGameModeSubModel>(log)
{
    // The preference key for the sum of the game modes that the player has seen.
    private const string SeenModes = "AvailableGmHashSum";

    /// <summary>
    /// Both contexts stay null until OnInitialize, which subscribes UpdateTreasury after it has
    /// found both, so that method uses them without a check.
    /// </summary>
    private ITreasuryContext? _treasury;
    private IZoviModeContext? _modes;
    private IBonusGiftContext? _gifts;

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int AmountOfMultiplesAvailable { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    /// <summary>Whether the player can watch a video to refill the treasury.</summary>
    [Observable] public partial bool IsAdvertisingVideoAvailable { get; private set; }

    [Observable] public partial bool IsNewGameModeAvailable { get; private set; }

    [Observable] public partial int PreviousGmHashSum { get; private set; }

    [Observable] public partial int CurrentGmHashSum { get; private set; }

    /// <summary>
    /// Stores the current sum for the next OnInitialize, and also in PreviousGmHashSum. Without the
    /// latter, the next change of the available modes would be compared with an outdated sum.
    /// </summary>
    public void ResetNewGameModeMarker()
    {
        IsNewGameModeAvailable = false;
        prefs.SetInt(SeenModes, CurrentGmHashSum);
        PreviousGmHashSum = CurrentGmHashSum;
    }

    protected override void OnInitialize()
    {
        var room = roomController.Room ?? throw new InvalidOperationException("There is no room");
        (_treasury, _modes) = (room.RequestContext<ITreasuryContext>(), room.RequestContext<IZoviModeContext>());
        _gifts = room.RequestContext<IBonusGiftContext>();
        // Without a treasury or modes, nothing is subscribed, and the properties keep their
        // defaults.
        if (_treasury is null || _modes is null)
            return;
        CompositeDisposable.Follow(_treasury, treasury => treasury.SecondsToRefill, seconds => SecondsToRefill = seconds);
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => UpdateAdvertisingData()).AddTo(CompositeDisposable);
        profile.When(profile => profile.Treasury).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        // The VIP pass is an input of GetSums, so the amounts can change while the treasury entry
        // stays the same.
        profile.When(profile => profile.Licences).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        gameModes.When(modes => modes.CurrentGameMode).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        _modes.When(modes => modes.ZoviGameModes).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        // Read before the subscription below, whose callback compares it with the current sum.
        PreviousGmHashSum = prefs.GetInt(SeenModes, 0);
        CompositeDisposable.Follow(gameModes, modes => modes.AvailableGameModes, modes =>
        {
            // Tutorial and newbie modes don't count as news. For example, modes with the values 3
            // and 5 add up to 8. When a mode with the value 7 joins them, the sum is 15, which
            // differs from the stored 8 and turns the marker on.
            CurrentGmHashSum = modes.Where(static mode => !mode.IsTutorialOrNewbieMode()).Sum(static mode => (int)mode);
            IsNewGameModeAvailable = PreviousGmHashSum != CurrentGmHashSum;
            UpdateTreasury();
        });
    }

    private void UpdateTreasury()
    {
        // Set before the checks, so that the name and icon follow the selection even without a
        // treasury entry.
        CurrentGameMode = gameModes.CurrentGameMode;
        if (profile.Treasury is not { } entry || _treasury!.TreasuryDef is not { } definition)
            return;
        // Levels are indexes from 0: with 3 definitions, 2 is the last valid level. Beyond that,
        // the previous amounts stay.
        if (entry.Level >= definition.Levels.Count)
        {
            Log.Error($"There is no treasury of level {entry.Level}");
            return;
        }
        (Krobles, KroblesCapacity, _, Bp, BpCapacity, _) = definition.GetSums(entry, profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
        UpdateAdvertisingData();
        AmountOfMultiplesAvailable = _modes!.ZoviGameModes.Values
            .Count(mode => !mode.IsHidden && gameModes.AvailableGameModes.Contains(mode.Mode) && entry.GameModes.GetValueOrDefault(mode.Mode));
        CurrentModeRewardLevel = definition.GetRewardLevel(entry, CurrentGameMode);
    }

    /// <summary>
    /// Room in one of the two resources is enough: with Bp at 100 of 100 and Krobles at 80 of 100,
    /// a remaining video is offered. Without a gift context, the result is false. Call this after
    /// the amounts have been updated.
    /// </summary>
    private void UpdateAdvertisingData() => IsAdvertisingVideoAvailable =
        _gifts?.HasVideoLeft(AdRewardPointCode.TreasuryRefill) == true && (Bp < BpCapacity || Krobles < KroblesCapacity);
}

public sealed partial class TitleScreenZoviGameModeSubViewModel(
    TitleScreenZoviGameModeSubModel model, ILogger log, ILocalizer localizer, IUIManager uiManager, IQuestManager questManager)
    : SubViewModelBase<TitleScreenZoviGameModeSubModel, TitleScreenZoviGameModeSubViewModel>(model, log)
{
    public string ModeNameLabel => Model.CurrentGameMode.HasTexts()
        ? localizer.Localize(Model.CurrentGameMode.ToTextKey("NAME"))
        : Model.CurrentGameMode.ToString();

    public string GameModeIcon => Model.CurrentGameMode.ToIcon();

    public bool IsMultiplyActive => Model.CurrentModeRewardLevel != IncreasedRewardLevel.None;

    public string? MultiplyIcon => IsMultiplyActive ? $"multiply_{(int)Model.CurrentModeRewardLevel}" : null;

    /// <summary>
    /// The cast avoids an integer division, which would turn 50 of 200 into 0 instead of 0.25.
    /// Math.Max prevents a division by zero while the capacity is still 0.
    /// </summary>
    public float ProgressBarKrobleFillValue => (float)Model.Krobles / Math.Max(1, Model.KroblesCapacity);

    public float ProgressBarBattlePointFillValue => (float)Model.Bp / Math.Max(1, Model.BpCapacity);

    public bool IsNotificationActive => Model.AmountOfMultiplesAvailable > 0 || Model.IsNewGameModeAvailable;

    public bool IsNewGameModeAvailable => Model.IsNewGameModeAvailable;

    public string ButtonStates => IsNewGameModeAvailable ? "Highlighted-State" : "Default-State";

    /// <summary>Whether the button blinks, since a quest has selected the mode.</summary>
    [Observable] public partial bool LaunchBlink { get; private set; }

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerLabel => $"{localizer.Localize("REFILL_TIMER_SMALL_LABEL")} {Model.SecondsToRefill.SecondsToUIFormat(localizer)}";

    public bool IsAdvertisingButtonAvailable => Model.IsAdvertisingVideoAvailable;

    public void AdvertisingButtonClickHandler() => uiManager.ShowTreasury();

    public void ZoviGameModeClickHandler()
    {
        uiManager.ShowView<ZoviModeSelectViewModel>();
        Model.ResetNewGameModeMarker();
    }

    /// <summary>
    /// Clears the flag at its source. The subscription in OnInitialize then sets LaunchBlink to
    /// false.
    /// </summary>
    public void OnBlinkFinished() => questManager.WasModeSmartSelected = false;

    protected override void OnInitialize() =>
        questManager.When(quests => quests.WasModeSmartSelected).Subscribe(wasSelected => LaunchBlink = wasSelected).AddTo(Model.CompositeDisposable);

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (!isFocused)
            OnBlinkFinished();
    }

    /// <summary>
    /// The quest manager keeps the flag beyond the life of this view model, so a later panel would
    /// blink if it stayed set.
    /// </summary>
    protected override void OnDispose() => OnBlinkFinished();
}
