using Client.Platform;
using Game.Client.Vellum.GameViewEvents.Screens;
using Screens.Formatting;

namespace Lobby.Treasury;

/// <summary>The treasury as the player sees it, with what the next filling would bring.</summary>
public sealed partial class TreasuryViewModel(TreasuryModel model, IUIManager uiManager, ILogger log, ILocalizer localizer)
    : TreasuryViewModelBase<TreasuryModel, TreasuryViewModel>(model, log)
{
    public string TreasuryLevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {(Model.TreasuryLevel + 1).ToStringInvariant()}";

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerValueLabel => Model.SecondsToRefill.SecondsToUIFormat(localizer);

    public string[] NoVipAdsGroupStates => (Model.IsAdvertisingVideoAvailable, Model.IsTutorialGameMode) switch
    {
        (true, false) => ["Adds-Btn", "Vip-Btn"],
        (true, true) => ["Adds-Btn"],
        (false, false) => ["Vip-Btn"],
        _ => [],
    };

    public void VipPassClickHandler() => Model.RequestOpenVipPass();

    protected override void OnInitialize()
    {
        Model.AdvertisingVideoWatched.Subscribe(_ => uiManager.ShowView<TreasuryAdRewardViewModel>()).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
    }
}

public sealed class TreasuryView : ViewBase<TreasuryViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryViewEnabled().Publish();
}
