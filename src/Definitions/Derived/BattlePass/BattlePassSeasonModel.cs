/*
 * Holds one battle pass season with its tiers and the goods that sell its premium pass, which are
 * resolved from their ids on creation. The end is passed in, because it depends on the next
 * season: BattlePassModel supplies that season's start.
 */
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived.BattlePass;

public sealed class BattlePassSeasonModel(BattlePassSeasonDef def, DateTime endsAt, IReadOnlyDictionary<int, GoodDef> goods)
{
    public int Id { get; } = def.Id;

    public DateTime StartedAt { get; } = def.StartedAt;

    public DateTime EndsAt { get; } = endsAt;

    public IReadOnlyList<BattlePassTier> Tiers { get; } = def.Tiers;

    /// <summary>
    /// Duplicate tier ids throw here.
    /// </summary>
    public IReadOnlyDictionary<int, BattlePassTier> TiersByIds { get; } = def.Tiers.ToDictionary(tier => tier.Id);

    public BattlePassFinalTier? FinalTier { get; } = def.FinalTier;

    public int PremiumGoodId { get; } = def.PremiumGoodId;

    public int PremiumPlusTiersGoodId { get; } = def.PremiumPlusTiersGoodId;

    /// <summary>
    /// An unknown good id throws, so the season can't be created without its goods.
    /// </summary>
    public GoodDef PremiumGood { get; } = goods[def.PremiumGoodId];

    public GoodDef PremiumPlusTiersGood { get; } = goods[def.PremiumPlusTiersGoodId];

    /// <summary>Whether the season overlaps or touches an interval.</summary>
    public bool IntersectsInterval(DateTime start, DateTime end) => StartedAt <= end && EndsAt >= start;
}
