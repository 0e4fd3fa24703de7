using System.Globalization;
using Client.Events.Analytics;
using Client.Rewards;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Client.Vellum.GameViewEvents.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;

namespace Lobby.BattlePass;

/// <summary>The levels of the season: presents for everybody above, those of the pass below.</summary>
public sealed partial class BattlePassViewModel(
    ITopControlsController topControls,
    IUIManager uiManager,
    ILocalizer localizer,
    IStuffTemplateProcessor templates,
    ViewModelCollection<BattlePassTierViewModel, BattlePassTierModel> tiers,
    BattlePassScreenModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<BattlePassScreenModel, BattlePassViewModel>(model, subViewModelFactory, log)
{
    public string TimeLabel => string.Format(CultureInfo.InvariantCulture, localizer.Localize("SEASON_TIME_LEFT"), Model.SecondsLeft.SecondsToUIFormat(localizer));

    public ViewModelCollection<BattlePassTierViewModel, BattlePassTierModel> Tiers => tiers;

    /// <summary>Where the list opens, from 0 to 1: with the first present to take, or else where the player stands.</summary>
    [Observable] public partial float Place { get; private set; }

    public bool IsPassBought => Model.IsPassBought;

    public bool CanTake => Model.WaitingCount > 0;

    public string TakeLabel => localizer.Localize(Model.WaitingCount switch { 1 => "SEASON_TAKE", 2 => "SEASON_TAKE_BOTH", _ => "SEASON_TAKE_ALL" });

    public bool IsTaking => Model.IsTaking;

    [Observable] public partial SceneObject? FinalTemplate { get; private set; }

    public string? FinalCountLabel => Model.FinalRewardsCount > 1 ? Model.FinalRewardsCount.ToStringInvariant() : null;

    public bool CanTakeFinal => Model.FinalRewardsCount > 0;

    public bool IsOnFinal => Model.FinalProgress.Required > 0;

    public float FinalFill => Model.FinalProgress.Required == 0 ? 0f : (float)Model.FinalProgress.Points / Model.FinalProgress.Required;

    public string FinalProgressLabel => $"{Model.FinalProgress.Points}/{Model.FinalProgress.Required}";

    [Observable] public partial PurchaseButtonSubViewModel? PassButton { get; private set; }

    [Observable] public partial PurchaseButtonSubViewModel? PassWithTiersButton { get; private set; }

    /// <summary>What is lacking is seen before anybody presses.</summary>
    public bool IsPassTooDear => GetPrice(Model.PassButton) > Model.GoldKrobles;

    public float PassFill => GetFill(Model.PassButton);

    public string PassFillLabel => GetFillLabel(Model.PassButton);

    public bool IsPassWithTiersTooDear => GetPrice(Model.PassWithTiersButton) > Model.GoldKrobles;

    public float PassWithTiersFill => GetFill(Model.PassWithTiersButton);

    public string PassWithTiersFillLabel => GetFillLabel(Model.PassWithTiersButton);

    public void TakeClickHandler() => Model.TakeAll();

    public void TakeFinalClickHandler() => Model.TakeFinal();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        tiers.Bind(Model.Tiers);
        BindSubViewModel(model => model.PassButton, viewModel => viewModel.PassButton);
        BindSubViewModel(model => model.PassWithTiersButton, viewModel => viewModel.PassWithTiersButton);
        FinalTemplate = templates.Replace(FinalTemplate, StuffContextType.Common, Model.FinalReward);
        Model.When(model => model.WaitingCount).StartWith(Model.WaitingCount).Subscribe(_ => ShowWay()).AddTo(Model.CompositeDisposable);
        Place = FindPlace();
        Model.RewardsTaken.Subscribe(Reveal).AddTo(Model.CompositeDisposable);
        foreach (var button in new[] { Model.PassButton, Model.PassWithTiersButton }.OfType<PurchaseButtonSubModel>())
            button.RewardBundleReceived.Subscribe(bundle => OnBought(button.GoodDef!, bundle)).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.BattlePassState);
    }

    protected override void OnDispose()
    {
        FinalTemplate = templates.Replace(FinalTemplate, StuffContextType.Common, null);
        tiers.Unbind();
    }

    private static int GetPrice(PurchaseButtonSubModel? button) => button?.GoodDef?.CurrencyAmount ?? 0;

    private float GetFill(PurchaseButtonSubModel? button) => Math.Clamp((float)Model.GoldKrobles / Math.Max(1, GetPrice(button)), 0f, 1f);

    private string GetFillLabel(PurchaseButtonSubModel? button) => $"{Model.GoldKrobles}/{GetPrice(button)}";

    /// <summary>Levels stand in the middle of their part of the way.</summary>
    private void ShowWay()
    {
        for (var i = 0; i < tiers.Count; i++)
        {
            var next = i + 1 < tiers.Count ? tiers[i + 1].Progress : Model.FinalProgress.Required > 0 ? FinalFill : 0f;
            tiers[i].Way = tiers[i].IsReached
                ? i + 1 < tiers.Count && tiers[i + 1].IsReached ? 1f : 0.5f + Math.Min(0.5f, next)
                : Math.Max(0f, tiers[i].Progress - 0.5f);
        }
    }

    private float FindPlace()
    {
        var place = tiers.Index().FirstOrDefault(static tier => tier.Item.CanTakeFree || tier.Item.CanTakePaid, (-1, null!)).Index;
        if (place < 0)
            place = Math.Max(0, tiers.Count(static tier => tier.IsReached) - 1);
        // Behind the last level there is one more.
        float[] widths = [.. tiers.Select(static tier => tier.Room.X), BattlePassTierViewModel.Small.X];
        return (widths.Take(place).Sum() + widths[place] / 2f) / widths.Sum();
    }

    private void Reveal(TakenRewards taken)
    {
        if (taken.HasFailed)
            uiManager.NonCriticalErrorNotification();
        if (taken.Rewards.Count > 0)
            uiManager.RevealRewards(taken.Rewards);
    }

    private void OnBought(GoodDef good, RewardBundle? bundle)
    {
        if (bundle is null)
        {
            uiManager.NonCriticalErrorNotification();
            return;
        }
        var season = Model.Season!;
        new GameViewEventBattlePassOfferBought(season.Id, season.GetDaysFromStart(), good.Id, good.CurrencyAmount).Publish();
        new GameViewEventBattlePassCongratulationPopupAppear().Publish();
    }
}

/// <summary>Lessons look for it by its class.</summary>
public sealed class BattlePassView : ViewBase<BattlePassViewModel>;
