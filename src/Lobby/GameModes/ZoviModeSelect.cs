/*
 * Runs the screen on which the player picks a game mode and sees how much the treasury can still
 * pay. The model rebuilds the cards whenever the controller's slots change, and recomputes the
 * treasury's amounts from the profile, its licences and the treasury definition. It also drives
 * the rewarded video that refills the treasury: the video calls Claim, and the confirmed claim
 * reaches the view model through AdvertisingVideoWatched. The view model formats these numbers,
 * binds the cards and opens the related views. The model has to be initialized first, since the
 * view model subscribes to streams that are created there.
 */
using System.Globalization;
using Client.Events.Analytics;
using Client.Platform;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.Modes;
using Lobby.Championships;
using Lobby.Gifts;
using Lobby.Shop;
using Lobby.Treasury;
using Screens.Formatting;

namespace Lobby.GameModes;

/// <summary>The game modes to choose from, and the treasury from which matches pay their rewards.</summary>
public sealed partial class ZoviModeSelectModel(
    IRoomController roomController,
    IPrivateUserProfileData user,
    IUserProfileController profile,
    IUIManager uiManager,
    IAdvertisingManager advertising,
    IGameModeController gameModes,
    IVipPassInfo vipPassInfo,
    ModelCollection<ZoviModeItemModel> cards,
    ILogger log) : ModelBase<ZoviModeSelectModel>(log)
{
    private ITreasuryContext? _treasury;
    private IBonusGiftContext? _gifts;
    private IZoviModeContext? _modes;
    /// <summary>
    /// This and the subject below are created in OnInitialize, so the members that use them must
    /// not be called before it.
    /// </summary>
    private RewardedVideo _video = null!;
    private ISubject<bool> _advertisingVideoWatched = null!;

    [Observable] public partial int TreasuryLevel { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int KroblesRefillAmount { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int BpRefillAmount { get; private set; }

    [Observable] public partial bool IsAdvertisingVideoAvailable { get; private set; }

    /// <summary>How many videos per day refill the treasury, or 0 without a limit.</summary>
    [Observable] public partial int AdsDailyViewsCount { get; private set; }

    /// <summary>How many of these videos the player has watched today.</summary>
    [Observable] public partial int UsedCount { get; private set; }

    /// <summary>Whether a championship is running. Only then does the shop sell larger treasuries.</summary>
    [Observable] public partial bool IsChampionshipActive { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    [Observable] public partial bool IsTutorialGameMode { get; private set; }

    /// <summary>Whether to show the button for the developer mode.</summary>
    public bool IsDevButtonShowed => user.UserRole is UserRoleCode.Moderator or UserRoleCode.Admin;

    public ModelCollection<ZoviModeItemModel> GameModes => cards;

    /// <summary>
    /// An index into the list of cards, scheduled ones included, and not the index of a slot. It is
    /// -1 if no card matches.
    /// </summary>
    [Observable] public partial int CurrentCard { get; private set; }

    /// <summary>Emits when the server has refilled the treasury after a video.</summary>
    public IObservable<bool> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingVideoError => _video.Failed;

    public void ShowAdvertisingVideo() => _video.Show();

    public bool IsReadyToShowVipPassOffer() => _gifts?.IsReadyToShowVipPassOffer() == true;

    /// <summary>
    /// Selects a mode without going through a card, as the developer button does. The subscription
    /// is not tied to the model's lifetime, so the reply may come after the screen has closed. The
    /// IsInitialized check then keeps it from closing another view, while errors are still shown.
    /// </summary>
    public void SetGameMode(GameModeCode mode) => _modes?.SelectGameMode(mode).Subscribe(
        status =>
        {
            if (status != StatusCode.Ok)
                uiManager.NonCriticalErrorNotification();
            else if (IsInitialized)
                uiManager.CloseLastView();
        },
        error =>
        {
            Log.Error("Unable to change Zovi Game Mode", error);
            uiManager.NonCriticalErrorNotification();
        });

    protected override void OnInitialize()
    {
        // Created before the video, whose Claim callback leads to an emission on it.
        _advertisingVideoWatched = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        _video = new RewardedVideo(advertising, GameEventAdEx.Placement.Treasury, ScreenType.ModeSelectionScreen, ActionName.TopUp50Percent, Claim)
            .AddTo(CompositeDisposable);
        // The contexts are fetched before the subscriptions below because the handlers read these
        // fields: UpdateTreasury returns early without a treasury, and UpdateAdvertisingData
        // without gifts.
        _treasury = roomController.Room?.RequestContext<ITreasuryContext>();
        _gifts = roomController.Room?.RequestContext<IBonusGiftContext>();
        _modes = roomController.Room?.RequestContext<IZoviModeContext>();
        CompositeDisposable.Follow(gameModes, modes => modes.GameModeSlots, UpdateGameModeSlots);
        CompositeDisposable.Follow(profile, profile => profile.Treasury, _ => UpdateTreasury());
        // The amounts depend on the VIP pass licence as well as on the treasury, so a change of
        // licences recomputes them too.
        profile.When(profile => profile.Licences).Subscribe(_ => UpdateTreasury()).AddTo(CompositeDisposable);
        // StartWith supplies the present value, so the timer does not have to wait for the first
        // change.
        _treasury?.When(treasury => treasury.SecondsToRefill).StartWith(_treasury.SecondsToRefill).Subscribe(seconds => SecondsToRefill = seconds)
            .AddTo(CompositeDisposable);
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => UpdateAdvertisingData()).AddTo(CompositeDisposable);
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is { } championships)
            CompositeDisposable.Follow(championships, context => context.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
        CompositeDisposable.Follow(vipPassInfo, info => info.IsVipPassActive, isActive => IsVipPassActive = isActive);
        CompositeDisposable.Follow(profile, profile => profile.IsOnboardInProgress, isInProgress => IsTutorialGameMode = isInProgress);
    }

    protected override void OnDispose() => cards.Clear();

    private void UpdateGameModeSlots(IReadOnlyList<GameModeSlotDto> slots)
    {
        // The list is rebuilt from scratch instead of being merged, so card models do not survive
        // an update of the slots. Code outside should not hold on to a card.
        cards.Clear();
        foreach (var slot in slots)
        {
            // The slot is handed over as an argument, which lets the lambda be static and capture
            // nothing.
            cards.AddNew(slot, static (slot, card) => card.InitializeFromData(slot));
            // Without this flag a slot shows only its current mode. With it, the scheduled modes
            // follow directly after the current one, which sets the order of the cards.
            if (!slot.ShowAllGameModes)
                continue;
            foreach (var scheduled in (slot.NextModes ?? []).OfType<GameModeSlotScheduleItemDto>())
                cards.AddNew((slot, scheduled), static (data, card) => card.InitializeFromData(data.slot, data.scheduled));
        }
        // Scheduled cards are skipped because a mode can be scheduled in one slot and current in
        // another. If slot 0 has mode A with B scheduled and slot 1 has B now, the cards are A, B,
        // B, and selecting B gives index 2, not 1.
        CurrentCard = cards.ToList().FindIndex(card => !card.IsGameModeScheduled && card.Mode == gameModes.CurrentGameMode);
    }

    private void UpdateTreasury()
    {
        // Until both the definition and the profile's treasury are there, the earlier values stay
        // in place.
        if (_treasury?.TreasuryDef is not { } definition || profile.Treasury is not { } entry)
            return;
        // Levels count from zero, so with 5 levels the valid ones are 0 to 4. A higher level, such
        // as one missing from the client's definitions, is logged and leaves the shown amounts as
        // they were.
        if (entry.Level >= definition.Levels.Count)
        {
            Log.Error($"There is no treasury of level {entry.Level}");
            return;
        }
        TreasuryLevel = entry.Level;
        (Krobles, KroblesCapacity, KroblesRefillAmount, Bp, BpCapacity, BpRefillAmount) =
            definition.GetSums(entry, profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
        // Has to follow the sums, because the availability of the video is decided by comparing
        // the new amounts with their capacities.
        UpdateAdvertisingData();
    }

    private void UpdateAdvertisingData()
    {
        if (_gifts is null)
            return;
        AdsDailyViewsCount = _gifts.GetAdvertisingPointDailyViewsCount(AdRewardPointCode.TreasuryRefill);
        UsedCount = _gifts.GetUsedCount(AdRewardPointCode.TreasuryRefill);
        // A video is offered only if one is left and at least one resource has room. With 100 of
        // 100 battle points and 40 of 80 krobles it is offered; with both full it is not.
        IsAdvertisingVideoAvailable = _gifts.HasVideoLeft(AdRewardPointCode.TreasuryRefill) && (Bp < BpCapacity || Krobles < KroblesCapacity);
    }

    /// <summary>
    /// The video calls this with its id. The gifts context requests the rewards, and the callback
    /// passed to OnClaiming is what makes AdvertisingVideoWatched emit.
    /// </summary>
    private void Claim(string videoId)
    {
        if (_gifts is not null)
            _video.OnClaiming(_gifts.GetAdvertisingVideoRewards(videoId), () => _advertisingVideoWatched.OnNext(true), Log);
    }
}

public sealed partial class ZoviModeSelectViewModel(
    ZoviModeSelectModel model,
    ViewModelCollection<ZoviModeItemViewModel, ZoviModeItemModel> cards,
    ITopControlsController topControls,
    IVisualUserProfile visualProfile,
    IUIManager uiManager,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<ZoviModeSelectModel, ZoviModeSelectViewModel>(model, log)
{
    /// <summary>
    /// Set by the callback given to ShowTreasury and consumed in OnFocusedChanged, so that the
    /// treasury is reopened once.
    /// </summary>
    private bool _returnsToTreasury;

    public ViewModelCollection<ZoviModeItemViewModel, ZoviModeItemModel> GameModes => cards;

    /// <summary>The index of the card with the selected mode.</summary>
    public int CurrentCard => Model.CurrentCard;

    /// <summary>Whether to show the player's krobles, because a card has a reward whose krobles fly there.</summary>
    [Observable] public partial bool IsPurseShown { get; private set; }

    [Observable] public partial int PurseAmount { get; private set; }

    /// <summary>
    /// Levels are stored from zero but shown from one, so level 0 reads "1".
    /// </summary>
    public string TreasuryLevelLabel => (Model.TreasuryLevel + 1).ToString(CultureInfo.InvariantCulture);

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerValueLabel => Model.SecondsToRefill.SecondsToUIFormat(localizer);

    public string CurrentBattlePointLabel => ToLabel(Model.Bp);

    public string BattlePointCapacityLabel => $"/{Model.BpCapacity.ToString(CultureInfo.InvariantCulture)}";

    public float ProgressBarBattlePointFillValue => Fill(Model.Bp, Model.BpCapacity);

    /// <summary>The fill amount after the next refill, or after a video, which refills half of the capacity.</summary>
    public float ProgressBarBattlePointRefillValue =>
        Fill(Model.Bp + (Model.IsAdvertisingVideoAvailable ? Model.BpCapacity * 0.5f : Model.BpRefillAmount), Model.BpCapacity);

    public string CurrentKrobleLabel => ToLabel(Model.Krobles);

    public string KrobleCapacityLabel => $"/{Model.KroblesCapacity.ToString(CultureInfo.InvariantCulture)}";

    public float ProgressBarKrobleFillValue => Fill(Model.Krobles, Model.KroblesCapacity);

    /// <inheritdoc cref="ProgressBarBattlePointRefillValue"/>
    public float ProgressBarKrobleRefillValue =>
        Fill(Model.Krobles + (Model.IsAdvertisingVideoAvailable ? Model.KroblesCapacity / 2 : Model.KroblesRefillAmount), Model.KroblesCapacity);

    public bool IsAdvertisingVideoAvailable => Model.IsAdvertisingVideoAvailable;

    public string TreasuryAdDescription => string.Format(
        CultureInfo.InvariantCulture, localizer.Localize("TREASURY_AD_DESCRIPTION"), Model.UsedCount, Model.AdsDailyViewsCount);

    public bool IsDevButtonShowed => Model.IsDevButtonShowed;

    public bool IsChampionshipActive => Model.IsChampionshipActive;

    public bool IsVipPassActive => Model.IsVipPassActive;

    public bool IsVipPassOfferVisible => !IsVipPassActive && !Model.IsTutorialGameMode;

    /// <summary>
    /// Also used by OnFocusedChanged to reopen the treasury. Passing the callback again lets the
    /// player go from the treasury to another view and back repeatedly.
    /// </summary>
    public void TreasuryClickHandler() => uiManager.ShowTreasury(() => _returnsToTreasury = true);

    public void ShowAdvertisingVideo() => Model.ShowAdvertisingVideo();

    public void ShopClickHandler() => uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(ClientStoreGroupType.Bonuses);

    public void VipPassClickHandler() => uiManager.ShowView<VipPassViewModel>();

    public void DevButtonClickHandler() => Model.SetGameMode(GameModeCode.DevMode);

    protected override void OnInitialize()
    {
        cards.Bind(Model.GameModes);
        // Evaluated once, after binding has created the cards. The purse therefore stays visible
        // after the player has claimed the reward, while its amount keeps following the stream
        // below.
        IsPurseShown = cards.Any(static card => card.HasReward);
        visualProfile.GetResourceValueStream(ResourceType.Krobles).Subscribe(amount => PurseAmount = amount).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoWatched.Subscribe(_ =>
        {
            var refill = uiManager.ShowView<TreasuryAdRewardViewModel, TreasuryAdRewardModel>();
            // The offer is made after the reward view has been opened and receives that view, so
            // the order of these two steps must stay.
            if (Model.IsReadyToShowVipPassOffer())
                uiManager.OfferVipPass(refill);
        }).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
        // Lists just the modes that can be played now, by the same rule as IsOpen on a card.
        new GameViewEventZoviModeSelectViewAppear(
            [.. Model.GameModes.Where(static card => card.IsGameModeAvailable && !card.IsGameModeScheduled).Select(static card => (int)card.Mode)]).Publish();
    }

    /// <summary>Reopens the treasury when the player returns from the shop or the VIP pass that was opened there.</summary>
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (!isFocused)
            return;
        // Applied on every return of focus, before the flag is checked, because another view may
        // have set the controls differently.
        topControls.SetState(TopControlsState.TrophyRoadState);
        if (!_returnsToTreasury)
            return;
        // Cleared before the treasury opens. Otherwise the next return of focus would open it
        // again, even if the player had simply closed it.
        _returnsToTreasury = false;
        TreasuryClickHandler();
    }

    /// <summary>
    /// Releases the bound view models only; the model clears the cards themselves in its own
    /// OnDispose.
    /// </summary>
    protected override void OnDispose() => cards.Unbind();

    /// <summary>
    /// The lower bound of 1 avoids a division by zero while the capacity is still 0, so 0 of 0
    /// gives 0. The result is not capped: 80 of 100 with a video's 50 added gives 1.3, so the view
    /// has to accept values above 1.
    /// </summary>
    private static float Fill(float amount, int capacity) => amount / Math.Max(1, capacity);

    /// <summary>
    /// An amount of 0 is replaced by a coloured text instead of a digit, so the label is not always
    /// a number and must not be parsed.
    /// </summary>
    private string ToLabel(int amount) =>
        amount < 1 ? $"<color=#DF0546>{localizer.Localize("EMPTY_LABEL")}" : amount.ToString(CultureInfo.InvariantCulture);
}
