using Core.Rx.IoC;

namespace Lobby.Shop;

public sealed class VipPassOfferModel(ILogger log) : ModelBase<VipPassOfferModel>(log)
{
    private ISubject<ClientStoreGroupType> _userWantVipPass = null!;

    /// <summary>Emits the category of the VIP pass when the player wants to see it.</summary>
    public IObservable<ClientStoreGroupType> UserWantVipPass => _userWantVipPass;

    public void GoToVipPass() => _userWantVipPass.OnNext(ClientStoreGroupType.VipPass);

    protected override void OnInitialize() => _userWantVipPass = RxExtensions.CreateSubject<ClientStoreGroupType>().AddTo(CompositeDisposable);
}

/// <summary>Recommends the VIP pass to players who watch many videos.</summary>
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
    /// <summary>Recommends the VIP pass, and opens its page if the player is interested.</summary>
    /// <param name="openWindows">The windows that would cover the page. They are closed before it opens.</param>
    public static void OfferVipPass(this IUIManager uiManager, params IModel?[] openWindows)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        if (uiManager.ShowView<VipPassOfferViewModel, VipPassOfferModel>() is not { } offer)
            return;
        offer.UserWantVipPass.Subscribe(_ =>
        {
            foreach (var window in openWindows)
            {
                if (window is { IsInitialized: true })
                    window.Dispose();
            }
            uiManager.ShowVipPass();
        }).AddTo(offer.CompositeDisposable);
    }

    /// <summary>Opens the page of the VIP pass, with the shop behind it, where other offers may come before the pass.</summary>
    public static ShopModel? ShowVipPass(this IUIManager uiManager)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        var shop = uiManager.ShowView<ShopViewModel, ShopModel>();
        shop?.SetCategory(ClientStoreGroupType.VipPass);
        uiManager.ShowView<VipPassViewModel>();
        return shop;
    }
}
