using Core.Client.UI;
using Core.Client.Vellum.UI;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Features;

/// <summary>The contents of a treasury, with a rewarded video that fills half of it.</summary>
public interface ITreasuryModel : IModel
{
    int Krobles { get; }

    int KroblesCapacity { get; }

    /// <summary>The amount that is added regularly without a video.</summary>
    int KroblesRefillAmount { get; }

    int Bp { get; }

    int BpCapacity { get; }

    /// <inheritdoc cref="KroblesRefillAmount"/>
    int BpRefillAmount { get; }

    bool IsAdvertisingVideoAvailable { get; }

    int CurrentAdsCount { get; }

    /// <summary>0 if there is no limit.</summary>
    int MaxAdsCount { get; }

    bool IsVipPassActive { get; }

    void ShowAdvertisingVideo();
}

/// <summary>The bars of a treasury, each with a preview of the next refill, and the button for the video.</summary>
public abstract partial class TreasuryViewModelBase<TModel, TSelf>(TModel model, ILogger log) : ViewModelBase<TModel, TSelf>(model, log)
    where TModel : class, ITreasuryModel
    where TSelf : class, IViewModel<TSelf, TModel>
{
    public bool IsTreasuryProgressBarEmpty => Model.Krobles < 1 || Model.Bp < 1;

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

    public bool IsRewardedVideoAvailable => Model.IsAdvertisingVideoAvailable;

    public string AdsCounterLabel => $"{Model.CurrentAdsCount.ToStringInvariant()}/{Model.MaxAdsCount.ToStringInvariant()}";

    /// <summary>The state of the video button. Players with a VIP pass don't need videos.</summary>
    public string AdsGroupStates => Model.IsVipPassActive ? "VipActive-State" : "NoVip-State";

    public void ShowAdvertisingVideo() => Model.ShowAdvertisingVideo();

    public void CloseClickHandler() => CloseScreen();

    /// <summary>Returns what the next refill adds: half of the capacity if there is a video.</summary>
    private static int GetRefill(bool isVideoAvailable, int capacity, int refill) => isVideoAvailable ? capacity / 2 : refill;

    private static float GetShare(int amount, int capacity) => capacity > 0 ? (float)amount / capacity : 0f;

    private static string FormatValueLabel(int value, int capacity, int refill) => value == capacity
        ? value.ToStringInvariant()
        : $"{Math.Max(value, 0).ToStringInvariant()} <color=#00FE0A>+{refill.ToStringInvariant()}";
}
