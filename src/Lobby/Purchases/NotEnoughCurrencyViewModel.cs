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
using Screens.Widgets.Tweens;

namespace Lobby.Purchases;

/// <inheritdoc cref="INotEnoughCurrency"/>
public sealed class NotEnoughCurrencyScreen(IUIManager uiManager) : INotEnoughCurrency
{
    public void Show(GoodDef good) => uiManager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()?.InitializeFromData(good);
}

/// <summary>Tells how far one is, how playing brings the rest, and sells the pack that would.</summary>
public sealed partial class NotEnoughCurrencyViewModel(
    IUIManager uiManager,
    IRoomController roomController,
    IUserProfileController profile,
    IVisualUserProfile visualProfile,
    ITopControlsController topControls,
    ITweenManager tweens,
    PurchaseShowcase showcase,
    CurrencyWays ways,
    NotEnoughCurrencyModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<NotEnoughCurrencyModel, NotEnoughCurrencyViewModel>(model, subViewModelFactory, log)
{
    // Whoever closes what a pack has brought may press once too often, and wouldn't want to pay for that.
    private const float PressPause = 0.5f;

    [Observable] public partial PurchaseButtonSubViewModel? PurchaseButton { get; private set; }

    [Observable] public partial INotEnoughCurrencyDataViewModel? NotEnoughCurrencyDataViewModel { get; private set; }

    private PlayerFigure? _figure;
    private bool _hasBoughtSmallPack;
    private ITween? _pause;

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public string AmountLabel => Model.CurrencyStuffData is { } pack ? pack.Amount.ToStringInvariant() : "";

    [Observable] public partial string Title { get; private set; } = "";

    public string PackCaption =>
        showcase.Localizer.Localize(Model.RequiredResource.Currency == ResourceType.GoldKrobles ? "NOT_ENOUGH_SWAP_KROBLES" : "NOT_ENOUGH_SWAP_GOLDKROBLES");

    /// <summary>What the money is for.</summary>
    [Observable] public partial SceneObject? WantedTemplateInstance { get; private set; }

    public bool HasWanted => WantedTemplateInstance is not null;

    [Observable] public partial IReadOnlyList<CurrencyWay> Ways { get; private set; } = [];

    /// <summary>How much the player has of what the pack costs, or the small one if there is one.</summary>
    [Observable] public partial float PackProgress { get; private set; } = 1f;

    [Observable] public partial string PackProgressLabel { get; private set; } = "";

    public string? PackCurrencySprite => Model.GoodDefCurrency is { } pack ? $"Icons-{pack.Currency.CurrencyIconName()}" : null;

    public bool HasSmallPack => Model.SmallGoodDef is not null;

    public bool IsPackAffordable => PackProgress >= 1f && Model.SmallGoodDef is null;

    public bool IsSmallPackAffordable => PackProgress >= 1f && Model.SmallGoodDef is not null;

    public bool IsSaving => PackProgress < 1f;

    public string PackPrice => Model.GoodDefCurrency?.CurrencyAmount.ToStringInvariant("N0") ?? "";

    public string SmallPackLabel => Model.SmallGoodDef is { } small ? ways.Describe(Model.RequiredResource.Currency, small.Amount) : "";

    public string SmallPackPrice => Model.SmallGoodDef?.CurrencyAmount.ToStringInvariant("N0") ?? "";

    [Observable] public partial OwnMoney? Money { get; private set; }

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public void PlayClickHandler()
    {
        uiManager.ToMainView();
        // The lobby asks before somebody leaves his team to play alone.
        if (!profile.IsTeamMember)
            roomController.Room?.RequestContext<ITitleScreenContext>()?.StartBattle();
    }

    public void BuySmallPackClickHandler()
    {
        if (!_hasBoughtSmallPack)
            Model.SmallPurchaseButton!.PurchaseGood();
    }

    public void CloseClickHandler()
    {
        if (Model.GoodDefCurrency is { } good)
            GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(good.Id, ActionName.Close).Publish();
        CloseScreen();
    }

    protected override void OnInitialize()
    {
        Money = new OwnMoney(visualProfile, topControls, Model.CompositeDisposable);
        _figure = new PlayerFigure(showcase.Skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        _figure.Show(profile.FindOwnLook());
        BindSubViewModel(model => model.PurchaseButton, viewModel => viewModel.PurchaseButton);
        BindSubViewModel(model => model.NotEnoughCurrencyData, viewModel => viewModel.NotEnoughCurrencyDataViewModel);
        Follow(Model.PurchaseButton!, CloseScreen);
        Follow(Model.SmallPurchaseButton!, OnSmallPackBought);
        Model.CompositeDisposable.Follow(
            Model,
            model => model.CurrencyStuffData,
            pack => StuffTemplateInstance = showcase.Templates.Replace(StuffTemplateInstance, StuffContextType.Common, pack));
        Model.When(model => model.RequiredResource).Subscribe(_ => ShowPrice()).AddTo(Model.CompositeDisposable);
        profile.DataUpdated.Where(_ => Model.RequiredResource.Amount > 0).Subscribe(_ => ShowProgress()).AddTo(Model.CompositeDisposable);
        Model.When(model => model.GoodDefCurrency).Subscribe(_ => ShowPackProgress()).AddTo(Model.CompositeDisposable);
        Model.When(model => model.SmallGoodDef).Subscribe(_ => ShowPackProgress()).AddTo(Model.CompositeDisposable);
        Model.When(model => model.GoodDefCurrency).StartWith(Model.GoodDefCurrency).Where(static good => good is not null)
            .Subscribe(static good => new GameViewEventNotEnoughCurrencyScreenAppear(good!.Id).Publish()).AddTo(Model.CompositeDisposable);

        void Follow(PurchaseButtonSubModel button, Action onBought)
        {
            button.StartPurchasing.Subscribe(static goodId => GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(goodId, ActionName.Buy).Publish())
                .AddTo(Model.CompositeDisposable);
            button.RewardBundleReceived.Subscribe(bundle => ShowBundle(bundle, onBought), _ => uiManager.NonCriticalErrorNotification())
                .AddTo(Model.CompositeDisposable);
        }
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        _pause?.Dispose();
        if (isFocused && _hasBoughtSmallPack)
            GoOn();
    }

    protected override void OnDispose()
    {
        _pause?.Dispose();
        StuffTemplateInstance = showcase.Templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);
        WantedTemplateInstance = showcase.Templates.Replace(WantedTemplateInstance, StuffContextType.Common, null);
        _figure?.Show(null);
    }

    private void OnSmallPackBought()
    {
        _hasBoughtSmallPack = true;
        // What it has brought couldn't be shown.
        if (IsFocused)
            GoOn();
    }

    /// <summary>Whoever has seen what a small pack brought goes on from there.</summary>
    private void GoOn()
    {
        if (Model.IsEnough)
        {
            CloseScreen();
            return;
        }
        _pause = tweens.BuildTween().Wait(PressPause);
        _pause.Play(() =>
        {
            _hasBoughtSmallPack = false;
            Model.InitializeFromData(Model.RequiredResource.Amount, Model.RequiredResource.Currency);
        });
    }

    private void ShowPrice()
    {
        WantedTemplateInstance = showcase.Templates.Replace(WantedTemplateInstance, StuffContextType.Common, Model.WantedStuff);
        ShowProgress();
    }

    /// <summary>Krobles may come while one looks.</summary>
    private void ShowProgress()
    {
        var (amount, currency) = Model.RequiredResource;
        Title = string.Format(
            CultureInfo.InvariantCulture,
            showcase.Localizer.Localize($"NOT_ENOUGH_{currency.ToString().ToUpperInvariant()}{(Model.WantedStuff is null ? "" : "_FOR")}"),
            Math.Max(0, amount - profile.Resources.GetValueOrDefault(currency)).ToStringInvariant("N0"),
            Model.WantedStuff?.GetName(showcase.Localizer));
        Ways = ways.Find(currency);
        ShowPackProgress();
    }

    private void ShowPackProgress()
    {
        if ((Model.SmallGoodDef ?? Model.GoodDefCurrency) is not { CurrencyAmount: > 0 } pack)
            return;
        var owned = profile.Resources.GetValueOrDefault(pack.Currency);
        PackProgress = Math.Min(1f, (float)owned / pack.CurrencyAmount);
        var saved = $"{owned.ToStringInvariant("N0")}/{pack.CurrencyAmount.ToStringInvariant("N0")}";
        // The picture shows the other pack.
        PackProgressLabel = Model.SmallGoodDef is { } small
            ? $"<sprite=\"CommonFontIcons\" name=\"Icons-{Model.RequiredResource.Currency.CurrencyIconName()}\">{small.Amount.ToStringInvariant()}:  {saved}"
            : saved;
    }

    private void ShowBundle(RewardBundle? bundle, Action onBought)
    {
        if (bundle is null)
            return;
        uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()
            ?.SetRewards(bundle.Rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
        onBought();
    }
}
