/*
 * Holds the data of the good shown in the purchase window and decides what closing that window
 * means. ShopPurchasingModel creates the submodel that fits the good's group, then hands it the
 * good through SetupPurchasingGood. When the player closes the window, GetCloseStatus tells
 * whether a confirmation is needed first, and HandleClose runs once the closing is certain.
 * Ordinary goods need neither step, while offers share a base class that derives both from
 * IsLastChance.
 */
using Client.Rewards;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.Championships;

namespace Lobby.Purchases;

public enum ShopPurchasingDataModelCloseStatus
{
    Ok = 0,

    /// <summary>Closing the window dismisses the offer.</summary>
    LastChance = 1,
}

/// <summary>The data of a good in the purchase window. Offers have more of them than other goods.</summary>
public interface IShopPurchasingDataModel : ISubModel
{
    void SetupPurchasingGood(GoodData goodData);

    /// <summary>
    /// Only answers a question and changes nothing, so it can be called even if the player then
    /// decides to keep the window open.
    /// </summary>
    ShopPurchasingDataModelCloseStatus GetCloseStatus();

    void HandleClose();
}

public sealed partial class ShopPurchasingDataCommonModel(IRoomController roomController, ILogger log)
    : SubModelBase<ShopPurchasingDataCommonModel>(log), IShopPurchasingDataModel
{
    [Observable] public partial bool IsChampionshipActive { get; private set; }

    [Observable] public partial StuffData? GoodStuff { get; private set; }

    [Observable] public partial GoodDef? CurrentGood { get; private set; }

    public void SetupPurchasingGood(GoodData goodData)
    {
        GoodStuff = goodData.StuffData;
        CurrentGood = goodData.GoodDef;
    }

    public ShopPurchasingDataModelCloseStatus GetCloseStatus() => ShopPurchasingDataModelCloseStatus.Ok;

    public void HandleClose()
    {
    }

    protected override void OnInitialize()
    {
        // Outside a room, or in one without championships, nothing is followed and
        // IsChampionshipActive stays false.
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is { } championships)
            CompositeDisposable.Follow(championships, championships => championships.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
    }
}

/// <summary>The base of the two types of offers, which only differ in their views.</summary>
public abstract partial class ShopPurchasingDataOfferModelBase<TSelf>(IRoomController roomController, ITimerManager timerManager, ILogger log)
    : BaseOfferDataModel<TSelf>(timerManager, log), IShopPurchasingDataModel
    where TSelf : class, ISubModel<TSelf>
{
    /// <summary>
    /// Stays null without a room or an offer context. HandleClose then skips nothing.
    /// </summary>
    private IOfferContext? _offers;

    [Observable] public partial ContentTypeCode ContentType { get; private set; }

    public void SetupPurchasingGood(GoodData goodData)
    {
        // An offer model needs a good with an Offer. Without one it logs an error and leaves its
        // current offer and ContentType as they were.
        if (goodData.Offer is not { } offer)
        {
            Log.Error("Can't get offer from good data");
            return;
        }
        UpdateCurrentOffer(goodData);
        ContentType = offer.ContentType;
    }

    public ShopPurchasingDataModelCloseStatus GetCloseStatus() =>
        IsLastChance ? ShopPurchasingDataModelCloseStatus.LastChance : ShopPurchasingDataModelCloseStatus.Ok;

    public void HandleClose()
    {
        // Only a last-chance offer is given up by closing. Other offers stay untouched, so the
        // player can come back to them.
        if (IsLastChance && CurrentGood?.Offer is { } offer)
            _offers?.SkipSpecialOfferState([offer.AssociatedGoodId]);
    }

    protected override void OnInitialize() => _offers = roomController.Room?.RequestContext<IOfferContext>();
}

/// <summary>An offer with several items.</summary>
public sealed class ShopPurchasingDataOfferModel(IRoomController roomController, ITimerManager timerManager, ILogger log)
    : ShopPurchasingDataOfferModelBase<ShopPurchasingDataOfferModel>(roomController, timerManager, log);

/// <summary>An offer with one item.</summary>
public sealed class ShopPurchasingDataOfferMediumModel(IRoomController roomController, ITimerManager timerManager, ILogger log)
    : ShopPurchasingDataOfferModelBase<ShopPurchasingDataOfferMediumModel>(roomController, timerManager, log);
