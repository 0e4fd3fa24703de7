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

/// <summary>The screen of the battle pass, with free rewards above the levels and paid ones below.</summary>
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
    public string TimeLabel =>
        string.Format(CultureInfo.InvariantCulture, localizer.Localize("SEASON_TIME_LEFT"), Model.SecondsLeft.SecondsToUIFormat(localizer));

    /// <summary>Whether the season ends at all. The last one in the content doesn't.</summary>
    public bool HasSeasonEnd => Model.SecondsLeft < int.MaxValue;

    public ViewModelCollection<BattlePassTierViewModel, BattlePassTierModel> Tiers => tiers;

    public ViewModelCollection<GreatPresentViewModel, GreatPresentModel> GreatPresents => greatPresents;

    /// <summary>Where to scroll the list, from 0 to 1: at first to the first reward that can be taken, or else to the player's level.</summary>
    [Observable] public partial float Place { get; private set; }

    /// <summary>Counts the requests to scroll to <see cref="Place"/>.</summary>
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

    /// <summary>The filled part of the final reward's section of the track. The first half of the progress fills the section before it.</summary>
    public float FinalWay => Math.Max(0f, GetFinalProgress() - 0.5f);

    public string FinalProgressLabel => $"{Model.FinalProgress.Points}/{Model.FinalProgress.Required}";

    [Observable] public partial PurchaseButtonSubViewModel? PassButton { get; private set; }

    [Observable] public partial PurchaseButtonSubViewModel? PassWithTiersButton { get; private set; }

    /// <summary>Whether to offer the next level. Players who own the pass have nothing else to buy here.</summary>
    public bool IsLevelOffered => Model.IsPassBought && Model.NextLevel > 0;

    public string NextLevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {Model.NextLevel.ToStringInvariant()}";

    public string NextLevelPrice => Model.NextLevelGood is { } good
        ? $"<size=130%><sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\"></size>{good.CurrencyAmount.ToStringInvariant()}"
        : "";

    /// <summary>Whether the player lacks gold krobles for the pass. The screen shows it before they click.</summary>
    public bool IsPassTooDear => GetPrice(Model.PassButton) > Model.GoldKrobles;

    public float PassFill => GetFill(Model.PassButton);

    public string PassFillLabel => GetFillLabel(Model.PassButton);

    public bool IsPassWithTiersTooDear => GetPrice(Model.PassWithTiersButton) > Model.GoldKrobles;

    public float PassWithTiersFill => GetFill(Model.PassWithTiersButton);

    public string PassWithTiersFillLabel => GetFillLabel(Model.PassWithTiersButton);

    [Observable] public partial string SaleLabel { get; private set; } = "";

    public void TakeClickHandler() => Model.TakeAll();

    public void TakeFinalClickHandler() => Model.TakeFinal();

    /// <summary>Asks for confirmation, because the button then sells the following level at once: a double click would buy both.</summary>
    public void BuyLevelClickHandler()
    {
        if (uiManager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>() is not { } purchase)
            return;
        var season = Model.Season!;
        var level = Model.NextLevel;
        var price = Model.NextLevelGood?.CurrencyAmount ?? 0;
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
        Model.When(model => model.WaitingCount).Subscribe(_ => UpdateTrackFill()).AddTo(Model.CompositeDisposable);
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
        UpdateTrackFill();
        Place = GetTrackPosition(FindFirst());
        foreach (var present in greatPresents)
        {
            present.Place = GetTrackPosition(present.Model.Tier.Level - 1);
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

    /// <summary>Updates the track. Levels are in the middle of their sections, so the first half of the progress fills the previous one.</summary>
    private void UpdateTrackFill()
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

    private float GetTrackPosition(int index)
    {
        // The final reward follows after the last level.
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
        // The purchase button reports failures itself.
        if (bundle is null)
            return;
        var season = Model.Season!;
        new GameViewEventBattlePassOfferBought(season.Id, season.GetDaysFromStart(), good.Id, good.CurrencyAmount).Publish();
        new GameViewEventBattlePassCongratulationPopupAppear().Publish();
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class BattlePassView : ViewBase<BattlePassViewModel>
{
    private int _handledMoves;

    /// <summary>Scrolls in LateUpdate, when the target has already been moved to its new position.</summary>
    protected override void LateUpdate()
    {
        if (ViewModel is not { } viewModel || viewModel.Moves == _handledMoves)
            return;
        _handledMoves = viewModel.Moves;
        SceneObject.GetComponentInChildren<ScrollToTargetAnimate>()?.ToTarget();
    }
}
