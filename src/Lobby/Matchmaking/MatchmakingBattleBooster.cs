/*
 * Holds the state of one booster in the queue and turns it into labels, flags and clicks for the
 * view. InitializeFromData must run first, as it fills the model and creates the subject for
 * requests. A click in the view model either asks the model to emit a request or shows a message
 * that the currency is short. The model doesn't change its own state on a request: whoever handles
 * ActivateRequest has to apply the outcome through ChangeState, SetAvailableCount and Pending.
 */
using System.Globalization;
using Client.App.Notices;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;

namespace Lobby.Matchmaking;

/// <param name="ResourceCount">The number of these boosters that the player owns.</param>
/// <param name="IsActivated">Whether the booster is active in the next match.</param>
public readonly record struct MatchmakingBattleBoosterData(BattleBoosterType BattleBoosterType, int ResourceCount, bool IsActivated);

/// <summary>A booster for the next match, which the player owns or buys in the queue.</summary>
public sealed partial class MatchmakingBattleBoosterModel(IRxFacade rxFacade, ILogger log) : ModelBase<MatchmakingBattleBoosterModel>(log)
{
    /// <summary>
    /// Null until OnInitialize creates it, so ActivateRequest and UseBattleBooster can only be used
    /// after initialisation.
    /// </summary>
    private ISubject<(MatchmakingBattleBoosterModel Booster, bool IsActivate)>? _activateRequest;

    public enum State
    {
        Idle = 0,
        Activated = 1,
    }

    [Observable] public partial BattleBoosterType BattleBoosterType { get; private set; }

    [Observable] public partial int Multiplier { get; private set; }

    [Observable] public partial int Price { get; private set; }

    [Observable] public partial State CurrentState { get; private set; }

    [Observable] public partial GoodDef? GoodDef { get; private set; }

    /// <summary>The number of boosters left, without the active one.</summary>
    [Observable] public partial int AvailableCount { get; private set; }

    /// <summary>
    /// Matters only for a purchase: a click on an owned or active booster goes through regardless.
    /// </summary>
    [Observable] public partial bool NotEnoughResources { get; set; }

    /// <summary>
    /// While true, clicks are ignored, which keeps a second request from being sent before the
    /// first is answered.
    /// </summary>
    [Observable] public partial bool Pending { get; set; }

    public IObservable<(MatchmakingBattleBoosterModel Booster, bool IsActivate)> ActivateRequest => _activateRequest!;

    public void InitializeFromData(MatchmakingBattleBoosterData data, GoodDef goodDef)
    {
        ArgumentNullException.ThrowIfNull(goodDef);
        Initialize();
        // An active booster is part of ResourceCount, so one is taken off for the number left. A
        // count of 3 with an active booster gives Activated and 2 left. A count of 0 is treated as
        // idle, even if the data says activated.
        var isInUse = data is { ResourceCount: > 0, IsActivated: true };
        ChangeState(isInUse ? State.Activated : State.Idle);
        SetAvailableCount(isInUse ? data.ResourceCount - 1 : data.ResourceCount);
        BattleBoosterType = data.BattleBoosterType;
        // Types without a multiplier get 0, which BonusLabel shows as empty text.
        Multiplier = data.BattleBoosterType switch
        {
            BattleBoosterType.KroblesPercentLvl1 => 2,
            BattleBoosterType.KroblesPercentLvl2 => 5,
            BattleBoosterType.KroblesPercentLvl3 => 10,
            _ => 0,
        };
        Price = goodDef.CurrencyAmount;
        GoodDef = goodDef;
    }

    /// <summary>
    /// The flag is the wanted change, not the current state: true asks to activate an idle booster,
    /// false to give an active one back.
    /// </summary>
    public void UseBattleBooster() => _activateRequest!.OnNext((this, CurrentState == State.Idle));

    public void ChangeState(State state) => CurrentState = state;

    /// <summary>
    /// Negative counts become 0, so the checks for owned and buyable boosters only have to tell 0
    /// from more.
    /// </summary>
    public void SetAvailableCount(int count) => AvailableCount = Math.Max(0, count);

    public override string ToString() => $"Cur: {CurrentState}, Type: {BattleBoosterType}";

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _activateRequest = rxFacade.CreateSubject<(MatchmakingBattleBoosterModel, bool)>();
        // The subject belongs to the model and is disposed together with its other subscriptions.
        CompositeDisposable.Add(_activateRequest);
    }
}

public sealed partial class MatchmakingBattleBoosterViewModel(
    ILocalizer localizer, IUIManager uiManager, MatchmakingBattleBoosterModel model, ILogger log)
    : ViewModelBase<MatchmakingBattleBoosterModel, MatchmakingBattleBoosterViewModel>(model, log)
{
    private const string Plus = "TOOLTIP_MULTIPLY_KROBLE_PLUS_PERCENTAGE";
    private const string Insurance = "TOOLTIP_MULTIPLY_KROBLE_INSURANCE";

    public string BattleBoosterSprite => IsInsuranceBooster ? "Icons-icon_multiply_insurance_mini" : "Icons-icon_kroble";

    public string AvailableCountLabel => Model.AvailableCount.ToString(CultureInfo.InvariantCulture);

    public bool IsAvailableCountActive => Model.AvailableCount > 0;

    public string PriceLabel => Model.Price.ToString(CultureInfo.InvariantCulture);

    public string BonusLabel => Model.Multiplier < 1 ? "" : $"<size=70%>x</size>{Model.Multiplier}";

    public bool IsInsuranceBooster => Model.BattleBoosterType.IsInsurance();

    public string TooltipHeaderLabel => localizer.Localize(IsInsuranceBooster ? $"{Insurance}_HEADER" : $"{Plus}_HEADER");

    /// <summary>
    /// Only the message for multipliers has a placeholder to fill, so the insurance text is
    /// returned as it is.
    /// </summary>
    public string TooltipMessageLabel => IsInsuranceBooster
        ? localizer.Localize($"{Insurance}_MESSAGE")
        : string.Format(CultureInfo.InvariantCulture, localizer.Localize($"{Plus}_MESSAGE"), Model.Multiplier);

    /// <summary>Says in a few words what the booster brings, or that a click gives it back.</summary>
    public string PurposeLabel => IsBoosterReceived
        ? localizer.Localize("MATCHMAKING_BOOSTER_GIVE_BACK")
        : IsInsuranceBooster
            ? string.Format(
                CultureInfo.InvariantCulture,
                localizer.Localize("MATCHMAKING_BOOSTER_INSURANCE"),
                BaseDataFacade.Instance.BattleBoosterModel.GetInsuredKrobles(mostKrobles: 0))
            : string.Format(CultureInfo.InvariantCulture, localizer.Localize("MATCHMAKING_BOOSTER_KROBLES"), Model.Multiplier);

    public bool IsButtonWaitAnswer => Model.Pending;

    public bool IsBoosterAvailable => !Model.Pending;

    public bool IsBoosterReceived => Model.CurrentState == MatchmakingBattleBoosterModel.State.Activated;

    /// <summary>
    /// Received, buyable and owned exclude each other, with received checked first. An active
    /// booster with 0 left is therefore only received and isn't offered for sale.
    /// </summary>
    public bool IsBoosterBuyable => !IsBoosterReceived && Model.AvailableCount < 1;

    public bool IsBoosterOwned => !IsBoosterReceived && Model.AvailableCount > 0;

    /// <summary>
    /// An idle booster that the player owns has no state name of its own and gives empty text.
    /// </summary>
    public string BoosterStates => IsBoosterReceived ? "Received-State" : Model.AvailableCount < 1 ? "Available-State" : "";

    public void ClickHandler()
    {
        if (Model.Pending)
            return;
        // The currency is checked last, because giving back an active booster or using an owned
        // one costs nothing. With 0 left, an idle booster and NotEnoughResources set, the click
        // shows the message instead.
        if (IsBoosterReceived || Model.AvailableCount > 0 || !Model.NotEnoughResources)
            Model.UseBattleBooster();
        else
            uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_NOT_ENOUGH_KOINS"));
    }
}
