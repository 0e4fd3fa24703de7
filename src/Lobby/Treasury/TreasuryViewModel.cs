using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Game.Client.Vellum.GameViewEvents.Screens;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;

namespace Lobby.Treasury;

/// <summary>The treasury as the player sees it, with what the next filling would bring.</summary>
public sealed partial class TreasuryViewModel(TreasuryModel model, IUIManager uiManager, ILogger log, ILocalizer localizer)
    : ViewModelBase<TreasuryModel, TreasuryViewModel>(model, log)
{
    public string TreasuryLevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {(Model.TreasuryLevel + 1).ToStringInvariant()}";

    public bool IsTreasuryProgressBarEmpty => Model.Krobles < 1 || Model.Bp < 1;

    public bool IsTimerStarts => Model.SecondsToRefill > 0;

    public string TimerValueLabel => Model.SecondsToRefill.SecondsToUIFormat(localizer);

    public bool IsRewardedVideoAvailable => Model.IsAdvertisingVideoAvailable;

    public string AdsCounterLabel => $"{Model.CurrentAdsCount.ToStringInvariant()}/{Model.MaxAdsCount.ToStringInvariant()}";

    /// <summary>Who has a pass needs no videos.</summary>
    public string AdsGroupStates => Model.IsVipPassActive ? "VipActive-State" : "NoVip-State";

    public string[] NoVipAdsGroupStates => (Model.IsAdvertisingVideoAvailable, Model.IsTutorialGameMode) switch
    {
        (true, false) => ["Adds-Btn", "Vip-Btn"],
        (true, true) => ["Adds-Btn"],
        (false, false) => ["Vip-Btn"],
        _ => [],
    };

    public bool IsBpRefilled => Model.Bp == Model.BpCapacity;

    public float ProgressBarBattlePointFillValue => GetShare(Model.Bp, Model.BpCapacity);

    public float ProgressBarBattlePointRefillValue =>
        GetShare(Model.Bp + GetRefill(Model.IsAdvertisingVideoAvailable, Model.BpCapacity, Model.BpRefillAmount), Model.BpCapacity);

    public string BattlePointValue => FormatValueLabel(
        Model.Bp, Model.BpCapacity, GetRefill(Model.IsAdvertisingVideoAvailable, Model.BpCapacity, Model.BpRefillAmount));

    public bool IsKrobleRefilled => Model.Krobles == Model.KroblesCapacity;

    public float ProgressBarKrobleFillValue => GetShare(Model.Krobles, Model.KroblesCapacity);

    public float ProgressBarKrobleRefillValue =>
        GetShare(Model.Krobles + GetRefill(Model.IsAdvertisingVideoAvailable, Model.KroblesCapacity, Model.KroblesRefillAmount), Model.KroblesCapacity);

    public string KrobleValue => FormatValueLabel(
        Model.Krobles, Model.KroblesCapacity, GetRefill(Model.IsAdvertisingVideoAvailable, Model.KroblesCapacity, Model.KroblesRefillAmount));

    public void ShowAdvertisingVideo() => Model.ShowAdvertisingVideo();

    public void VipPassClickHandler() => Model.RequestOpenVipPass();

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize()
    {
        Model.AdvertisingVideoWatched.Subscribe(_ => uiManager.ShowView<TreasuryAdRewardViewModel>()).AddTo(Model.CompositeDisposable);
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);
    }

    /// <summary>A video fills half of it.</summary>
    private static int GetRefill(bool isVideoAvailable, int capacity, int refill) => isVideoAvailable ? capacity / 2 : refill;

    private static float GetShare(int amount, int capacity) => capacity > 0 ? (float)amount / capacity : 0f;

    private static string FormatValueLabel(int value, int capacity, int refill) => value == capacity
        ? value.ToStringInvariant()
        : $"{Math.Max(value, 0).ToStringInvariant()} <color=#00FE0A>+{refill.ToStringInvariant()}";
}

public sealed class TreasuryView : ViewBase<TreasuryViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryViewEnabled().Publish();
}
