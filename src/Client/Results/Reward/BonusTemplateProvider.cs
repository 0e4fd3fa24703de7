/*
 * Maps each active bonus to its badge and sorts the badges. They are injected once and reused:
 * GetTemplate fills the matching badge from the info and returns that same object. The comparer
 * then puts them in order, and Dispose releases them together.
 */
using Client.Features;

namespace Client.Results;

/// <summary>Provides the badges of the active bonuses, in the order in which they are counted.</summary>
public sealed class BonusTemplateProvider(
    AdActivationBonusTemplate adActivation,
    AdBonusTemplate ad,
    AdVipBonusTemplate adVip,
    EnemyBonusTemplate enemy,
    MatchmakingBonusTemplate matchmaking,
    BattlePointsMultiplierBonusTemplate battlePoints,
    KroblesMultiplierBonusTemplate krobles,
    IVipPassInfo vipPassInfo) : IDisposable
{
    public IEnumerable<IBonusBadge> GetBonuses(ActiveBonusInfoProvider bonusInfo)
    {
        ArgumentNullException.ThrowIfNull(bonusInfo);
        // Evaluated lazily: each enumeration calls GetTemplate again and reinitializes the same
        // badges.
        return bonusInfo.BonusInfos.Select(GetTemplate).OrderBy(static badge => badge, BonusTemplateComparer.Instance);
    }

    public void Dispose()
    {
        // The container does not dispose these badges, so a new one has to be added to this list.
        // Badges that were not used are included, as is adActivation, which GetTemplate does not
        // return.
        foreach (var template in new IDisposable[] { adActivation, ad, adVip, enemy, matchmaking, battlePoints, krobles })
            template.Dispose();
    }

    private IBonusBadge GetTemplate(IBonusInfo info)
    {
        switch (info)
        {
            case EnemyBonusInfo league:
                enemy.Initialize(league);
                return enemy;
            case AdvertisingBonusInfo:
                // Neither badge is initialized from the info; ShowGains sets their label.
                return vipPassInfo.IsVipPassActive ? adVip : ad;
            case MultiplierBonusInfo stock:
                MultiplierBonusTemplate multiplier = stock.Resource == Resource.Bp ? battlePoints : krobles;
                multiplier.Initialize(stock);
                return multiplier;
            case MatchmakingBonusInfo booster:
                matchmaking.Initialize(booster);
                return matchmaking;
            default:
                throw new KeyNotFoundException($"{info.Source} has no badge");
        }
    }
}

/// <summary>Sorts by source. If both multipliers are active, the one for krobles follows the one for battle points.</summary>
public sealed class BonusTemplateComparer : IComparer<IBonusTemplate>
{
    public static BonusTemplateComparer Instance { get; } = new();

    public int Compare(IBonusTemplate? x, IBonusTemplate? y)
    {
        if (ReferenceEquals(x, y))
            return 0;
        if (y is null)
            return 1;
        if (x is null)
            return -1;
        var bySource = x.Source.CompareTo(y.Source);
        // False sorts before true, so battle points compared with krobles give -1. Different
        // sources are decided by the sign of their comparison alone.
        return bySource != 0 || x is not MultiplierBonusTemplate || y is not MultiplierBonusTemplate
            ? Math.Sign(bySource)
            : x.Resources.Contains(Resource.Kroble).CompareTo(y.Resources.Contains(Resource.Kroble));
    }
}
