/*
 * Keeps one offer together with a countdown to its end, for derived models that pass in the good
 * through UpdateCurrentOffer. That method starts a timer, whose ticks set SecondsToRefresh and
 * IsLastChance. The model owns the timer and its subscription, and ends both before a new
 * countdown and on disposal.
 */
using Client.Server;
using Core.Client.UI;
using Core.Rx;
using Microsoft.Extensions.Logging;
using ITimer = Client.Server.ITimer;

namespace Client.Features;

/// <summary>The base class of models for one offer and its remaining time.</summary>
public abstract partial class BaseOfferDataModel<TSelf>(ITimerManager timerManager, ILogger log) : SubModelBase<TSelf>(log)
    where TSelf : class, ISubModel<TSelf>
{
    private ITimer? _timer;
    private IDisposable? _countdown;

    [Observable] public partial GoodData? CurrentGood { get; private set; }

    [Observable] public partial int SecondsToRefresh { get; private set; }

    /// <summary>Whether the offer has expired, and stays only until the player closes it.</summary>
    [Observable] public partial bool IsLastChance { get; private set; }

    protected ITimerManager TimerManager { get; } = timerManager;

    protected void UpdateCurrentOffer(GoodData? currentGood)
    {
        CurrentGood = currentGood;
        // Has to be reset before the timer starts: for an expired offer, the first tick sets it to
        // true again immediately.
        IsLastChance = false;
        UpdateRefillingTimer(currentGood is not null, currentGood?.Offer?.ExpireTime ?? default);
    }

    protected void UpdateRefillingTimer(bool isRefillingStarted, DateTime expireTime)
    {
        EndTimer();
        if (!isRefillingStarted)
        {
            SecondsToRefresh = 0;
            return;
        }
        _timer = TimerManager.GetClientServerTimerWithMandatoryCall(expireTime);
        // StartWith delivers the current time during the subscription, so the properties are right
        // before the first change. One second left is still a running offer; 0 is the last chance.
        _countdown = _timer.When(timer => timer.TimeLeftInSeconds).StartWith(_timer.TimeLeftInSeconds).Subscribe(seconds =>
        {
            SecondsToRefresh = seconds;
            IsLastChance = seconds < 1;
        });
    }

    protected override void OnDispose() => EndTimer();

    private void EndTimer()
    {
        // The subscription goes first, so that disposing the timer can't change the model any
        // more. Setting both to null makes repeated calls harmless.
        _countdown?.Dispose();
        _timer?.Dispose();
        (_countdown, _timer) = (null, null);
    }
}
