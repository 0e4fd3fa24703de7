using Core.Rx.IoC;

namespace Lobby.Shop;

public sealed class VipPassOfferModel(ILogger log) : ModelBase<VipPassOfferModel>(log)
{
    private ISubject<ClientStoreGroupType> _userWantVipPass = null!;

    /// <summary>Gives the block of the shop where it stands.</summary>
    public IObservable<ClientStoreGroupType> UserWantVipPass => _userWantVipPass;

    public void GoToVipPass() => _userWantVipPass.OnNext(ClientStoreGroupType.VipPass);

    protected override void OnInitialize() => _userWantVipPass = RxExtensions.CreateSubject<ClientStoreGroupType>().AddTo(CompositeDisposable);
}

/// <summary>Tells those who watch many videos of the VIP pass.</summary>
public sealed class VipPassOfferViewModel(VipPassOfferModel model, ILogger log) : ViewModelBase<VipPassOfferModel, VipPassOfferViewModel>(model, log)
{
    public void GoToStoreClickHandler()
    {
        Model.GoToVipPass();
        CloseScreen();
    }

    public void CloseClickHandler() => CloseScreen();
}

public static class VipPassOffers
{
    /// <summary>Whoever is interested comes to where it is sold.</summary>
    public static void OfferVipPass(this IUIManager uiManager)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        if (uiManager.ShowView<VipPassOfferViewModel, VipPassOfferModel>() is { } offer)
            offer.UserWantVipPass.Subscribe(_ => uiManager.ShowVipPass()).AddTo(offer.CompositeDisposable);
    }

    /// <summary>Opens its page, with the shop behind it: offers may stand before its card there.</summary>
    public static ShopModel? ShowVipPass(this IUIManager uiManager)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        var shop = uiManager.ShowView<ShopViewModel, ShopModel>();
        shop?.SetCategory(ClientStoreGroupType.VipPass);
        uiManager.ShowView<VipPassViewModel>();
        return shop;
    }
}
