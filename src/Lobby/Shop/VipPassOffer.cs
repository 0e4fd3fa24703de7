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
        {
            offer.UserWantVipPass.Subscribe(category => uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(category))
                .AddTo(offer.CompositeDisposable);
        }
    }
}
