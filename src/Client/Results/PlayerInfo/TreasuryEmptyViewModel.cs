/*
 * Connects the refill popup to its model: the VIP pass button leaves for the store through the
 * model, and failed videos are reported by the UI manager. The subscription belongs to the model's
 * CompositeDisposable and so ends with the model.
 */
using Client.Features;
using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Game.Client.Vellum.GameViewEvents.Screens;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Results;

public sealed partial class TreasuryEmptyViewModel(TreasuryEmptyModel model, IUIManager uiManager, ILogger log)
    : TreasuryViewModelBase<TreasuryEmptyModel, TreasuryEmptyViewModel>(model, log)
{
    public void VipPassClickHandler() => Model.GoToStore();

    protected override void OnInitialize() =>
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
}

public sealed class TreasuryEmptyView : ViewBase<TreasuryEmptyViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryViewEnabled().Publish();
}
