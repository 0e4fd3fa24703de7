using Client.App.Notices;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Lobby.App;

namespace Lobby.Purchases;

/// <summary>What became of a purchase during which the line broke.</summary>
public interface IPurchaseNews
{
    /// <summary>None unless it has just become known.</summary>
    bool? WasBought { get; }

    void MarkSeen();
}

/// <summary>Tells of purchases that brought nothing, whichever screen has started them.</summary>
public sealed class PurchaseNews(IPurchasingContext purchasing, IUIManager uiManager, ILocalizer localizer) : IPurchaseNews, IProfileFeature
{
    private StorePurchaseOperation? _unanswered;
    private ICompositeDisposable? _subscriptions;

    public bool? WasBought { get; private set; }

    public void MarkSeen() => WasBought = null;

    /// <summary>The line may have been cut: what the server says now is what has happened.</summary>
    public void Initialize(IUserProfileController userProfile)
    {
        Dispose();
        WasBought = FindOut(userProfile);
        _unanswered = null;
        _subscriptions = RxExtensions.CreateCompositeDisposable();
        purchasing.Rewards.Where(static result => result.Operation.IsFailed).Subscribe(result => Tell(result.Operation)).AddTo(_subscriptions);
        userProfile.DataUpdated.Where(_ => FindOut(userProfile) == true).Subscribe(_ =>
        {
            _unanswered = null;
            Show("PURCHASE_ARRIVED", isGoodNews: true);
        }).AddTo(_subscriptions);
    }

    public void Dispose()
    {
        _subscriptions?.Dispose();
        _subscriptions = null;
    }

    private void Tell(StorePurchaseOperation operation)
    {
        var isRefused = operation.PurchaseState == PurchaseOperationState.ServerBuyServerError;
        if (!isRefused)
            _unanswered = operation;
        Show(isRefused ? "PURCHASE_REFUSED" : "PURCHASE_UNANSWERED");
    }

    /// <returns>Nothing for presents, and when the player's money has changed in other ways, too.</returns>
    private bool? FindOut(IUserProfileController profile)
    {
        if (_unanswered is null || !BaseDataFacade.Instance.Shop.Goods.TryGetValue(_unanswered.GoodId, out var good) || good.CurrencyAmount == 0)
            return null;
        var paid = _unanswered.OwnedBefore - profile.Resources.GetValueOrDefault(good.Currency);
        return paid == good.CurrencyAmount ? true : paid == 0 ? false : null;
    }

    private void Show(string text, bool isGoodNews = false) => uiManager.ShowInfoMessage(localizer.Localize(text), isGoodNews);
}

/// <summary>Whoever comes back after the line broke wants to know whether he has paid.</summary>
public sealed class PurchaseNewsViewTrigger(IPurchaseNews news, IUIManager uiManager, ILogger log) : ViewTriggerBase<PurchaseNewsViewTrigger>(uiManager, log)
{
    public override IEnumerator<YieldData> ShowViewAsync()
    {
        var box = UIManager.SystemMessage("PURCHASE_LOST_TITLE", news.WasBought == true ? "PURCHASE_LOST_BOUGHT" : "PURCHASE_LOST_NOTHING")
            .WithButton("ERROR_MESSAGEBOX_BUTTON_OK", null, isHighlighted: true);
        news.MarkSeen();
        yield return YieldData.Join(WaitUntilClosed(box));
    }

    protected override void OnInitialize() => IsReadyToShow = news.WasBought is not null;
}
