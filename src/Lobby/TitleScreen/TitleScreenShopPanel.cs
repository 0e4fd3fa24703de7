/*
 * Shows a marker on the shop button while something in the shop is free, and opens the shop at its
 * offers. The sub-model combines a video reward, the daily reward and the VIP daily reward into
 * one flag, and works it out again when one of its sources changes.
 */
using Client.Events.Analytics;
using Game.Common.Definitions.Enums;
using Lobby.Gifts;
using Lobby.Shop;

namespace Lobby.TitleScreen;

/// <summary>Whether the shop has something for free.</summary>
public sealed partial class TitleScreenShopSubModel(ILogger log, IRoomController roomController, IUserProfileController profile)
    : SubModelBase<TitleScreenShopSubModel>(log)
{
    private IBonusGiftContext? _gifts;

    [Observable] public partial bool IsFreeMarkerAvailable { get; private set; }

    protected override void OnInitialize()
    {
        // Null without a room or its gifts. The video reward then counts as missing, while the two
        // daily rewards still work.
        _gifts = roomController.Room?.RequestContext<IBonusGiftContext>();
        _gifts?.When(gifts => gifts.AdRewardsEntry).Subscribe(_ => OnRewardsUpdated()).AddTo(CompositeDisposable);
        profile.When(profile => profile.DailyReward).Subscribe(_ => OnRewardsUpdated()).AddTo(CompositeDisposable);
        profile.WhenAny(profile => profile.VipDailyReward, profile => profile.Licences).Subscribe(_ => OnRewardsUpdated()).AddTo(CompositeDisposable);
        OnRewardsUpdated();
    }

    /// <summary>
    /// One source is enough. The VIP reward also needs the licence, which is why Licences is
    /// watched together with it.
    /// </summary>
    private void OnRewardsUpdated() => IsFreeMarkerAvailable = _gifts?.HasVideoLeft(AdRewardPointCode.StoreGifts) == true
        || profile.DailyReward is { IsAvailable: true }
        || (profile.VipDailyReward is { IsAvailable: true } && profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
}

public sealed partial class TitleScreenShopSubViewModel(TitleScreenShopSubModel model, ILogger log, IUIManager uiManager)
    : SubViewModelBase<TitleScreenShopSubModel, TitleScreenShopSubViewModel>(model, log)
{
    public bool ShowNotifier => Model.IsFreeMarkerAvailable;

    public void ShopClickHandler()
    {
        // Sent before the shop opens, and so even if no view is returned.
        new GameViewEventShopScreenOpen((int)ScreenType.TitleScreen).Publish();
        uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(ClientStoreGroupType.Offers);
    }
}
