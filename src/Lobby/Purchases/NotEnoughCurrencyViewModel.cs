using Client.Events.Analytics;
using Client.Rewards;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;

namespace Lobby.Purchases;

/// <inheritdoc cref="INotEnoughCurrency"/>
public sealed class NotEnoughCurrency(IUIManager uiManager) : INotEnoughCurrency
{
    public void Show(GoodDef good) => uiManager.ShowView<NotEnoughCurrencyViewModel, NotEnoughCurrencyModel>()?.InitializeFromData(good);
}

public sealed partial class NotEnoughCurrencyViewModel(
    IUIManager uiManager,
    IStuffTemplateProcessor templates,
    NotEnoughCurrencyModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<NotEnoughCurrencyModel, NotEnoughCurrencyViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial PurchaseButtonSubViewModel? PurchaseButton { get; private set; }

    [Observable] public partial INotEnoughCurrencyDataViewModel? NotEnoughCurrencyDataViewModel { get; private set; }

    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    public string AmountLabel => Model.CurrencyStuffData is { } pack ? pack.Amount.ToStringInvariant() : "";

    public void CloseClickHandler()
    {
        if (Model.GoodDefCurrency is { } good)
            GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(good.Id, ActionName.Close).Publish();
        CloseScreen();
    }

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.PurchaseButton, viewModel => viewModel.PurchaseButton);
        BindSubViewModel(model => model.NotEnoughCurrencyData, viewModel => viewModel.NotEnoughCurrencyDataViewModel);
        var button = Model.PurchaseButton!;
        button.StartPurchasing.Subscribe(static goodId => GameEventEx.GameViewEventNotEnoughCurrencyScreenAction(goodId, ActionName.Buy).Publish())
            .AddTo(Model.CompositeDisposable);
        button.RewardBundleReceived.Subscribe(ShowBundle, _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
        Model.When(model => model.CurrencyStuffData).StartWith(Model.CurrencyStuffData)
            .Subscribe(pack => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, pack))
            .AddTo(Model.CompositeDisposable);
        Model.When(model => model.GoodDefCurrency).StartWith(Model.GoodDefCurrency).Where(static good => good is not null)
            .Subscribe(static good => new GameViewEventNotEnoughCurrencyScreenAppear(good!.Id).Publish()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose() => StuffTemplateInstance = templates.Replace(StuffTemplateInstance, StuffContextType.Common, null);

    private void ShowBundle(RewardBundle? bundle)
    {
        if (bundle is null)
            return;
        uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()
            ?.SetRewards(bundle.Rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
        CloseScreen();
    }
}
