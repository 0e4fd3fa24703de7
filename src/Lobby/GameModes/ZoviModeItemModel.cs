/*
 * Holds the state of one game mode card and carries out its two server requests, selecting the
 * mode and claiming the slot's reward. A card is filled by one of two InitializeFromData
 * overloads: one for the mode that the slot has now, the other for a mode scheduled in it. Both
 * call Initialize first, so that OnInitialize has fetched the room contexts and subscribed to the
 * profile and the game mode controller before the slot's data is copied. Afterwards those
 * subscriptions keep the selected mode, the reward level and the click reward current.
 */
using Core.Time;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;
using Game.Common.Entities.Quest;
using Lobby.Quests;
using Lobby.Treasury;

namespace Lobby.GameModes;

/// <summary>The card of a slot's current game mode, or of a mode that follows in the slot.</summary>
public sealed partial class ZoviModeItemModel(
    IRoomController roomController,
    IUserProfileController profile,
    IGameModeController gameModes,
    IGameServerState serverState,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<ZoviModeItemModel>(subModelFactory, log)
{
    private ITreasuryContext? _treasury;
    private IZoviModeContext? _modes;

    /// <summary>The mode that the player has selected.</summary>
    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    /// <summary>The mode of this card.</summary>
    [Observable] public partial GameModeCode Mode { get; private set; }

    [Observable] public partial int SlotIndex { get; private set; }

    [Observable] public partial bool IsGameModeAvailable { get; private set; }

    /// <summary>Whether the slot changes to this mode later, and has another one now.</summary>
    [Observable] public partial bool IsGameModeScheduled { get; private set; }

    [Observable] public partial (DateTime Time, bool IsSet) SwitchTime { get; private set; }

    [Observable] public partial (DateTime Time, bool IsSet) LockOrUnlockTime { get; private set; }

    [Observable] public partial bool HasUnreceivedRewards { get; private set; }

    [Observable] public partial QuestCounterSubModel? QuestCounter { get; private set; }

    [Observable] public partial IncreasedRewardLevel CurrentModeRewardLevel { get; private set; }

    [Observable] public partial int ClickRewardAmount { get; private set; }

    [Observable] public partial (ClientGmSlotUnlockConditionType Type, int Amount) UnlockCondition { get; private set; }

    /// <summary>
    /// Estimates the server's time by adding the time that has passed on the client since the last
    /// pair of readings. If the server read 12:00:00 when the client read 11:58:00, then at
    /// 11:58:30 on the client the result is 12:00:30, so a wrong client clock cancels out.
    /// </summary>
    private DateTime GetCurrentTime() => serverState.ServerDatetime + (PreciseDateTime.Now - serverState.ClientDatetime);

    public void InitializeFromData(GameModeSlotDto slot)
    {
        ArgumentNullException.ThrowIfNull(slot);
        // Has to precede the assignments below, because UpdateRewardLevel reads the treasury
        // context that OnInitialize fetches.
        Initialize();
        Mode = slot.CurrentGameMode;
        SlotIndex = slot.Index;
        IsGameModeAvailable = slot.IsAvailable;
        SwitchTime = Mark(slot.SwitchTime);
        LockOrUnlockTime = Mark(slot.LockOrUnlockTime);
        // A reward waits once its expiry time lies in the past. The comparison is made here and
        // after a claim, not continuously.
        HasUnreceivedRewards = slot.RewardExpireTime < GetCurrentTime();
        UnlockCondition = (slot.UnlockCondition, slot.UnlockAmount);
        UpdateRewardLevel();
    }

    public void InitializeFromData(GameModeSlotDto slot, GameModeSlotScheduleItemDto scheduled)
    {
        ArgumentNullException.ThrowIfNull(slot);
        ArgumentNullException.ThrowIfNull(scheduled);
        Initialize();
        Mode = scheduled.GameMode;
        SlotIndex = slot.Index;
        IsGameModeAvailable = slot.IsAvailable;
        IsGameModeScheduled = true;
        // In an open slot the card counts down to the moment this mode starts. In a closed slot
        // the mode cannot start before the slot opens, so the slot's own time is used. SwitchTime
        // and HasUnreceivedRewards keep their defaults on a scheduled card.
        LockOrUnlockTime = Mark(slot.IsAvailable ? scheduled.ActivationTime : slot.LockOrUnlockTime);
        UnlockCondition = (slot.UnlockCondition, slot.UnlockAmount);
        UpdateRewardLevel();
    }

    /// <summary>Asks the server to select the mode.</summary>
    /// <returns>Yields one result or one error. Null if the slot is locked.</returns>
    public IObservable<StatusCode>? TrySelectGameMode() => IsGameModeAvailable ? _modes?.SelectGameMode(Mode) : null;

    public IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Rewards)> ClaimSlotRewards()
    {
        var answer = RxExtensions.CreateSubject<(StatusCode, IReadOnlyList<StuffRewardDescription>)>();
        _modes?.ClaimSlotRewards(SlotIndex).Subscribe(
            reply =>
            {
                // The state is updated before the answer is emitted, so a subscriber that reads
                // this model already sees the new value.
                HasUnreceivedRewards = reply.UpdatedExpire < GetCurrentTime();
                // The card keeps only a flag, so the new expiry time itself goes to the controller
                // that supplies the slots.
                gameModes.UpdateSlotRewardExpireTime(SlotIndex, reply.UpdatedExpire);
                answer.OnNext((reply.Status, reply.Rewards));
                answer.Dispose();
            },
            answer.OnError).AddTo(CompositeDisposable);
        return answer;
    }

    protected override void OnInitialize()
    {
        QuestCounter = CreateSubModel<QuestCounterSubModel>().AddTo(CompositeDisposable);
        _treasury = roomController.Room?.RequestContext<ITreasuryContext>();
        _modes = roomController.Room?.RequestContext<IZoviModeContext>();
        profile.When(profile => profile.Treasury).Subscribe(_ => UpdateRewardLevel()).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(gameModes, modes => modes.CurrentGameMode, mode => CurrentGameMode = mode);
        // The counter is set up anew for each mode that the card takes, which is why the submodel
        // is created at the top of this method.
        CompositeDisposable.Follow(
            this, model => model.Mode, mode => QuestCounter.InitFromData(QuestRelation.GameMode, (int)mode, enableTransition: false));
        CompositeDisposable.Follow(gameModes, modes => modes.ClickReward, reward => ClickRewardAmount = reward?.Amount ?? 0);
    }

    private static (DateTime Time, bool IsSet) Mark(DateTime time) => (time, time.IsSet());

    /// <summary>
    /// Depends on both the treasury and Mode, but only the treasury is observed, so the
    /// InitializeFromData overloads call this after they set Mode. Without a treasury context the
    /// level is None.
    /// </summary>
    private void UpdateRewardLevel() =>
        CurrentModeRewardLevel = _treasury?.TreasuryDef.GetRewardLevel(profile.Treasury, Mode) ?? IncreasedRewardLevel.None;
}
