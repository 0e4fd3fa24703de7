/*
 * Keeps the treasury entry and the seconds until its next refill up to date for the room. Each
 * change of the entry in the profile restarts or stops the countdown. When the countdown expires,
 * the context asks the server, which either has refilled the treasury or names the time that is
 * still left, for which a new countdown starts.
 */
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Treasury;
using ITimer = Client.Server.ITimer;

namespace Lobby.Treasury;

/// <param name="NeedRestartTimer">Whether the next refill isn't due yet.</param>
public readonly record struct TreasuryUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The treasury, which refills over time. Its contents are part of the profile.</summary>
public interface ITreasuryContext : IReactiveObject<ITreasuryContext>, ICommunicationContext
{
    TreasuryDef TreasuryDef { get; }

    TreasuryEntry? TreasuryEntry { get; }

    /// <summary>The seconds until the next refill, or 0 if there is none.</summary>
    int SecondsToRefill { get; }

    /// <summary>Asks whether the next refill is due, which then arrives with the profile.</summary>
    IObservable<TreasuryUpdateByTimerData> UpdateTreasuryByTimer();
}

public sealed partial class TreasuryContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ITimerManager timerManager, ILogger log)
    : ContextBase<ITreasuryContext>(gameServerApi, roomController, log), ITreasuryContext
{
    /// <summary>
    /// Owns the current timer and its subscriptions. It is separate from CompositeDisposable
    /// because it is replaced with each new timer, so OnDispose must dispose it as well.
    /// </summary>
    private ICompositeDisposable? _countdown;

    [Observable] public partial TreasuryDef TreasuryDef { get; private set; } = new();

    [Observable] public partial TreasuryEntry? TreasuryEntry { get; private set; }

    [Observable] public partial int SecondsToRefill { get; private set; }

    public IObservable<TreasuryUpdateByTimerData> UpdateTreasuryByTimer()
    {
        var answer = RxExtensions.CreateSubject<TreasuryUpdateByTimerData>();
        GameServerApi.Request(new PlayerMessage.CheckTreasuryTimerC2S()).Send(
            reply =>
            {
                // With 30 seconds left and no update, the timer must restart. After an update, or
                // with TimeSpan.MaxValue, it must not.
                answer.OnNext(new(!reply.WasUpdated && reply.TimeUntilUpdate < TimeSpan.MaxValue, reply.TimeUntilUpdate));
                answer.OnCompleted();
            },
            answer.OnError);
        return answer;
    }

    protected override void OnInitialize()
    {
        // Must be set before the subscription, since UpdateCountdown adds its RefillTimeout to the
        // starting time.
        TreasuryDef = BaseDataFacade.Instance.TreasuryDef;
        CompositeDisposable!.Follow(profile, profile => profile.Treasury, entry =>
        {
            TreasuryEntry = entry;
            UpdateCountdown();
        });
    }

    protected override void OnDispose() => _countdown?.Dispose();

    private void UpdateCountdown()
    {
        if (TreasuryEntry is { IsRefillingStarted: true } entry)
        {
            Follow(timerManager.GetClientServerTimerWithMandatoryCall(entry.StartRefillingTime + TreasuryDef.RefillTimeout));
            return;
        }
        _countdown?.Dispose();
        SecondsToRefill = 0;
    }

    private void Follow(ITimer timer)
    {
        // Ends the previous countdown first, as otherwise two timers would write SecondsToRefill
        // and both would ask for a refill.
        _countdown?.Dispose();
        _countdown = RxExtensions.CreateCompositeDisposable();
        _countdown.Add(timer);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefill = seconds);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => RequestRefill()).AddTo(_countdown);
    }

    /// <summary>
    /// The subscription belongs to CompositeDisposable, not to _countdown, which the answer itself
    /// or a new profile entry may replace. The check of IsInitialized keeps a late answer from
    /// starting a timer after the disposal.
    /// </summary>
    private void RequestRefill() => UpdateTreasuryByTimer().Subscribe(
        answer =>
        {
            // If the server has refilled the treasury, the new contents arrive with the profile.
            if (answer.NeedRestartTimer && IsInitialized)
                Follow(timerManager.GetCountdownClientTimer(answer.TimeUntilUpdate));
        },
        error => Log.Error("Unable to refill the treasury", error)).AddTo(CompositeDisposable!);
}
