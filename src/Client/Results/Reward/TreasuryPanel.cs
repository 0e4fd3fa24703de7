using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Base;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>
/// Counts the reward of a match: first the base values, and then bonus by bonus. When the treasury becomes empty for the first time, the
/// animation stops there, and the rest is counted by a separate one.
/// </summary>
public sealed partial class TreasuryPanel : ReactiveObject<TreasuryPanel>, IDisposable
{
    private readonly ITweenManager _tweenManager;
    private readonly BonusTemplateProvider _bonusTemplateProvider;
    private readonly ICompositeDisposable _compositeDisposable = RxExtensions.CreateCompositeDisposable();
    private readonly ISubject<bool> _treasuryEmptied = RxExtensions.CreateSubject<bool>();
    private ResourcesResult _resourcesResult = null!;
    private TreasuryResult _treasuryResult = null!;
    private IBonusTemplate _adActivationBonus = null!;

    public TreasuryPanel(
        ITweenManager tweenManager, ResourceProgressBar battlePointsProgressBar, KroblesProgressBar kroblesProgressBar, BonusTemplateProvider bonuses)
    {
        _tweenManager = tweenManager;
        _bonusTemplateProvider = bonuses;
        BattlePointsProgressBar = battlePointsProgressBar;
        KroblesProgressBar = kroblesProgressBar;
    }

    public ResourceProgressBar BattlePointsProgressBar { get; }

    public KroblesProgressBar KroblesProgressBar { get; }

    /// <summary>The badges, in the order in which they are counted.</summary>
    [Observable] public partial IReadOnlyList<IBonusBadge> Bonuses { get; private set; } = [];

    /// <summary>Emits a value when a bar becomes empty during the animation.</summary>
    public IObservable<bool> OnTreasuryEmptied => _treasuryEmptied;

    private IEnumerable<ResourceChangeDto> OrderedChanges =>
        _resourcesResult.ResourceChanges.OrderBy(static change => change.Source).ThenByDescending(static change => change.AffectsTreasury);

    private bool IsCutWhenEmpty => _treasuryResult is { IsFirstEmptied: true, WasEmptied: true };

    /// <summary>Must be called only once.</summary>
    public void Initialize(
        ResourcesResult resourcesResult, TreasuryResult treasuryResult, IBonusTemplate adActivationBonus, ActiveBonusInfoProvider bonusInfo)
    {
        _resourcesResult = resourcesResult;
        _treasuryResult = treasuryResult;
        _adActivationBonus = adActivationBonus;
        BattlePointsProgressBar.Initialize(Resource.Bp, resourcesResult, treasuryResult);
        KroblesProgressBar.Initialize(Resource.Kroble, resourcesResult, treasuryResult);
        foreach (var bar in new[] { BattlePointsProgressBar, KroblesProgressBar })
            bar.OnTreasuryBarEmptied.Subscribe(_ => _treasuryEmptied.OnNext(true)).AddTo(_compositeDisposable);
        Bonuses = [.. _bonusTemplateProvider.GetBonuses(bonusInfo)];
        foreach (var video in Bonuses.OfType<AdBonusTemplate>())
            video.ShowGains(resourcesResult.ResourceChanges);
    }

    /// <summary>Builds the animation with which the screen opens.</summary>
    public ITween BuildTweens() => BuildTweensFor(
        !_treasuryResult.IsFirstEmptied ? _resourcesResult.ResourceChanges
        : !_treasuryResult.WasEmptied ? _resourcesResult.ResourceChanges.OrderBy(static change => change.Source)
        : OrderedChanges.TakeUntilIncluding(GetChangeThatEmptiesTreasury()));

    /// <summary>Builds the rest of the animation, for when the player has been told that the treasury is empty.</summary>
    public ITween BuildAfterFirstEmptyTween() => IsCutWhenEmpty
        ? BuildTweensFor(OrderedChanges.SkipUntilIncluding(GetChangeThatEmptiesTreasury()))
        : _tweenManager.BuildTweenChain().EmptyTween().Sequence();

    /// <summary>Builds the animation for what a video has added.</summary>
    public ITween BuildAdTween() => BuildTweenForBonus(_adActivationBonus, _resourcesResult.ResourceChanges);

    /// <summary>Builds the animation of a refill, which adds half of the capacity.</summary>
    public ITween BuildTreasuryRefillTween() => _tweenManager.BuildTweenChain()
        .Other(BattlePointsProgressBar.BuildProgressBarTween(Mathf.RoundToInt(_treasuryResult.Capacities[Resource.Bp] / 2f)))
        .Other(KroblesProgressBar.BuildProgressBarTween(Mathf.RoundToInt(_treasuryResult.Capacities[Resource.Kroble] / 2f)))
        .Parallel();

    public void Dispose()
    {
        _compositeDisposable.Dispose();
        _treasuryEmptied.Dispose();
        _bonusTemplateProvider.Dispose();
    }

    private static bool IsCountedWith(IBonusTemplate bonus, ResourceChangeDto change) =>
        change.Source == bonus.Source && bonus.Resources.Contains(change.Resource);

    /// <summary>Returns null if the server reports that the treasury is empty, but no amount was taken out of it.</summary>
    private ResourceChangeDto? GetChangeThatEmptiesTreasury() => OrderedChanges
        .Where(change => change.AffectsTreasury && _treasuryResult.WasResourceEmptied[change.Resource])
        .GroupBy(static change => change.Resource)
        .Select(static changes => changes.Last())
        .Reverse()
        .OrderBy(static change => change.Source)
        .ThenBy(static change => change.Delta)
        .FirstOrDefault();

    private ITweenChain BuildTweensFor(IEnumerable<ResourceChangeDto> changes)
    {
        var counted = changes.ToArray();
        var chain = _tweenManager.BuildTweenChain().Other(BuildTweenForBase(counted));
        foreach (var bonus in Bonuses)
            chain.Other(BuildTweenForBonus(bonus, counted));
        return chain.Sequence();
    }

    private ITweenChain BuildTweenForBase(IEnumerable<ResourceChangeDto> changes)
    {
        // Amounts without a badge are counted with the base values, such as those of an increased reward.
        var counted = changes.Where(change => change.Source != Source.AdActivation && !Bonuses.Any(bonus => IsCountedWith(bonus, change))).ToArray();
        if (counted.Length == 0)
            return _tweenManager.BuildTweenChain().EmptyTween().Sequence();
        return _tweenManager.BuildTweenChain()
            .PlaySound("Number")
            .Other(BattlePointsProgressBar.BuildBaseValueTween())
            .Other(KroblesProgressBar.BuildBaseValueTween())
            .Other(BuildProgressBarTween(counted))
            .Parallel();
    }

    private ITweenChain BuildTweenForBonus(IBonusTemplate bonus, IEnumerable<ResourceChangeDto> changes)
    {
        var counted = changes.Where(change => IsCountedWith(bonus, change)).ToArray();
        if (counted.Length == 0)
            return _tweenManager.BuildTweenChain().EmptyTween().Sequence();
        return _tweenManager.BuildTweenChain()
            .Other(bonus.BuildScaleUpTween())
            .Other(_tweenManager.BuildTweenChain()
                .Other(BuildProgressBarTween(counted))
                .Other(bonus.BuildProcessTween(-counted.Sum(static change => change.Delta)))
                .Parallel())
            .Other(bonus.BuildScaleDownTween())
            .Sequence();
    }

    private ITweenChain BuildProgressBarTween(IEnumerable<ResourceChangeDto> changes)
    {
        var steps = _tweenManager.BuildTweenChain();
        foreach (var change in changes)
        {
            var bar = change.Resource == Resource.Bp ? BattlePointsProgressBar : KroblesProgressBar;
            var amount = change.AffectsTreasury ? Math.Min(bar.CurrentTreasury, change.Delta) : change.Delta;
            var step = _tweenManager.BuildTweenChain();
            if (change.AffectsTreasury)
                step.Other(bar.BuildProgressBarTween(-amount));
            steps.Other(step.Other(bar.BuildTotalValueTween(amount)).Parallel());
        }
        return steps.Sequence();
    }
}

file static class SequenceExtensions
{
    /// <summary>Returns all items if the last one isn't found.</summary>
    public static IEnumerable<T> TakeUntilIncluding<T>(this IEnumerable<T> source, T? last)
        where T : class
    {
        foreach (var item in source)
        {
            yield return item;
            if (ReferenceEquals(item, last))
                yield break;
        }
    }

    /// <summary>Returns no items if the last one isn't found.</summary>
    public static IEnumerable<T> SkipUntilIncluding<T>(this IEnumerable<T> source, T? last)
        where T : class => source.SkipWhile(item => !ReferenceEquals(item, last)).Skip(1);
}
