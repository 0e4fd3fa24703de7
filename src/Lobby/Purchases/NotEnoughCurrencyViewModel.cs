/*
 * Opens and drives the window for a player who lacks krobles or gold krobles. The screen class
 * shows the view and hands the good to the model, which finds a pack; the view model subscribes to
 * the model and the profile in OnInitialize and refreshes title, pictures and progress whenever
 * the price, the pack or the balance changes. The click handlers lead to a battle, to the same
 * window for the pack's own currency, or out. Subscriptions live in the model's
 * CompositeDisposable, while pictures and the figure are released in OnDispose.
 */
using System.Globalization;
using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.TitleScreen;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Purchases;

/// <inheritdoc cref="INotEnoughCurrency"/>
public sealed class NotEnoughCurrencyScreen(IUIManager uiManager) : INotEnoughCurrency
{
    /// <summary>
    /// If ShowView returns null, nothing is initialized and the call has no effect.
    /// </summary>
    public void Show(GoodDef good) => uiManager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()?.InitializeFromData(good);
}

/// <summary>Shows how much currency is missing, how to earn it by playing, and a pack that contains it.</summary>
public sealed partial class NotEnoughCurrencyViewModel(
    IUIManager uiManager,
    IRoomController roomController,
    IUserProfileController profile,
    IVisualUserProfile visualProfile,
    ITopControlsController topControls,
    PurchaseShowcase showcase,
    CurrencyWayFinder wayFinder,
    NotEnoughCurrencyModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<NotEnoughCurrencyModel, NotEnoughCurrencyViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial PurchaseButtonSubViewModel? PurchaseButton { get; private set; }

    [Observable] public partial INotEnoughCurrencyDataViewModel? NotEnoughCurrencyDataViewModel { get; private set; }

    private PlayerFigure? _figure;

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public string AmountLabel => Model.CurrencyStuffData is { } pack ? pack.Amount.ToStringInvariant() : "";

    [Observable] public partial string Title { get; private set; } = "";

    /// <summary>
    /// The key names the currency that isn't missing: for gold krobles it ends in KROBLES,
    /// otherwise in GOLDKROBLES.
    /// </summary>
    public string PackCaption =>
        showcase.Localizer.Localize(Model.RequiredResource.Currency == ResourceType.GoldKrobles ? "NOT_ENOUGH_SWAP_KROBLES" : "NOT_ENOUGH_SWAP_GOLDKROBLES");

    /// <summary>The picture of what the player wants to buy.</summary>
    [Observable] public partial SceneObject? WantedTemplateInstance { get; private set; }

    public bool HasWanted => WantedTemplateInstance is not null;

    [Observable] public partial IReadOnlyList<CurrencyWay> Ways { get; private set; } = [];

    /// <summary>The share of the pack's price that the player has.</summary>
    [Observable] public partial float PackProgress { get; private set; } = 1f;

    [Observable] public partial string PackProgressLabel { get; private set; } = "";

    public string? PackCurrencySprite => Model.GoodDefCurrency is { } pack ? $"Icons-{pack.Currency.CurrencyIconName()}" : null;

    /// <summary>
    /// PackProgress starts at 1 and ShowPackProgress skips packs without a CurrencyAmount, so the
    /// pack counts as affordable until one with such a price is shown.
    /// </summary>
    public bool IsPackAffordable => PackProgress >= 1f;

    [Observable] public partial OwnMoney? Money { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public void PlayClickHandler()
    {
        uiManager.ToMainView();
        // Team members have to start in the lobby, which asks them before they leave the team.
        if (!profile.IsTeamMember)
            roomController.Room?.RequestContext<ITitleScreenContext>()?.StartBattle();
    }

    /// <summary>
    /// Shows how to get the currency that the pack costs. Krobles and gold krobles are sold for each other, so that this may lead back to the
    /// previous window.
    /// </summary>
    public void SavedClickHandler()
    {
        // The window for the other currency is still open below, so closing this one leads back to
        // it. Opening another instead would stack windows with every click.
        if (Model.IsFromOtherCurrency)
        {
            CloseScreen();
        }
        else if (uiManager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>() is { } other)
        {
            // Makes the same button in the new window come back here. The pack then becomes the
            // wanted good there: if it costs 30 gold krobles, the new window asks for 30 gold
            // krobles. A pack must have been found, since InitializeFromData throws on null.
            other.IsFromOtherCurrency = true;
            other.InitializeFromData(Model.GoodDefCurrency!);
        }
    }

    public void CloseClickHandler()
    {
        // The event needs the id of a good, so closing without a pack isn't reported. The other
        // ways out call CloseScreen directly and don't report a Close action.
        if (Model.GoodDefCurrency is { } good)
            GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(good.Id, ActionName.Close).Publish();
        CloseScreen();
    }

    protected override void OnInitialize()
    {
        Money = new OwnMoney(visualProfile, topControls, Model.CompositeDisposable);
        _figure = new PlayerFigure(showcase.Skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        _figure.Show(profile.FindSelectedCharacterDescriptor());
        BindSubViewModel(model => model.PurchaseButton, viewModel => viewModel.PurchaseButton);
        BindSubViewModel(model => model.NotEnoughCurrencyData, viewModel => viewModel.NotEnoughCurrencyDataViewModel);
        // The model creates the button in its own OnInitialize, which must have run before this.
        var button = Model.PurchaseButton!;
        button.StartPurchasing.Subscribe(static goodId => GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(goodId, ActionName.Buy).Publish())
            .AddTo(Model.CompositeDisposable);
        // A failed stream brings a notification and leaves this window open; a received bundle
        // goes to ShowBundle.
        button.RewardBundleReceived.Subscribe(ShowBundle, _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(
            Model,
            model => model.CurrencyStuffData,
            pack => StuffTemplateInstance = showcase.Templates.Replace(StuffTemplateInstance, StuffContextType.Common, pack));
        // The model sets WantedStuff before RequiredResource, so ShowPrice already finds the good
        // that belongs to the new price.
        Model.When(model => model.RequiredResource).Subscribe(_ => ShowPrice()).AddTo(Model.CompositeDisposable);
        // Until the model has been given a price, the amount is 0 and there is nothing to update.
        profile.DataUpdated.Where(_ => Model.RequiredResource.Amount > 0).Subscribe(_ => ShowProgress()).AddTo(Model.CompositeDisposable);
        // The model sets the pack only after the price, so the refresh that the price sets off may
        // still see the previous pack. This one follows with the right one.
        Model.When(model => model.GoodDefCurrency).Subscribe(ShowPackProgress).AddTo(Model.CompositeDisposable);
        // StartWith covers a pack that was found before this subscription. Null is dropped because
        // the event needs an id.
        Model.When(model => model.GoodDefCurrency).StartWith(Model.GoodDefCurrency).Where(static good => good is not null)
            .Subscribe(static good => new GameViewEventNotEnoughCurrencyScreenAppear(good!.Id).Publish()).AddTo(Model.CompositeDisposable);
    }

    /// <summary>
    /// The figure is null if OnInitialize hasn't run, hence the conditional call.
    /// </summary>
    protected override void OnDispose()
    {
        StuffTemplateInstance = showcase.Templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);
        WantedTemplateInstance = showcase.Templates.Replace(WantedTemplateInstance, StuffContextType.Common, null);
        _figure?.Show(null);
    }

    private void ShowPrice()
    {
        WantedTemplateInstance = showcase.Templates.Replace(WantedTemplateInstance, StuffContextType.Common, Model.WantedStuff);
        ShowProgress();
    }

    /// <summary>Updates the amounts, since the player may receive krobles while the window is open.</summary>
    private void ShowProgress()
    {
        // The key is built from the currency's name and the wanted good: missing krobles for a
        // good give NOT_ENOUGH_KROBLES_FOR, without a good NOT_ENOUGH_KROBLES. Placeholder 0 is
        // the shortfall, 1 the good's name. With a price of 200 and 150 owned the shortfall is 50;
        // with 250 owned it is 0, not negative.
        var (amount, currency) = Model.RequiredResource;
        Title = string.Format(
            CultureInfo.InvariantCulture,
            showcase.Localizer.Localize($"NOT_ENOUGH_{currency.ToString().ToUpperInvariant()}{(Model.WantedStuff is null ? "" : "_FOR")}"),
            Math.Max(0, amount - profile.Resources.GetValueOrDefault(currency)),
            Model.WantedStuff?.GetName(showcase.Localizer));
        Ways = wayFinder.Find(currency);
        ShowPackProgress(Model.GoodDefCurrency);
    }

    private void ShowPackProgress(GoodDef? pack)
    {
        // Skips a missing pack and a price of 0, which would divide by zero. The previous progress
        // and label then stay.
        if (pack is not { CurrencyAmount: > 0 })
            return;
        var owned = profile.Resources.GetValueOrDefault(pack.Currency);
        // Only the progress is capped: 30 owned of 120 gives 0.25 and "30/120", while 150 gives 1
        // and "150/120".
        PackProgress = Math.Min(1f, (float)owned / pack.CurrencyAmount);
        PackProgressLabel = $"{owned}/{pack.CurrencyAmount}";
    }

    private void ShowBundle(RewardBundle? bundle)
    {
        if (bundle is null)
            return;
        // The rewards open before this window closes. A null bundle has returned above and leaves
        // the window open.
        uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()
            ?.SetRewards(bundle.Rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
        CloseScreen();
    }
}
