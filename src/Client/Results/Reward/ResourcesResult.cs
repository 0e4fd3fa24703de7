using Client.App;
using Client.Battle;
using Core.Client.UI;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Entities.MatchResult;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Results;

public enum Resource
{
    Kroble = 0,

    /// <summary>Battle points.</summary>
    Bp = 1,
}

/// <summary>The reasons for which an amount was paid.</summary>
public enum Source
{
    Base = 0,
    EnemyBonus = 1,
    IncreaseBonus = 2,
    Ad = 3,
    ResourceMultiplier = 4,
    MmBonus = 5,

    /// <summary>A video that was watched after the match.</summary>
    AdActivation = 6,
}

public static class SourceExtensions
{
    public static bool IsBonus(this Source source) => source != Source.Base;
}

/// <summary>A part of the reward.</summary>
/// <param name="Delta">At least 1.</param>
/// <param name="AffectsTreasury">Whether the amount was taken out of the treasury.</param>
public sealed record ResourceChangeDto(Source Source, Resource Resource, int Delta, bool AffectsTreasury);

/// <summary>The reward of a match, divided into single amounts.</summary>
public sealed class ResourcesResult(IRoomController roomController, ILogger log) : ModelBase<ResourcesResult>(log)
{
    private static readonly Source[] Sources =
        [Source.Base, Source.EnemyBonus, Source.IncreaseBonus, Source.Ad, Source.ResourceMultiplier, Source.MmBonus];

    private static readonly Resource[] Resources = [Resource.Bp, Resource.Kroble];

    private readonly List<ResourceChangeDto> _resourceChanges = [];
    private ISubject<bool> _adActivationBonusReceived = RxExtensions.CreateSubject<bool>();

    public IReadOnlyList<ResourceChangeDto> ResourceChanges => _resourceChanges;

    /// <summary>Emits a value when the amounts for a video have been added.</summary>
    public IObservable<bool> OnAdActivationBonusReceived => _adActivationBonusReceived;

    /// <summary>The amounts without any bonus.</summary>
    public IReadOnlyDictionary<Resource, int> CollectedValues { get; private set; } = Resources.ToDictionary(static resource => resource, static _ => 0);

    public int KroblesWithInsurance { get; private set; }

    public int KroblesWithoutInsurance { get; private set; }

    public bool HasInsurance { get; private set; }

    /// <summary>The factor by which the reward was increased for the first win of the day in the mode, or 1.</summary>
    public int Factor { get; private set; } = 1;

    protected override void OnInitialize()
    {
        _adActivationBonusReceived = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        _resourceChanges.Clear();
        roomController.Room?.RequestContext<IMatchBonusGiftContext>()?.OnBattleBonusClaimed
            .Subscribe(claim => AddAdActivation(claim.Rewards))
            .AddTo(CompositeDisposable);
        if (roomController.Room?.RequestContext<IMatchContext>() is not { MatchReward: { } reward } match)
            return;
        Factor = match.GetRewardFactor();
        foreach (var resource in Resources)
        {
            var collected = reward.DetailedCollected.Get(resource);
            var received = reward.DetailedReceived.Get(resource);
            foreach (var source in Sources)
                AddChanges(source, resource, Get(collected, source), Get(received, source), reward.IsFirstEmptied);
        }
        HasInsurance = reward.HasInsurance;
        KroblesWithInsurance = reward.DetailedCollected.Get(Resource.Kroble).BaseValue;
        KroblesWithoutInsurance = reward.KroblesWithoutInsurance;
        CollectedValues = Resources.ToDictionary(static resource => resource, resource => reward.DetailedCollected.Get(resource).BaseValue);
    }

    private static int Get(PlayerMatchRewardDetailedDto amounts, Source source) => source switch
    {
        Source.Base => amounts.BaseValue,
        Source.EnemyBonus => amounts.EnemyBonus,
        Source.IncreaseBonus => amounts.FromIncreased,
        Source.Ad => amounts.FromAdBonus,
        Source.ResourceMultiplier => amounts.FromMultipliers,
        Source.MmBonus => amounts.FromMmBooster,
        _ => 0,
    };

    /// <summary>Whether an amount comes out of the treasury. The server pays the others even if the treasury is empty.</summary>
    private static bool IsPaidByTreasury(Source source, Resource resource) =>
        source is Source.Base or Source.EnemyBonus or Source.Ad || (source, resource) is (Source.ResourceMultiplier, Resource.Kroble);

    private void AddChanges(Source source, Resource resource, int collected, int received, bool isFirstEmptied)
    {
        if (collected < received)
            Log.Error($"Bad match results; received value {received} is more than collected value {collected} for resource {resource}");
        // The first time that the treasury becomes empty, the player still gets the full amount.
        if (isFirstEmptied && collected > received)
            _resourceChanges.Add(new ResourceChangeDto(source, resource, collected - received, AffectsTreasury: false));
        if (received > 0)
            _resourceChanges.Add(new ResourceChangeDto(source, resource, received, IsPaidByTreasury(source, resource)));
    }

    private void AddAdActivation(BattleBonusRewards rewards)
    {
        var previousCount = _resourceChanges.Count;
        foreach (var (resource, amount) in new[] { (Resource.Bp, rewards.Bp), (Resource.Kroble, rewards.Krobles) })
        {
            if (amount > 0)
                _resourceChanges.Add(new ResourceChangeDto(Source.AdActivation, resource, amount, AffectsTreasury: false));
        }
        if (_resourceChanges.Count > previousCount)
            _adActivationBonusReceived.OnNext(true);
    }
}

internal static class RewardExtensions
{
    private static readonly PlayerMatchRewardDetailedDto Nothing = new();

    /// <summary>Formats krobles and battle points, one below the other. Returns an empty string if both are 0.</summary>
    public static string DescribeGains(int krobles, int points)
    {
        var gains = new[] { (Icon: "kroble", Amount: krobles), (Icon: "battle_points", Amount: points) }
            .Where(static gain => gain.Amount > 0)
            .Select(static gain => $"<sprite=\"CommonFontIcons\" name=\"{gain.Icon}\">+{gain.Amount.ToStringInvariant()}")
            .ToArray();
        return gains.Length > 0 ? $"<size=75%>{string.Join("<br>", gains)}</size>" : "";
    }

    /// <summary>Returns a reward of 0 if the server has left it out.</summary>
    public static PlayerMatchRewardDetailedDto Get(this PlayerMatchRewardDetailedVariant? variant, Resource resource) =>
        (resource == Resource.Bp ? variant?.Bp : variant?.Krobles) ?? Nothing;
}
