using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Treasury;
using Game.Common.Entities.Treasury;
using ITimer = Client.Server.ITimer;

namespace Lobby.Treasury;

/// <param name="NeedRestartTimer">It wasn't refilled yet, but will be.</param>
public readonly record struct TreasuryUpdateByTimerData(bool NeedRestartTimer, TimeSpan TimeUntilUpdate);

/// <summary>The bank that fills with time. What is in it stands in the profile.</summary>
public interface ITreasuryContext : IReactiveObject<ITreasuryContext>, ICommunicationContext
{
    TreasuryDef TreasuryDef { get; }

    TreasuryEntry? TreasuryEntry { get; }

    /// <summary>Until the next filling; 0 while nothing is to come.</summary>
    int SecondsToRefill { get; }

    /// <summary>Asks whether it is time for the next filling, which then comes with the profile.</summary>
    IObservable<TreasuryUpdateByTimerData> UpdateTreasuryByTimer();
}

public sealed partial class TreasuryContext(
    IGameServerApi gameServerApi, IRoomController roomController, IUserProfileController profile, ITimerManager timerManager, ILogger log)
    : ContextBase<ITreasuryContext>(gameServerApi, roomController, log), ITreasuryContext
{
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
                answer.OnNext(new(!reply.WasUpdated && reply.TimeUntilUpdate < TimeSpan.MaxValue, reply.TimeUntilUpdate));
                answer.OnCompleted();
            },
            answer.OnError);
        return answer;
    }

    protected override void OnInitialize()
    {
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
        _countdown?.Dispose();
        _countdown = RxExtensions.CreateCompositeDisposable();
        _countdown.Add(timer);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefill = seconds);
        timer.When(timer => timer.IsExpired).Where(static isExpired => isExpired).Subscribe(_ => AskForRefill()).AddTo(_countdown);
    }

    private void AskForRefill() => UpdateTreasuryByTimer().Subscribe(
        answer =>
        {
            // What the server has refilled comes with the profile.
            if (answer.NeedRestartTimer && IsInitialized)
                Follow(timerManager.GetCountdownClientTimer(answer.TimeUntilUpdate));
        },
        error => Log.Error("Unable to refill the treasury", error)).AddTo(CompositeDisposable!);
}
