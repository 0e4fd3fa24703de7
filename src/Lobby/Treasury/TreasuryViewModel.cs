/*
 * Turns the treasury's state into labels and button groups, and handles the ways out of the
 * screen. Shop and VIP pass clicks only send a request to the model; the screens are swapped in
 * ShowTreasury, which listens to GoToShop and GoToVipPass. The view model itself reacts to watched
 * and failed advertising videos. The subscriptions are added to a CompositeDisposable, so they end
 * when it is disposed.
 */
using Client.Platform;
using Game.Client.Vellum.GameViewEvents.Screens;
using Lobby.Shop;
using Screens.Formatting;

namespace Lobby.Treasury;

/// <summary>The screen of the treasury, with its contents and the next refill.</summary>
public sealed partial class TreasuryViewModel(TreasuryModel model, IUIManager uiManager, ILogger log, ILocalizer localizer)
    : TreasuryViewModelBase<TreasuryModel, TreasuryViewModel>(model, log)
{
    /// <summary>
    /// The level counts from 0 but is shown from 1, so level 0 reads as 1.
    /// </summary>
    public string TreasuryLevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {(Model.TreasuryLevel + 1).ToStringInvariant()}";

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerValueLabel => Model.SecondsToRefill.SecondsToUIFormat(localizer);

    public bool IsChampionshipActive => Model.IsChampionshipActive;

    /// <summary>
    /// The tutorial mode drops the VIP button, so a tutorial without an available video gives an
    /// empty array.
    /// </summary>
    public string[] NoVipAdsGroupStates => (Model.IsAdvertisingVideoAvailable, Model.IsTutorialGameMode) switch
    {
        (true, false) => ["Adds-Btn", "Vip-Btn"],
        (true, true) => ["Adds-Btn"],
        (false, false) => ["Vip-Btn"],
        _ => [],
    };

    public void ShopClickHandler() => Model.RequestOpenShop();

    public void VipPassClickHandler() => Model.RequestOpenVipPass();

    protected override void OnInitialize()
    {
        Model.AdvertisingVideoWatched.Subscribe(_ =>
        {
            // The reward screen comes first because the VIP pass offer takes its result as an
            // argument.
            var refill = uiManager.ShowView<TreasuryAdRewardViewModel, TreasuryAdRewardModel>();
            if (Model.IsReadyToShowVipPassOffer())
                uiManager.OfferVipPass(refill, Model);
        }).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
    }
}

public sealed class TreasuryView : ViewBase<TreasuryViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryViewEnabled().Publish();
}

public static class TreasuryNavigation
{
    /// <summary>Opens the treasury. If the player wants to see the shop or the VIP pass from there, that screen replaces it.</summary>
    /// <param name="onLeft">Called when the player goes on to another screen.</param>
    public static void ShowTreasury(this IUIManager uiManager, Action? onLeft = null)
    {
        ArgumentNullException.ThrowIfNull(uiManager);
        // Without a treasury nothing is subscribed, and onLeft isn't called.
        if (uiManager.ShowView<TreasuryViewModel, TreasuryModel>() is not { } treasury)
            return;
        treasury.GoToShop.Subscribe(category => Leave(() => uiManager.ShowView<ShopViewModel, ShopModel>()?.SetCategory(category)))
            .AddTo(treasury.CompositeDisposable);
        treasury.GoToVipPass.Subscribe(_ => Leave(() => uiManager.ShowView<VipPassViewModel>())).AddTo(treasury.CompositeDisposable);

        // Runs onLeft before the next screen opens, and disposes the treasury only afterwards.
        void Leave(Action open)
        {
            onLeft?.Invoke();
            open();
            // Opening the other screen may already have ended the treasury, which then isn't
            // disposed again.
            if (treasury.IsInitialized)
                treasury.Dispose();
        }
    }
}
