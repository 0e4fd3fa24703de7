using System.Globalization;
using System.Numerics;
using Client.Events.Analytics;
using Client.Rewards;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Client.Vellum.GameViewEvents.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.Purchases;
using Screens.Formatting;
using Screens.Widgets.Lists;

namespace Lobby.BattlePass;

/// <summary>The levels of the season: presents for everybody above, those of the pass below.</summary>
public sealed partial class BattlePassViewModel(
    ITopControlsController topControls,
    IUIManager uiManager,
    ILocalizer localizer,
    IStuffTemplateProcessor templates,
    ViewModelCollection<BattlePassTierViewModel, BattlePassTierModel> tiers,
    ViewModelCollection<GreatPresentViewModel, GreatPresentModel> greatPresents,
    BattlePassScreenModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<BattlePassScreenModel, BattlePassViewModel>(model, subViewModelFactory, log)
{
    public string TimeLabel => string.Format(CultureInfo.InvariantCulture, localizer.Localize("SEASON_TIME_LEFT"), Model.SecondsLeft.SecondsToUIFormat(localizer));

    /// <summary>The last season of the design lasts for ever.</summary>
    public bool HasSeasonEnd => Model.SecondsLeft < int.MaxValue;

    public ViewModelCollection<BattlePassTierViewModel, BattlePassTierModel> Tiers => tiers;

    public ViewModelCollection<GreatPresentViewModel, GreatPresentModel> GreatPresents => greatPresents;

    /// <summary>What is in the middle of the list, from 0 to 1. It opens with the first present to take, or else where the player stands.</summary>
    [Observable] public partial float Place { get; private set; }

    /// <summary>Counts how often the list is to go there.</summary>
    [Observable] public partial int Moves { get; private set; }

    public bool IsPassBought => Model.IsPassBought;

    public bool CanTake => Model.WaitingCount > 0;

    public string TakeLabel => localizer.Localize(Model.WaitingCount switch { 1 => "SEASON_TAKE", 2 => "SEASON_TAKE_BOTH", _ => "SEASON_TAKE_ALL" });

    public bool IsTaking => Model.IsTaking;

    [Observable] public partial SceneObject? FinalTemplate { get; private set; }

    public string? FinalCountLabel => Model.FinalRewardsCount > 1 ? Model.FinalRewardsCount.ToStringInvariant() : null;

    public bool CanTakeFinal => Model.FinalRewardsCount > 0;

    public Vector2 FinalOffset => CanTakeFinal ? BattlePassTierViewModel.Lifted : default;

    public bool IsOnFinal => Model.FinalProgress.Required > 0;

    /// <summary>Of the way to it; the first half lies before the last level's end.</summary>
    public float FinalWay => Math.Max(0f, GetFinalProgress() - 0.5f);

    public string FinalProgressLabel => $"{Model.FinalProgress.Points}/{Model.FinalProgress.Required}";

    [Observable] public partial PurchaseButtonSubViewModel? PassButton { get; private set; }

    [Observable] public partial PurchaseButtonSubViewModel? PassWithTiersButton { get; private set; }

    /// <summary>To whoever has nothing else to buy here.</summary>
    public bool IsLevelOffered => Model.IsPassBought && Model.NextLevel > 0;

    public string NextLevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {Model.NextLevel.ToStringInvariant()}";

    public string NextLevelPrice => Model.NextLevelGood is { } good
        ? $"<size=130%><sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\"></size>{good.CurrencyAmount.ToStringInvariant()}"
        : "";

    /// <summary>What is lacking is seen before anybody presses.</summary>
    public bool IsPassTooDear => GetPrice(Model.PassButton) > Model.GoldKrobles;

    public float PassFill => GetFill(Model.PassButton);

    public string PassFillLabel => GetFillLabel(Model.PassButton);

    public bool IsPassWithTiersTooDear => GetPrice(Model.PassWithTiersButton) > Model.GoldKrobles;

    public float PassWithTiersFill => GetFill(Model.PassWithTiersButton);

    public string PassWithTiersFillLabel => GetFillLabel(Model.PassWithTiersButton);

    [Observable] public partial string SaleLabel { get; private set; } = "";

    public void TakeClickHandler() => Model.TakeAll();

    public void TakeFinalClickHandler() => Model.TakeFinal();

    /// <summary>Asks first: the next one is offered at the same place at once.</summary>
    public void BuyLevelClickHandler()
    {
        if (uiManager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>() is not { } purchase)
            return;
        var (season, level, price) = (Model.Season!, Model.NextLevel, Model.NextLevelGood?.CurrencyAmount ?? 0);
        Model.SellLevel(purchase);
        purchase.When(purchase => purchase.RewardBundle).Where(static bundle => bundle is not null).Subscribe(_ =>
            new GameViewEventBattlePassTierLevelBought(season.Id, season.GetDaysFromStart(), price, Model.BoughtLevelsCount, level).Publish())
            .AddTo(purchase.CompositeDisposable);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        tiers.Bind(Model.Tiers);
        BindSubViewModel(model => model.PassButton, viewModel => viewModel.PassButton);
        BindSubViewModel(model => model.PassWithTiersButton, viewModel => viewModel.PassWithTiersButton);
        greatPresents.Bind(Model.GreatPresents);
        Model.When(model => model.WaitingCount).Subscribe(_ => ShowWay()).AddTo(Model.CompositeDisposable);
        ShowSeason();
        Model.When(model => model.Season).Subscribe(_ =>
        {
            ShowSeason();
            Moves++;
        }).AddTo(Model.CompositeDisposable);
        Model.RewardsTaken.Subscribe(Reveal).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.BattlePassState);
    }

    protected override void OnDispose()
    {
        FinalTemplate = templates.Replace(FinalTemplate, StuffContextType.Common, null);
        greatPresents.Unbind();
        tiers.Unbind();
    }

    private void ShowSeason()
    {
        FinalTemplate = templates.Replace(FinalTemplate, StuffContextType.Common, Model.FinalReward);
        ShowWay();
        Place = GetPlace(FindFirst());
        foreach (var present in greatPresents)
        {
            present.Place = GetPlace(present.Model.Tier.Level - 1);
            present.Model.When(model => model.Asked).Subscribe(_ =>
            {
                Place = present.Place;
                Moves++;
            }).AddTo(Model.CompositeDisposable);
        }
        SaleLabel = Model.PassWithTiersButton?.GoodDef is { MarkerType: not GoodMarkerType.None } good
            ? string.Format(CultureInfo.InvariantCulture, localizer.Localize(good.MarkerType.GetLocalisationKey()), [.. good.MarkerParams])
            : "";
        foreach (var button in new[] { Model.PassButton, Model.PassWithTiersButton }.OfType<PurchaseButtonSubModel>())
            button.RewardBundleReceived.Subscribe(bundle => OnBought(button.GoodDef!, bundle)).AddTo(Model.CompositeDisposable);
    }

    private float GetFinalProgress() => Model.FinalProgress.Required == 0 ? 0f : (float)Model.FinalProgress.Points / Model.FinalProgress.Required;

    private static int GetPrice(PurchaseButtonSubModel? button) => button?.GoodDef?.CurrencyAmount ?? 0;

    private float GetFill(PurchaseButtonSubModel? button) => Math.Clamp((float)Model.GoldKrobles / Math.Max(1, GetPrice(button)), 0f, 1f);

    private string GetFillLabel(PurchaseButtonSubModel? button) => $"{Model.GoldKrobles}/{GetPrice(button)}";

    /// <summary>Levels stand in the middle of their part of the way.</summary>
    private void ShowWay()
    {
        for (var i = 0; i < tiers.Count; i++)
        {
            var next = i + 1 < tiers.Count ? tiers[i + 1].Progress : GetFinalProgress();
            tiers[i].Way = tiers[i].IsReached
                ? i + 1 < tiers.Count && tiers[i + 1].IsReached ? 1f : 0.5f + Math.Min(0.5f, next)
                : Math.Max(0f, tiers[i].Progress - 0.5f);
        }
    }

    private int FindFirst() => tiers.Index().FirstOrDefault(
        static tier => tier.Item.CanTakeFree || tier.Item.CanTakePaid, (Math.Max(0, tiers.Count(static tier => tier.IsReached) - 1), null!)).Index;

    private float GetPlace(int index)
    {
        // Behind the last level there is one more.
        float[] widths = [.. tiers.Select(static tier => tier.Room.X), BattlePassTierViewModel.Small.X];
        return (widths.Take(index).Sum() + widths[index] / 2f) / widths.Sum();
    }

    private void Reveal(TakenRewards taken)
    {
        if (taken.HasFailed)
            uiManager.NonCriticalErrorNotification();
        if (taken.Rewards.Count > 0)
            uiManager.RevealPresents(taken.Rewards);
    }

    private void OnBought(GoodDef good, RewardBundle? bundle)
    {
        // Whoever is refused hears of it anyway.
        if (bundle is null)
            return;
        var season = Model.Season!;
        new GameViewEventBattlePassOfferBought(season.Id, season.GetDaysFromStart(), good.Id, good.CurrencyAmount).Publish();
        new GameViewEventBattlePassCongratulationPopupAppear().Publish();
    }
}

/// <summary>Lessons look for it by its class.</summary>
public sealed class BattlePassView : ViewBase<BattlePassViewModel>
{
    private int _moves;

    /// <summary>The mark that it goes to has its new place by now.</summary>
    protected override void LateUpdate()
    {
        if (ViewModel is not { } viewModel || viewModel.Moves == _moves)
            return;
        _moves = viewModel.Moves;
        SceneObject.GetComponentInChildren<ScrollToTargetAnimate>()?.ToTarget();
    }
}
