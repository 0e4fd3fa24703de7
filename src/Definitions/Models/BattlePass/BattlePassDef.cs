using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.BattlePass;

[ProtoRecord]
public partial class BattlePassDef
{
    private Dictionary<int, BattlePassTier>? _allSeasonsTiers;
    private Dictionary<int, BattlePassSeasonDef>? _seasonsByIds;
    private Dictionary<int, BattlePassSeasonDef>? _seasonsByTierIds;

    public List<BattlePassSeasonDef> Seasons = [];

    /// <summary>The goods that sell one more tier, by the number of bought tiers, including this one.</summary>
    public List<BattlePassTierGoodInterval> TierGoods = [];

    public IReadOnlyDictionary<int, BattlePassTier> AllSeasonsTiers =>
        _allSeasonsTiers ??= Seasons.SelectMany(season => season.Tiers).ToDictionary(tier => tier.Id);

    public IReadOnlyDictionary<int, BattlePassSeasonDef> SeasonsByIds => _seasonsByIds ??= Seasons.ToDictionary(season => season.Id);

    public IReadOnlyDictionary<int, BattlePassSeasonDef> SeasonsByTierIds =>
        _seasonsByTierIds ??= Seasons.SelectMany(season => season.Tiers, KeyValuePair.Create)
            .ToDictionary(pair => pair.Value.Id, pair => pair.Key);

    public int GetGoodIdToBuyTier(int tiersBought) =>
        TierGoods.Find(interval => interval.From <= tiersBought && tiersBought <= interval.To)?.GoodId
        ?? throw new InvalidOperationException("Cannot get good for buying Battle Pass tiers");
}

/// <summary>A season with its tiers. It ends when the next one starts.</summary>
[ProtoRecord]
public partial class BattlePassSeasonDef
{
    private Dictionary<int, BattlePassTier>? _tiersByIds;

    public int Id;

    /// <summary>In UTC.</summary>
    public DateTime StartedAt;

    /// <summary>In ascending order.</summary>
    public List<BattlePassTier> Tiers = [];

    /// <summary>The good that unlocks the paid rewards.</summary>
    public int PremiumGoodId;

    /// <summary>The good that unlocks the paid rewards and also contains tiers.</summary>
    public int PremiumPlusTiersGoodId;

    /// <summary>A reward that can be earned again and again after the last tier.</summary>
    public BattlePassFinalTier? FinalTier;

    public IReadOnlyDictionary<int, BattlePassTier> TiersByIds => _tiersByIds ??= Tiers.ToDictionary(tier => tier.Id);

    public GoodDef PremiumGood => BaseDataFacade.Instance.Shop.Goods[PremiumGoodId];

    public GoodDef PremiumPlusTiersGood => BaseDataFacade.Instance.Shop.Goods[PremiumPlusTiersGoodId];
}

[ProtoRecord]
public partial class BattlePassTier
{
    /// <summary>Unique across all seasons.</summary>
    public int Id;

    /// <summary>The battle points for this tier, in addition to those for the tiers before it.</summary>
    public int BattlePoints;

    public StuffRewardDescription FreeReward;

    /// <summary>The reward for players who have the pass of the season.</summary>
    public StuffRewardDescription PaidReward;

    /// <summary>Whether screens highlight the paid reward. When a season begins, players see the first three main rewards.</summary>
    public bool IsMainReward;
}

[ProtoRecord]
public partial class BattlePassFinalTier
{
    /// <summary>The battle points for each reward. With 0, players only get it by buying tiers.</summary>
    public int BattlePoints;

    public StuffRewardDescription Reward;
}

/// <summary>A range that includes both limits.</summary>
[ProtoRecord]
public partial class BattlePassTierGoodInterval
{
    public int From;

    /// <summary>Left out in the last range, because players can always buy one more tier.</summary>
    public int To = int.MaxValue;

    [Range(1, int.MaxValue)] public int GoodId;
}
