using Client.Rewards;
using Client.Server;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;

namespace Client.Features;

/// <summary>The states of a purchase. Analytics events contain these names.</summary>
public enum PurchaseOperationState
{
    Undefined = 0,

    /// <summary>The request has been sent to the server.</summary>
    StorePurchased = 201,

    ServerPurchased = 301,

    /// <summary>The server has rejected the purchase.</summary>
    ServerBuyServerError = 302,

    /// <summary>The server hasn't replied, so the result is unknown.</summary>
    ServerUnhandledError = 333,
}

/// <summary>A purchase, from the click to the server's reply.</summary>
public sealed class StorePurchaseOperation
{
    public int GoodId { get; private set; }

    public PurchaseOperationState PurchaseState { get; private set; }

    public string PurchaseMessage { get; private set; } = "";

    public bool IsFailed =>
        PurchaseState is not (PurchaseOperationState.Undefined or PurchaseOperationState.StorePurchased or PurchaseOperationState.ServerPurchased);

    public void SetGood(int goodId) => GoodId = goodId;

    public void SetState(PurchaseOperationState state, string message) => (PurchaseState, PurchaseMessage) = (state, message);

    public bool IsPurchased() => PurchaseState == PurchaseOperationState.ServerPurchased;
}

/// <summary>Buys goods with in-game currency. The profile is updated separately; <see cref="Rewards"/> reports the result of the purchase.</summary>
/// <example><code>
/// purchasing.Rewards.Where(result => result.Operation.GoodId == good.Id).Subscribe(Show).AddTo(CompositeDisposable);
/// purchasing.BuyGood(good.Id);
/// </code></example>
public interface IPurchasingContext : IReactiveObject<IPurchasingContext>, IDisposable
{
    /// <summary>Emits a value for each completed purchase, on whatever screen it was started. The bundle is null if it has failed.</summary>
    IObservable<(StorePurchaseOperation Operation, RewardBundle? Bundle)> Rewards { get; }

    /// <summary>The goods that contain currency.</summary>
    CurrencyModel? CurrencyModel { get; }

    GoodDef GetGoodById(int goodId);

    void BuyGood(int goodId);

    void Initialize();
}

public sealed partial class PurchasingContext(IGameServerApi gameServerApi, IRxFacade rxFacade)
    : ReactiveObject<IPurchasingContext>, IPurchasingContext
{
    private readonly ISubject<(StorePurchaseOperation Operation, RewardBundle? Bundle)> _rewards =
        rxFacade.CreateSubject<(StorePurchaseOperation Operation, RewardBundle? Bundle)>();

    private readonly ICompositeDisposable _requests = rxFacade.CreateCompositeDisposable();

    public IObservable<(StorePurchaseOperation Operation, RewardBundle? Bundle)> Rewards => _rewards;

    [Observable] public partial CurrencyModel? CurrencyModel { get; private set; }

    public GoodDef GetGoodById(int goodId) => BaseDataFacade.Instance.Shop.GetGoodById(goodId);

    public void BuyGood(int goodId)
    {
        var operation = new StorePurchaseOperation();
        operation.SetGood(GetGoodById(goodId).Id);
        operation.SetState(PurchaseOperationState.StorePurchased, "");
        gameServerApi.Request(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = goodId }).SetBlocking(true).Send(
            reply =>
            {
                var isBought = reply.Status == StatusCode.Ok;
                operation.SetState(isBought ? PurchaseOperationState.ServerPurchased : PurchaseOperationState.ServerBuyServerError, "");
                _rewards.OnNext((operation, isBought ? new RewardBundle(reply.Rewards?.OfType<StuffRewardDescription>()) : null));
            },
            error =>
            {
                operation.SetState(PurchaseOperationState.ServerUnhandledError, error.Message);
                _rewards.OnNext((operation, null));
            })?.AddTo(_requests);
    }

    /// <summary>Called at each start-up, which may have loaded other definitions. Drops the requests of the previous session.</summary>
    public void Initialize()
    {
        _requests.Clear();
        CurrencyModel = BaseDataFacade.Instance.CurrencyModel;
    }

    public void Dispose()
    {
        _requests.Dispose();
        _rewards.Dispose();
    }
}
