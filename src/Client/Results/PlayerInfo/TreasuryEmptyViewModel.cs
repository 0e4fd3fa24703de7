using Client.Platform;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Game.Client.Vellum.GameViewEvents.Screens;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;

namespace Client.Results;

public sealed partial class TreasuryEmptyViewModel(TreasuryEmptyModel model, IUIManager uiManager, ILogger log)
    : ViewModelBase<TreasuryEmptyModel, TreasuryEmptyViewModel>(model, log)
{
    public bool IsTreasuryProgressBarEmpty => Model.Krobles < 1 || Model.Bp < 1;

    public bool IsBpRefilled => Model.Bp == Model.BpCapacity;

    public bool IsKrobleRefilled => Model.Krobles == Model.KroblesCapacity;

    public float ProgressBarBattlePointFillValue => GetShare(Model.Bp, Model.BpCapacity);

    public float ProgressBarBattlePointRefillValue =>
        GetShare(Model.Bp + GetRefill(Model.IsAdvertisingVideoAvailable, Model.BpCapacity, Model.BpRefillAmount), Model.BpCapacity);

    public float ProgressBarKrobleFillValue => GetShare(Model.Krobles, Model.KroblesCapacity);

    public float ProgressBarKrobleRefillValue =>
        GetShare(Model.Krobles + GetRefill(Model.IsAdvertisingVideoAvailable, Model.KroblesCapacity, Model.KroblesRefillAmount), Model.KroblesCapacity);

    public string BattlePointValue => FormatValueLabel(
        Model.Bp, Model.BpCapacity, GetRefill(Model.IsAdvertisingVideoAvailable, Model.BpCapacity, Model.BpRefillAmount));

    public string KrobleValue => FormatValueLabel(
        Model.Krobles, Model.KroblesCapacity, GetRefill(Model.IsAdvertisingVideoAvailable, Model.KroblesCapacity, Model.KroblesRefillAmount));

    public bool IsRewardedVideoAvailable => Model.IsAdvertisingVideoAvailable;

    public string AdsCounterLabel => $"{Model.CurrentAdsCount.ToStringInvariant()}/{Model.MaxAdsCount.ToStringInvariant()}";

    public string AdsGroupStates => Model.IsVipPassActive ? "VipActive-State" : "NoVip-State";

    public bool IsVipPassOffered => !Model.IsVipPassActive;

    public void ShowAdvertisingVideo() => Model.ShowAdvertisingVideo();

    public void VipPassClickHandler() => Model.GoToStore();

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize() =>
        Model.AdvertisingVideoError.Subscribe(uiManager.ShowAdvertisingError).AddTo(Model.CompositeDisposable);

    /// <summary>A video fills half of it.</summary>
    private static int GetRefill(bool isVideoAvailable, int capacity, int refill) => isVideoAvailable ? capacity / 2 : refill;

    private static float GetShare(int amount, int capacity) => capacity > 0 ? (float)amount / capacity : 0f;

    private static string FormatValueLabel(int value, int capacity, int refill) => value == capacity
        ? value.ToStringInvariant()
        : $"{Math.Max(value, 0).ToStringInvariant()} <color=#00FE0A>+{refill.ToStringInvariant()}";
}

public sealed class TreasuryEmptyView : ViewBase<TreasuryEmptyViewModel>
{
    protected override void OnEnable() => new GameViewEventTreasuryViewEnabled().Publish();
}
