using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.Purchases;
using ITimer = Client.Server.ITimer;

namespace Lobby.Shop;

/// <summary>A card of the shop, with a good and the time for which it is available.</summary>
public abstract partial class GoodModel<TSelf>(ITimerManager timerManager, ILogger log) : ModelBase<TSelf>(log)
    where TSelf : GoodModel<TSelf>
{
    [Observable] public virtual partial bool IsAvailable { get; protected set; }

    /// <summary>Determines the colours of the card.</summary>
    [Observable] public partial RarenessCode Rareness { get; private set; }

    [Observable] public partial GoodData? CurrentGoodData { get; private set; }

    [Observable] public partial StuffData? CurrentStuff { get; private set; }

    [Observable] public partial GoodDef? CurrentGood { get; private set; }

    /// <summary>Whether the good has expired.</summary>
    [Observable] public partial bool IsLastChance { get; private set; }

    /// <summary>0 without a time limit.</summary>
    [Observable] public partial int SecondsToRefresh { get; private set; }

    [Observable] public partial bool IsOnSale { get; private set; }

    /// <summary>The current timer with its subscriptions.</summary>
    protected ICompositeDisposable RunningTimer { get; } = RxExtensions.CreateCompositeDisposable();

    public virtual void InitializeFromData(GoodData goodData)
    {
        ArgumentNullException.ThrowIfNull(goodData);
        Initialize();
        CurrentGoodData = goodData;
        CurrentGood = goodData.GoodDef;
        CurrentStuff = goodData.StuffData;
        IsAvailable = goodData.IsAvailable;
        IsOnSale = goodData.GoodDef.IsOnSale;
        IsLastChance = false;
        Rareness = ExtractGoofRarenessCode(goodData);
    }

    /// <summary>Shows the good in the purchase window. Daily presents are taken at once.</summary>
    public void InitShopPurchasingModel(IShopPurchasingModel? shopPurchasingModel)
    {
        if (CurrentGoodData is { } good)
            shopPurchasingModel?.SetGood(good);
    }

    protected override void OnDispose() => RunningTimer.Clear();

    protected virtual RarenessCode ExtractGoofRarenessCode(GoodData currentGood) => currentGood.StuffData?.Rareness ?? RarenessCode.None;

    /// <summary>Starts a countdown to a time of the server's clock, or stops it.</summary>
    protected void UpdateRefillingTimer(bool isRefillingStarted, DateTime expireTime)
    {
        if (!isRefillingStarted)
        {
            RunningTimer.Clear();
            SecondsToRefresh = 0;
            return;
        }
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(expireTime);
        Follow(timer);
        RunningTimer.Follow(timer, timer => timer.TimeLeftInSeconds, _ => IsLastChance = SecondsToRefresh < 1);
    }

    /// <summary>Starts a countdown from now.</summary>
    protected void RestartRefillingTimer(TimeSpan timeLeft) => Follow(timerManager.GetCountdownClientTimer(timeLeft));

    protected virtual void TimerSubscriptions(ITimer timer) =>
        RunningTimer.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsToRefresh = seconds);

    private void Follow(ITimer timer)
    {
        RunningTimer.Clear();
        TimerSubscriptions(timer.AddTo(RunningTimer));
    }
}
