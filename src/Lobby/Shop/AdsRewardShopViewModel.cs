/*
 * Presents the video gift as a shop card, with texts, a counter and a scene object that follow the
 * state of AdsRewardShopModel. A click starts the video if one is left and otherwise shows a
 * message. Once the model announces granted rewards, they are revealed, and an offer of the VIP
 * pass may follow. The category picked there goes back through the model before the VIP pass
 * screen opens.
 */
using Client.App.Notices;
using Client.Platform;
using Client.Rewards;
using Client.Themes;
using Engine;
using Engine.Graphics;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.Stuff;
using Screens.Formatting;

namespace Lobby.Shop;

/// <summary>The card of the present for a video.</summary>
public sealed partial class AdsRewardShopViewModel(
    ILocalizer localizer,
    IUIManager uiManager,
    IStuffTemplateProcessor templates,
    IColorThemeConfigs themes,
    IDevToolSettings devSettings,
    AdsRewardShopModel model,
    ILogger log) : ViewModelBase<AdsRewardShopModel, AdsRewardShopViewModel>(model, log)
{
    public bool IsAvailable => Model.IsAvailable;

    /// <summary>
    /// The plain opposite of IsAvailable, so it is also true before the model has read its first
    /// counts.
    /// </summary>
    public bool IsReceived => !Model.IsAvailable;

    public string FooterLabel => localizer.Localize(Model.IsAvailable ? "ITEM_FREE" : "RECEIVED_LABEL");

    public string About => Model.IsAvailable
        ? localizer.Localize(Model.IsVipPassActive ? "SHOP_VIDEO_GIFT_VIP" : "SHOP_VIDEO_GIFT_ABOUT")
        : localizer.FormatShopTime("SHOP_TIME_TO_NEXT", Model.SecondsToRefresh);

    /// <summary>
    /// Reads "2/5" after two of five videos.
    /// </summary>
    public string AdCounter => $"{Model.WatchedCount}/{Model.TotalCount}";

    public string TimerValue => Model.SecondsToRefresh.SecondsToUIFormat(localizer);

    public string StuffIdLabel => Model.StuffId.ToStringInvariant();

    /// <summary>
    /// Read once on construction, so a later change of the setting doesn't reach an existing card.
    /// </summary>
    public bool ShowGoodId { get; } = devSettings.MetaSettings.ShowDebugInfo;

    public bool IsVipPassActive => Model.IsVipPassActive;

    /// <summary>
    /// Falls back to the default colour until there is a present to take the theme from.
    /// </summary>
    public Color ShopCardBackgroundColor => Model.CurrentStuff is { } gift ? themes.GetTheme(gift.Type, gift.Rareness).ShopCardBackgroundSprite : default;

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public void ClickOnGood()
    {
        if (Model.IsAvailable)
            Model.ShowAdvertisingVideo();
        else
            uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_SHOP_NOT_AVAILABLE"));
    }

    protected override void OnInitialize()
    {
        Model.CompositeDisposable.Follow(Model, model => model.CurrentStuff, ShowGift);
        Model.AdvertisingVideoWatched.Subscribe(Reveal).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
    }

    /// <summary>
    /// Passing null swaps the current template for no present, so the scene object doesn't outlast
    /// the card.
    /// </summary>
    protected override void OnDispose() => ShowGift(null);

    /// <summary>
    /// The old instance is handed over together with the new present, so the result must be stored
    /// for the next replacement.
    /// </summary>
    private void ShowGift(StuffData? gift) =>
        StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.ShopMedium, gift);

    private void Reveal(IReadOnlyList<StuffRewardDescription> rewards)
    {
        uiManager.RevealRewards(rewards);
        // The readiness check comes first, so the offer isn't opened needlessly. If the view can't
        // be shown, there is no offer to subscribe to.
        if (Model.IsReadyToShowVipPassOffer() && uiManager.ShowView<VipPassOfferViewModel, VipPassOfferModel>() is { } offer)
        {
            // Tied to the lifetime of the offer and not of the card, so it ends when the offer is
            // disposed.
            offer.UserWantVipPass.Subscribe(category =>
            {
                // The category is sent out before the screen opens, so subscribers of the model
                // hear of it first.
                Model.OnUserWantVipPass(category);
                uiManager.ShowView<VipPassViewModel>();
            }).AddTo(offer.CompositeDisposable);
        }
    }
}
