/*
 * Runs the purchase of one good, from choosing its submodel to receiving the rewards. SetGood
 * fills the state and builds PurchasingData, Buy sends the request, and the reply comes back
 * through the Rewards stream to NewBundle or BundleError. IsBuying links these steps: it blocks a
 * second request, marks which replies are awaited, and its return to false tells
 * ShopPurchasingViewModel to show the rewards or close the window. Daily rewards skip the
 * confirmation and are bought within SetGood.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.Championships;

namespace Lobby.Purchases;

/// <inheritdoc cref="IShopPurchasingModel"/>
public sealed partial class ShopPurchasingModel(
    ISubModelFactory subModelFactory, IPurchasingContext purchasingContext, IRoomController roomController, ILogger log)
    : ModelWithSubModelBase<ShopPurchasingModel>(subModelFactory, log), IShopPurchasingModel
{
    [Observable] public partial bool IsDailyReward { get; private set; }

    [Observable] public partial bool IsAvailable { get; private set; }

    [Observable] public partial bool IsOnSale { get; private set; }

    /// <summary>Whether the window has opened by itself.</summary>
    [Observable] public partial bool IsUnasked { get; set; }

    [Observable] public partial bool IsChampionshipActive { get; private set; }

    [Observable] public partial StuffData? CurrentStuff { get; private set; }

    [Observable] public partial SpecialOffer? CurrentOffer { get; private set; }

    [Observable] public partial GoodDef? CurrentGood { get; private set; }

    /// <summary>The bought rewards. Null before the purchase, and if it has failed.</summary>
    [Observable] public partial RewardBundle? RewardBundle { get; private set; }

    [Observable] public partial IShopPurchasingDataModel? PurchasingData { get; private set; }

    /// <summary>Whether the server's reply is pending.</summary>
    [Observable] public partial bool IsBuying { get; private set; }

    /// <summary>
    /// The good and IsDailyReward must be set before Buy is called at the end. Buy needs
    /// CurrentGood, and the view model reads IsDailyReward as soon as the purchase ends.
    /// </summary>
    public void SetGood(GoodData good)
    {
        CurrentOffer = good.Offer;
        CurrentGood = good.GoodDef;
        CurrentStuff = good.StuffData;
        BuildPurchasingData(good);
        IsAvailable = true;
        IsDailyReward = good.GoodDef.IsDailyReward || good.GoodDef.IsVipDailyReward;
        IsOnSale = good.GoodDef.IsOnSale;
        if (IsDailyReward)
            Buy();
    }

    /// <summary>Buys the good. Further clicks are ignored until the reply, so that a double click buys it only once.</summary>
    public void Buy()
    {
        if (IsBuying || CurrentGood is not { } good)
            return;
        // Set before the request is sent, because NewBundle ignores replies while it is false,
        // even one that arrives during the call to BuyGood.
        IsBuying = true;
        GameEventEx.GameEventShopItemBuy(good).Publish();
        purchasingContext.BuyGood(good.Id);
    }

    /// <summary>
    /// Called when the window really closes without rewards, after any last-chance question. It
    /// does nothing before SetGood.
    /// </summary>
    public void HandleClose() => PurchasingData?.HandleClose();

    protected override void OnInitialize()
    {
        purchasingContext.Rewards.Subscribe(NewBundle, BundleError).AddTo(CompositeDisposable);
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is { } championships)
            CompositeDisposable.Follow(championships, championships => championships.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
    }

    /// <summary>
    /// Replaces the submodel, since a new good may need another type. The group decides:
    /// OffersMedium gives the one-item model, Offers the model for several items, and any other
    /// group the common one.
    /// </summary>
    private void BuildPurchasingData(GoodData good)
    {
        // Removing it also disposes it.
        if (PurchasingData is { } before)
            CompositeDisposable.Remove(before);
        IShopPurchasingDataModel data = good.GroupType switch
        {
            ClientStoreGroupType.OffersMedium => CreateSubModel<ShopPurchasingDataOfferMediumModel>(),
            ClientStoreGroupType.Offers => CreateSubModel<ShopPurchasingDataOfferModel>(),
            _ => CreateSubModel<ShopPurchasingDataCommonModel>(),
        };
        // Ties the submodel's lifetime to this model, and lets the next call find and remove it.
        CompositeDisposable.Add(data);
        // Published before it has its good, so listeners can see an empty submodel and must follow
        // its changes.
        PurchasingData = data;
        data.SetupPurchasingGood(good);
    }

    /// <summary>Handles the result of a purchase. Those of other screens are ignored.</summary>
    private void NewBundle((StorePurchaseOperation Operation, RewardBundle? Bundle) result)
    {
        // The stream also carries other purchases. While good 5 is being bought, a reply for good
        // 7 is dropped and the wait goes on.
        if (!IsBuying || result.Operation.GoodId != CurrentGood?.Id)
            return;
        if (result.Operation.IsFailed)
            new GameEventShopItemBuyError(CurrentGood.Id, result.Operation.PurchaseState.ToString()).Publish();
        // The bundle must be in place before IsBuying turns false, because that change makes the
        // view model look at it at once. In the other order a successful purchase would look like
        // one without rewards.
        RewardBundle = result.Bundle;
        IsBuying = false;
    }

    private void BundleError(Exception exception)
    {
        // The id is reported as 0 if no good has been set.
        new GameEventShopItemBuyError(CurrentGood?.Id ?? 0, exception.Message).Publish();
        Log.Error("SpecialOfferModel: => offer buy error " + exception.Message);
        // RewardBundle isn't touched, so the view model finds no rewards. It closes the window for
        // a daily reward and otherwise lets the player try again.
        IsBuying = false;
    }
}
