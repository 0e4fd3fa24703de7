/*
 * Turns one resource's share of the match reward into observable values for a view, and into
 * tweens that change them. Initialize has to come first: it loads the amounts, picks the sound and
 * replaces the subject that signals an empty treasury. The Build methods advance the running
 * treasury and total as soon as they are called, while the observable values change only when the
 * tweens are played. The krobles variant adds labels that compare the reward with and without
 * insurance.
 */
using System.Numerics;
using Core.Rx;
using Core.Rx.IoC;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>
/// The reward in one resource, and what is left of it in the treasury. Each tween starts where the last one that was built ends, so build them in
/// the order in which they are played.
/// </summary>
public partial class ResourceProgressBar(ITweenManager tweenManager) : ReactiveObject<ResourceProgressBar>
{
    private const float BaseValueAnimationDuration = 1f;
    private const float BaseValueMaxScale = 2f;
    private const float TotalValueAnimationDuration = 1f;
    private const float ProgressBarFillDuration = 1f;

    private int _capacity;
    /// <summary>
    /// The total after all tweens built so far. It runs ahead of TotalValue until those tweens have
    /// been played.
    /// </summary>
    private int _currentTotal;
    private string _eventName = "";
    private ISubject<bool> _treasuryBarEmptied = RxExtensions.CreateSubject<bool>();

    /// <summary>The amount in the treasury after all tweens that have been built so far.</summary>
    public int CurrentTreasury { get; private set; }

    /// <summary>
    /// Initialize replaces the subject behind this property, so subscribe after it, as
    /// TreasuryPanel does. An earlier subscription stays with the old subject and misses the
    /// signal.
    /// </summary>
    public IObservable<bool> OnTreasuryBarEmptied => _treasuryBarEmptied;

    [Observable] public partial int TotalValue { get; private set; }

    [Observable] public partial string TotalLabel { get; private set; } = "";

    [Observable] public partial int BaseValue { get; private set; }

    /// <summary>The factor by which the base value is multiplied.</summary>
    [Observable] public partial string FactorLabel { get; private set; } = "";

    [Observable] public partial bool IsMultiplied { get; private set; }

    [Observable] public partial float Fill { get; private set; }

    /// <summary>How full the treasury was before the match.</summary>
    [Observable] public partial float FillBefore { get; private set; }

    [Observable] public partial float BaseValueAlpha { get; private set; }

    [Observable] public partial Vector3 BaseValueScale { get; private set; } = Vector3.One;

    [Observable] public partial bool IsBaseLabelEnabled { get; private set; }

    [Observable] public partial bool IsProgressBarEmpty { get; private set; }

    public virtual void Initialize(Resource resource, ResourcesResult resourcesResult, TreasuryResult treasuryResult)
    {
        ArgumentNullException.ThrowIfNull(resourcesResult);
        ArgumentNullException.ThrowIfNull(treasuryResult);
        BaseValue = resourcesResult.CollectedValues[resource];
        _capacity = treasuryResult.Capacities[resource];
        IsBaseLabelEnabled = true;
        CurrentTreasury = treasuryResult.PreMatchValues[resource];
        _currentTotal = 0;
        (FactorLabel, IsMultiplied) = ($"x{resourcesResult.Factor.ToStringInvariant()}", resourcesResult.Factor > 1);
        // "+0" would be wrong if amounts are still to be counted.
        TotalLabel = resourcesResult.ResourceChanges.Any(change => change.Resource == resource) ? "" : "+0";
        // The cast avoids an integer division, in which 30 of 100 would give 0 instead of 0.3. The
        // capacity must not be 0, which TreasuryResult ensures with a minimum of 1. An amount
        // above the capacity shows as a full bar.
        Fill = FillBefore = Math.Clamp((float)CurrentTreasury / _capacity, 0f, 1f);
        IsProgressBarEmpty = CurrentTreasury < 1;
        _treasuryBarEmptied = RxExtensions.CreateSubject<bool>();
        _eventName = resource == Resource.Bp ? "BattlePoints" : "Krobles";
    }

    /// <summary>
    /// Shrinks the base value from double to normal size while its alpha rises from 0 to 1. It
    /// touches neither the treasury nor the total, so its place in the build order doesn't affect
    /// the other tweens.
    /// </summary>
    public ITween BuildBaseValueTween() => tweenManager.BuildTweenChain()
        .Vector3(new Vector3(BaseValueMaxScale), Vector3.One, BaseValueAnimationDuration, scale => BaseValueScale = scale, Ease.EaseInSine)
        .Float(0f, 1f, BaseValueAnimationDuration, alpha => BaseValueAlpha = alpha)
        .Parallel();

    /// <summary>
    /// Takes a signed change, negative for a payout and positive for a refill. With 30 in the
    /// treasury and a delta of -30, CurrentTreasury is 0 as soon as this returns, while the played
    /// tween moves the bar from 30 to 0 and then sends the signal.
    /// </summary>
    public ITween BuildProgressBarTween(int delta)
    {
        var chain = tweenManager.BuildTweenChain();
        // Without this exit, a payout of 0 from a treasury that is already empty would reach the
        // check below and signal the emptying again.
        if (delta == 0)
            return chain.EmptyTween().Sequence();
        chain.Float(CurrentTreasury, CurrentTreasury + delta, ProgressBarFillDuration, value =>
        {
            Fill = Math.Clamp(value / _capacity, 0f, 1f);
            // The value has decimals during playback: at 0.5 the bar isn't empty yet, whereas
            // whole amounts can be tested with "less than 1".
            IsProgressBarEmpty = value <= 0f;
        });
        // Must follow the Float call, which needs the old amount as its start.
        CurrentTreasury = Math.Max(0, CurrentTreasury + delta);
        if (CurrentTreasury < 1)
            chain.TweenAction(() => _treasuryBarEmptied.OnNext(true));
        return chain.Sequence();
    }

    public ITween BuildTotalValueTween(int delta)
    {
        // Kept because the field moves on before the tween is built. After a first delta of 100, a
        // delta of 30 counts from 100 to 130 and ends with the label "+130".
        var previousTotal = _currentTotal;
        _currentTotal += delta;
        return tweenManager.BuildTweenChain()
            .PlaySound(_eventName)
            .Int(previousTotal, _currentTotal, TotalValueAnimationDuration, total => (TotalValue, TotalLabel) = (total, $"+{total.ToStringInvariant()}"))
            .Sequence();
    }
}

public sealed partial class KroblesProgressBar(ITweenManager tweenManager) : ResourceProgressBar(tweenManager)
{
    public bool IsInsuranceBoosterActive
    {
        get;
        private set => SetField(ref field, value);
    }

    public string KroblesWithInsuranceLabel
    {
        get;
        private set => SetField(ref field, value);
    } = "";

    public string KroblesWithoutInsuranceLabel
    {
        get;
        private set => SetField(ref field, value);
    } = "";

    /// <summary>The krobles that the player has earned, without those from the insurance.</summary>
    public string CollectedLabel
    {
        get;
        private set => SetField(ref field, value);
    } = "";

    /// <summary>Whether the insurance has added anything. It hasn't if the player has earned at least what it guarantees.</summary>
    public bool HasInsuranceHelped
    {
        get;
        private set => SetField(ref field, value);
    }

    /// <summary>What the insurance has added.</summary>
    public string SavedLabel
    {
        get;
        private set => SetField(ref field, value);
    } = "";

    public override void Initialize(Resource resource, ResourcesResult resourcesResult, TreasuryResult treasuryResult)
    {
        base.Initialize(resource, resourcesResult, treasuryResult);
        IsInsuranceBoosterActive = resourcesResult.HasInsurance;
        KroblesWithInsuranceLabel = resourcesResult.KroblesWithInsurance.ToStringInvariant();
        KroblesWithoutInsuranceLabel = resourcesResult.KroblesWithoutInsurance.ToStringInvariant();
        // KroblesWithInsurance is filled from the collected base value even if there was no
        // insurance, so in that case it is what the player has earned.
        CollectedLabel = IsInsuranceBoosterActive ? KroblesWithoutInsuranceLabel : KroblesWithInsuranceLabel;
        // With 500 krobles including the insurance and 320 without it, 180 were saved and the
        // label is "+180". The label is also filled when nothing was saved, so a view has to go by
        // HasInsuranceHelped.
        var saved = resourcesResult.KroblesWithInsurance - resourcesResult.KroblesWithoutInsurance;
        (HasInsuranceHelped, SavedLabel) = (saved > 0, $"+{saved.ToStringInvariant()}");
    }
}
