namespace Lobby.Shop;

/// <summary>The card of the VIP pass in the shop, which leads to its page.</summary>
public sealed partial class VipPassShopViewModel(IUIManager uiManager, ILocalizer localizer, VipPassShopModel model, ILogger log)
    : ViewModelBase<VipPassShopModel, VipPassShopViewModel>(model, log)
{
    public bool IsVipPassActive => Model.IsVipPassActive;

    public bool IsContainsBattlePath => Model.IsSubscriptionContainsBattlePath;

    public string ButtonLabel => localizer.Localize(Model.IsVipPassActive ? "VIP_OFFER_INFO_BUTTON" : "VIP_OFFER_BUY_BUTTON");

    public void ClickHandler() => uiManager.ShowView<VipPassViewModel>();
}
