/*
 * Turns the state of a game mode card into what the view shows, and handles clicks on the card,
 * its info button and its reward button. CardStates is the centre: it reduces availability,
 * schedule, reward and unlock condition to one state name, from which the locked, waiting and
 * reward flags follow. OnInitialize connects two countdowns, the quest counter and the attention
 * marker to the model, so their observable values are recomputed on change, while the plain
 * properties are computed on each read. Selecting and claiming go through the model, and a failure
 * of either ends in the same error notification.
 */
using System.Globalization;
using System.Numerics;
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Modes;
using Lobby.Quests;

namespace Lobby.GameModes;

/// <summary>The card of a game mode, which also shows whether the mode can be played now.</summary>
public sealed partial class ZoviModeItemViewModel(
    ILocalizer localizer, IUIManager uiManager, ITimerManager timerManager, ISeenEntitiesManager seenEntities, IScoringManager scoring,
    IZoviModeItemViewConfig settings, ZoviModeItemModel model, ISubViewModelFactory subViewModelFactory, ILogger log)
    : ViewModelWithSubViewModelBase<ZoviModeItemModel, ZoviModeItemViewModel>(model, subViewModelFactory, log)
{
    /// <summary>
    /// One countdown runs to the slot's change of mode, the other to its locking or unlocking. Both
    /// belong to this view model, so OnDispose releases them.
    /// </summary>
    private readonly Countdown _switchTimer = new(timerManager.GetClientServerTimerWithMandatoryCall, localizer);
    private readonly Countdown _lockTimer = new(timerManager.GetClientServerTimerWithMandatoryCall, localizer);

    [Observable] public partial string SwitchTimerLabel { get; private set; } = "";

    [Observable] public partial string LockOrUnlockTimerLabel { get; private set; } = "";

    [Observable] public partial bool IsAttentionMarkerActive { get; private set; }

    public string GameModeName => Model.Mode.HasTexts() ? localizer.Localize(Model.Mode.ToTextKey("NAME")) : Model.Mode.ToString();

    public string GameModeDescription => Model.Mode.HasTexts() ? localizer.Localize(Model.Mode.ToTextKey("DESCRIPTION")) : Model.Mode.ToString();

    public string GameModeIcon => Model.Mode.ToIcon();

    public string GameModeArt => Model.Mode.ToArt();

    /// <summary>In interface units. The cards of tutorials and of the modes for new players are wider.</summary>
    public Vector2 GameModeCardSize => new(Model.Mode.IsTutorialOrNewbieMode() ? 600f : 450f, 720f);

    /// <summary>The number of modes before this one in its series and the length of the series, such as "1/3", or null without a series.</summary>
    public string? ProgressCounterLabel
    {
        get
        {
            var (progress, count) = settings.CalculateGmProgress(Model.Mode);
            // Equal numbers stand for a mode without a series, so (1, 3) gives "1/3" and (0, 0)
            // gives null.
            return progress == count ? null : string.Create(CultureInfo.InvariantCulture, $"{progress}/{count}");
        }
    }

    [Observable] public partial QuestCounterSubViewModel? QuestCounter { get; private set; }

    [Observable] public partial bool IsQuestActive { get; private set; }

    public bool IsCurrent => Model.Mode == Model.CurrentGameMode;

    /// <summary>
    /// The reward is checked only for an open card, so a scheduled or closed one does not offer it.
    /// A closed slot ignores the schedule flag: with a Timer condition it waits, with a Reputation
    /// condition it is locked. IsLocked, IsWaiting and HasReward compare these literals, so a
    /// renamed state must change there too.
    /// </summary>
    public string CardStates => (Model.IsGameModeAvailable, Model.IsGameModeScheduled) switch
    {
        (true, false) => Model.HasUnreceivedRewards ? "PressToUnlock-State" : "Available-State",
        (true, true) => "NotAvailable-State",
        _ => Model.UnlockCondition.Type == ClientGmSlotUnlockConditionType.Timer ? "NotAvailable-State" : "Locked-State",
    };

    /// <summary>Whether the mode can be played.</summary>
    public bool IsOpen => Model.IsGameModeAvailable && !Model.IsGameModeScheduled;

    public bool IsLocked => CardStates == "Locked-State";

    public bool IsWaiting => CardStates == "NotAvailable-State";

    public bool HasReward => CardStates == "PressToUnlock-State";

    /// <summary>Whether to show the button that selects the mode. If there is a reward, the button that claims it takes its place.</summary>
    public bool IsSelectable => IsOpen && !IsCurrent && !HasReward;

    /// <summary>Whether the mode will close at a known time.</summary>
    public bool IsClosing => IsOpen && (IsSwitchTimerActive || IsLockOrUnlockTimerActive);

    /// <summary>
    /// If both times are set, the change of mode wins. The label is meaningful only while IsClosing
    /// is true, since it falls back to the lock timer without checking it.
    /// </summary>
    public string ClosingLabel => IsSwitchTimerActive ? SwitchTimerLabel : LockOrUnlockTimerLabel;

    public bool IsOpening => IsWaiting && IsLockOrUnlockTimerActive;

    public bool IsSwitchTimerActive => Model.SwitchTime.IsSet;

    /// <summary>
    /// The same time has a different meaning by state. On an open card it is when the slot locks,
    /// which IsClosing uses; on a waiting card it is when the slot opens or the scheduled mode
    /// starts, which IsOpening uses.
    /// </summary>
    public bool IsLockOrUnlockTimerActive => Model.LockOrUnlockTime.IsSet;

    public bool IsLockedByReputation => IsLocked && Model.UnlockCondition.Type == ClientGmSlotUnlockConditionType.Reputation;

    public string GameModeLocked => Model.UnlockCondition.Type == ClientGmSlotUnlockConditionType.Reputation
        ? localizer.Localize("GAMEMODE_LOCKED_BY_REPUTATION")
        : localizer.Localize(Model.Mode.ToTextKey("LOCKED"));

    public string TrophiesAmountToUnlock => Model.UnlockCondition.Amount.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// The enum's number is part of the sprite name, so a level with the value 2 gives
    /// "multiply_2". FirstWinLabel prints the same number, so changing the enum's values changes
    /// both.
    /// </summary>
    public string? MultiplyIcon =>
        Model.CurrentModeRewardLevel == IncreasedRewardLevel.None ? null : $"multiply_{(int)Model.CurrentModeRewardLevel}";

    public bool IsModeHaveMultiply => Model.CurrentModeRewardLevel != IncreasedRewardLevel.None;

    /// <summary>Explains the multiplier on the card.</summary>
    public string? FirstWinLabel => IsOpen && IsModeHaveMultiply && !IsClosing
        ? string.Format(CultureInfo.InvariantCulture, localizer.Localize("GAMEMODE_FIRST_WIN"), (int)Model.CurrentModeRewardLevel)
        : null;

    public string PressToUnlockRewardLabel => $"+{Model.ClickRewardAmount.ToString(CultureInfo.InvariantCulture)}";

    /// <summary>
    /// The order of the checks matters: the selected mode usually is open as well, and testing
    /// IsCurrent first closes the screen without asking the server to select it again.
    /// </summary>
    public void ZoviGameModeClickHandler()
    {
        if (IsCurrent)
        {
            uiManager.CloseLastView();
            seenEntities.MarkAsSeen(Category.GameMode, (int)Model.Mode);
        }
        else if (IsOpen)
        {
            Select();
        }
        else
        {
            // An available slot reaches this branch only if the mode is scheduled, because
            // otherwise IsOpen would be true. One flag is therefore enough to choose the message.
            uiManager.ShowInfoMessage(localizer.Localize(Model.IsGameModeAvailable ? "MESSAGE_GAMEMODE_SCHEDULED" : "MESSAGE_GAMEMODE_LOCKED"));
        }
    }

    public void InfoClickHandler()
    {
        // The view may not open, in which case there is no model to fill and no click is reported.
        if (uiManager.ShowView<ZoviModeInfoViewModel, ZoviModeInfoModel>() is not { } info)
            return;
        info.InitializeFromData(Model.Mode, Model.IsGameModeAvailable, Model.IsGameModeScheduled, Model.LockOrUnlockTime, Model.UnlockCondition);
        new GameViewEventGameModeInfoClick().Publish();
    }

    /// <summary>
    /// The subscription ends with the model, so a reply that arrives after the card is gone plays
    /// no effect. A refusal by the server and a failed request are separate paths: the first is a
    /// status other than Ok, the second also writes to the log.
    /// </summary>
    public void PressToUnlockClickHandler() => Model.ClaimSlotRewards().Subscribe(
        reply =>
        {
            if (reply.Status != StatusCode.Ok)
            {
                uiManager.NonCriticalErrorNotification();
                return;
            }
            scoring.Play(ScoringContext.ZoviModeScreen, null, final: true);
            // Reports the amount of the first reward, or 0 if the reply has none.
            new GameViewEventGameModeAvailabilityRewardGain((int)Model.Mode, reply.Rewards.FirstOrDefault()?.Amount ?? 0).Publish();
        },
        error => Report("Unable to unwrap Zovi Game Mode", error)).AddTo(Model.CompositeDisposable);

    protected override void OnInitialize()
    {
        Model.CompositeDisposable.Follow(Model, model => model.SwitchTime, time => _switchTimer.Start(time, label => SwitchTimerLabel = label));
        Model.CompositeDisposable.Follow(Model, model => model.LockOrUnlockTime, time => _lockTimer.Start(time, label => LockOrUnlockTimerLabel = label));
        BindSubViewModel(model => model.QuestCounter, viewModel => viewModel.QuestCounter);
        // The counter is not null here because the model creates it in its own OnInitialize, which
        // must have run already. IsQuestActive depends on both the number of quests and
        // availability, so each of them has its own subscription.
        Model.CompositeDisposable.Follow(Model.QuestCounter!, quests => quests.RelatedQuestsAmount, _ => UpdateQuests());
        Model.CompositeDisposable.Follow(Model, model => model.IsGameModeAvailable, _ => UpdateQuests());
        Model.CompositeDisposable.Follow(Model, model => model.Mode, model => model.IsGameModeAvailable, (_, _) => UpdateMarker());
        Model.CompositeDisposable.Follow(Model, model => model.IsGameModeScheduled, _ => UpdateMarker());
        // Marking a mode as seen raises this event, which is how the marker disappears after a
        // click without the click handler touching it. The filter ignores changes to other
        // categories.
        seenEntities.OnSeenInfoChanged.Where(static category => category == Category.GameMode).Subscribe(_ => UpdateMarker()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        _switchTimer.Dispose();
        _lockTimer.Dispose();
    }

    private void UpdateQuests() => IsQuestActive = Model.QuestCounter!.RelatedQuestsAmount > 0 && Model.IsGameModeAvailable;

    /// <summary>Modes for new players are never marked as new, since these players have no choice.</summary>
    private void UpdateMarker() =>
        IsAttentionMarkerActive = IsOpen && !Model.Mode.IsNewbieMode() && !seenEntities.WasSeen(Category.GameMode, (int)Model.Mode);

    /// <summary>
    /// A closed slot yields null, so nothing happens. Unlike the claim, this subscription is not
    /// tied to the model's lifetime: a reply that comes after the screen has closed still publishes
    /// the event and marks the mode as seen. Only closing the view depends on the model being
    /// alive, as otherwise it would close whatever view is open by then.
    /// </summary>
    private void Select() => Model.TrySelectGameMode()?.Subscribe(
        status =>
        {
            if (status != StatusCode.Ok)
            {
                uiManager.NonCriticalErrorNotification();
                return;
            }
            new GameViewEventZoviGameModeChanged((int)Model.Mode).Publish();
            seenEntities.MarkAsSeen(Category.GameMode, (int)Model.Mode);
            // The player may already have left the screen.
            if (Model.IsInitialized)
                uiManager.CloseLastView();
        },
        error => Report("Unable to change Zovi Game Mode", error));

    private void Report(string message, Exception error)
    {
        Log.Error(message, error);
        uiManager.NonCriticalErrorNotification();
    }
}
