/*
 * Holds the current game mode, the slots, the modes available in them and the click reward, and
 * keeps the slots up to date. SetInitialGameModeSlots stores the first values, with which
 * Initialize compares the player's state to either start a timer or ask the server. Each
 * successful reply replaces the slots and sets a timer for the earliest time among them. Its
 * expiry leads to the next request, and a failed request is repeated after a pause. Dispose stops
 * this cycle, and Initialize can start it again.
 */
using Core.Coroutines;
using Core.Rx.IoC;
using Core.Time;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Modes;

namespace Lobby.GameModes;

/// <summary>Reloads the game mode slots whenever one of them is due to change.</summary>
public sealed partial class GameModeController(
    ITimerManager timerManager, IUserProfileController profile, IRoomController roomController, ICoroutineManager coroutineManager, ILogger log)
    : ReactiveObject<IGameModeController>, IGameModeController
{
    // The minimum interval between requests, in case the time of a slot stays in the past.
    private static readonly TimeSpan MinPause = TimeSpan.FromSeconds(5);
    private const float PauseAfterFailure = 30f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Holds just the timer and its subscription, so that a new timer can replace them without
    /// ending the other subscriptions.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    private ICompositeDisposable? _compositeDisposable;
    private IZoviModeContext? _zoviModeContext;
    private GameModeCode _initialGameMode;
    private int _initialReputation;
    /// <summary>
    /// Zero only until the first refresh after SetInitialGameModeSlots, so a second Initialize on
    /// its own asks the server.
    /// </summary>
    private int _refreshCount;
    private DateTime _lastRefresh;

    [Observable] public partial GameModeCode CurrentGameMode { get; private set; }

    [Observable] public partial StuffRewardDescription? ClickReward { get; private set; }

    [Observable] public partial IReadOnlyList<GameModeCode> AvailableGameModes { get; private set; } = [];

    [Observable] public partial IReadOnlyList<GameModeSlotDto> GameModeSlots { get; private set; } = [];

    private int Reputation => profile.Resources.GetValueOrDefault(ResourceType.TotalReputationMax);

    public void SetInitialGameModeSlots(IReadOnlyList<GameModeSlotDto> gameModeSlots, StuffRewardDescription? clickReward, GameModeCode initialGameMode)
    {
        (_initialGameMode, _initialReputation, _refreshCount) = (initialGameMode, Reputation, 0);
        ClickReward = clickReward;
        OnRefreshGameModeSlots(gameModeSlots);
    }

    public void Initialize()
    {
        // Ends an earlier run, so that repeated calls don't leave two timers or two subscriptions
        // to the profile.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _zoviModeContext = roomController.Room?.RequestContext<IZoviModeContext>();
        _compositeDisposable.Follow(profile, profile => profile.CurrentGameMode, mode => CurrentGameMode = mode);
        RefreshGameModeSlots();
    }

    /// <summary>
    /// Changes the slot in place: GameModeSlots keeps the same list and is not assigned again.
    /// </summary>
    public void UpdateSlotRewardExpireTime(int slotIndex, DateTime newExpireTime)
    {
        if (GameModeSlots.FirstOrDefault(slot => slot.Index == slotIndex) is { } slot)
            slot.RewardExpireTime = newExpireTime;
        else
            log.Warn("GameModeController.UpdateSlotRewardExpireTime: slot not found");
    }

    public void Dispose()
    {
        // A delayed refresh must not run after this, since it would add its subscription to a
        // _compositeDisposable that is null.
        coroutineManager.KillCoroutines(_coroutineTag);
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
        // Cleared and not disposed, because the same object is used again after the next
        // Initialize.
        _countdown.Clear();
    }

    private void RefreshGameModeSlots()
    {
        // The slots were loaded at the start of the game. If the player has rejoined a match then, it may have unlocked another one.
        if (_refreshCount < 1 && _initialGameMode == CurrentGameMode && _initialReputation == Reputation)
        {
            UpdateAutoRefreshTimer();
        }
        else
        {
            _lastRefresh = PreciseDateTime.Now;
            _zoviModeContext?.RefreshGameModeSlots().Subscribe(
                reply =>
                {
                    // Set before the slots, so that code reacting to the new slots reads the
                    // reward that came with them.
                    ClickReward = reply.ClickReward;
                    OnRefreshGameModeSlots(reply.Slots);
                    UpdateAutoRefreshTimer();
                },
                error =>
                {
                    log.Error("Unable to refresh game mode slots", error);
                    RefreshLater(PauseAfterFailure);
                }).AddTo(_compositeDisposable!);
        }
        _refreshCount++;
    }

    private void OnRefreshGameModeSlots(IReadOnlyList<GameModeSlotDto> slots)
    {
        GameModeSlots = slots;
        AvailableGameModes = [.. slots.Where(static slot => slot.IsAvailable).Select(static slot => slot.CurrentGameMode)];
    }

    private void UpdateAutoRefreshTimer()
    {
        _countdown.Clear();
        // Unset times are dropped, or DateTime.MinValue would win the Min below. With 10:00 and
        // 12:00 left, the timer runs to 10:00, and the reply to that refresh sets the next one.
        var times = GameModeSlots.SelectMany(static slot => new[] { slot.LockOrUnlockTime, slot.SwitchTime }).Where(static time => time.IsSet()).ToArray();
        if (times.Length == 0)
            return;
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(times.Min()).AddTo(_countdown);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => RefreshOnExpiry()).AddTo(_countdown);
    }

    private void RefreshOnExpiry()
    {
        // Counts from the sending of the last request, not from its reply. If that was at
        // 12:00:00, an expiry at 12:00:02 waits 3 more seconds, while one at 12:00:07 gives -2 and
        // refreshes at once. Before the first request _lastRefresh is DateTime.MinValue, so there
        // is no pause.
        var pause = _lastRefresh + MinPause - PreciseDateTime.Now;
        if (pause > TimeSpan.Zero)
            RefreshLater((float)pause.TotalSeconds);
        else
            RefreshGameModeSlots();
    }

    private void RefreshLater(float seconds) => coroutineManager.ExecuteWithDelay(RefreshGameModeSlots, seconds, _coroutineTag);
}
