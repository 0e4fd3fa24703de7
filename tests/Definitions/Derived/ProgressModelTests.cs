/*
 * Checks the rules that turn progress definitions into answers: which season runs, which good
 * sells a tier or booster, how large the treasury is and which badge level is reached. The models
 * are built directly from small definitions, without the static facade. Many inputs are
 * deliberately unsorted, overlapping or duplicated, because the order and the winner among several
 * matches are what the tests pin down.
 */
using Entities.Tests;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Derived.BattlePass;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Treasury;

namespace Definitions.Tests.Derived;

/// <summary>Tests the models of the battle pass, the treasury, boosters, badges and currency.</summary>
public class ProgressModelTests
{
    /// <summary>
    /// Read once, so that season starts and the intervals compared with them rest on the same
    /// instant.
    /// </summary>
    private static readonly DateTime Now = DateTime.UtcNow;

    [Fact]
    public void SeasonLastsUntilTheNextOneStarts()
    {
        // The seasons are passed newest first and must come out by start date. Season 2 began 30
        // days ago and ends when season 3 starts, in 60 days; the last season has no successor and
        // so no real end.
        var model = Seasons((3, 60), (2, -30), (1, -90));

        Assert.Equal([1, 2, 3], model.Seasons.Select(season => season.Id));
        Assert.Equal(model.Seasons[2].StartedAt, model.Seasons[1].EndsAt);
        Assert.Equal(DateTime.MaxValue, model.Seasons[2].EndsAt);
        Assert.Equal(2, model.GetCurrentSeason()!.Id);
        // The end of the interval is inclusive: touching the season's start is enough, one tick
        // less is not.
        Assert.True(model.Seasons[2].IntersectsInterval(Now, model.Seasons[2].StartedAt));
        Assert.False(model.Seasons[2].IntersectsInterval(Now, model.Seasons[2].StartedAt.AddTicks(-1)));
    }

    [Fact]
    public void MissingCurrentSeasonIsLogged()
    {
        var log = TestLog.Keep();

        // The one season starts tomorrow, so none is current. The log has to be kept before this
        // call to catch its message.
        Assert.Null(Seasons((1, 1)).GetCurrentSeason());

        Assert.Equal(["Current Battle Pass season is not configured"], log);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(9, 1)]
    [InlineData(10, 2)]
    [InlineData(1000, 2)]
    public void TierIsSoldByTheFirstMatchingInterval(int tiersBought, int goodId)
    {
        // The intervals overlap from 5 to 9, where the first one wins. To is inclusive, so 9 still
        // gives good 1; the second interval has no To and covers 1000 as well.
        var def = new BattlePassDef { TierGoods = [new() { From = 0, To = 9, GoodId = 1 }, new() { From = 5, GoodId = 2 }] };
        Assert.Equal(goodId, def.GetGoodIdToBuyTier(tiersBought));
        Assert.Throws<InvalidOperationException>(() => new BattlePassDef().GetGoodIdToBuyTier(tiersBought));
    }

    [Theory]
    [InlineData(0, 1, 21)]
    [InlineData(1, 3, 23)]
    [InlineData(2, 3, 23)]
    [InlineData(3, 0, 0)]
    public void NextTreasuryBoosterHasTheNextHigherLevel(int current, int next, int goodId)
    {
        var dto = SmallGame.Create(dto =>
        {
            // The levels are unsorted and have a gap, so the step from 1 leads to 3. Above the
            // highest level both answers are 0.
            dto.TreasuryDef.MultiLevelBoosters = [new() { Level = 3 }, new() { Level = 0 }, new() { Level = 1 }];
            dto.GoodDefs =
            [
                new() { Id = 20, StuffId = 1400000 }, new() { Id = 23, StuffId = 1400003 },
                new() { Id = 21, StuffId = 1400001 }, new() { Id = 22, StuffId = 1400001 },
            ];
        });
        // A booster's stuff id is 1400000 plus its level. Goods 21 and 22 both sell level 1, and
        // the first in the list is expected.
        var model = new TreasuryModel(dto, new StuffModel(dto));

        Assert.Equal((next, goodId), (model.GetNextLevel(current), model.GetNextBoosterGoodId(current)));
    }

    /// <summary>
    /// The multipliers combine: 1000 * 1.5 * 1.2 = 1800. Level 2 has no booster entry, so just the
    /// VIP factor applies. Halves go to the even number: 2.5 becomes 2 and 3.5 becomes 4, which
    /// neither truncation nor rounding up would give.
    /// </summary>
    [Theory]
    [InlineData(1000, 1, true, 1800)]
    [InlineData(1000, 1, false, 1500)]
    [InlineData(1000, 2, true, 1200)]
    [InlineData(5, 3, false, 2)]
    [InlineData(7, 3, false, 4)]
    public void BoosterAndVipPassIncreaseTheTreasuryCapacity(int capacity, int boosterLevel, bool isVip, int expected)
    {
        var def = new TreasuryDef
        {
            Levels = [new() { KroblesCapacity = capacity }],
            MultiLevelBoosters = [new() { Level = 1, KroblesCapacityMultiplier = 1.5f }, new() { Level = 3, KroblesCapacityMultiplier = 0.5f }],
            VipPassMultiplier = 1.2f,
        };
        Assert.Equal(expected, def.GetKroblesCapacity(0, boosterLevel, isVip));
    }

    [Fact]
    public void BoostersAreSoldByTheFirstGoodOfEachSize()
    {
        // Listing the goods twice gives each booster a second seller; it must neither throw nor
        // repeat an id.
        var dto = SmallGame.Create(dto => dto.GoodDefs = [.. dto.GoodDefs, .. dto.GoodDefs]);
        var model = new BattleBoosterModel(dto, new StuffModel(dto));

        Assert.Equal([1, 3, 5, 7], model.BoosterGoodIdsForMatchmaking.Values);
        Assert.Equal([2, 4, 6, 8], model.BoosterGoodIdsForShop.Order());
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 1)]
    [InlineData(12, 2)]
    [InlineData(20, 3)]
    public void BadgeLevelIsTheNumberOfReachedThresholds(int value, int level)
    {
        // The thresholds are unsorted, and reaching one exactly counts: 5 gives level 1, and 12
        // has passed 5 and 10, which gives 2. An empty list gives level 0 for any value.
        var model = new BadgesModel(new()
        {
            KillerLevels = [20, 5, 10],
            KroblePassLevels = [],
            VipPassLevels = [],
            ProLevels = [],
            ChampionLevels = [],
        });
        Assert.Equal(level, model.GetKillerLevel(value));
        Assert.Equal(0, model.GetProLevel(value));
    }

    [Fact]
    public void CurrencyPacksAreSortedBySize()
    {
        var goods = new GoodDef[] { new() { Id = 1, Amount = 500 }, new() { Id = 2, Amount = 100 }, new() { Id = 3, Amount = 500 } }
            .ToDictionary(good => good.Id);
        var model = new CurrencyModel(
            new() { SoftCurrencyGameStoreGoodIds = [3, 1, 2], SoftCurrencyExternalStoreGoodIds = [], HardCurrencyExternalStoreGoodIds = [] }, goods);

        // Goods 3 and 1 have the same amount and keep the order of the configured id list, so the
        // sort has to be stable.
        Assert.Equal([2, 3, 1], model.SoftCurrencyGameStoreGoodDefs.Select(good => good.Id));
    }

    /// <summary>
    /// The seasons don't set PremiumGoodId, so the dictionary needs a good under key 0 for them to
    /// resolve.
    /// </summary>
    private static BattlePassModel Seasons(params (int Id, int StartsInDays)[] seasons) => new(
        new BattlePassDef { Seasons = [.. seasons.Select(season => new BattlePassSeasonDef { Id = season.Id, StartedAt = Now.AddDays(season.StartsInDays) })] },
        new Dictionary<int, GoodDef> { [0] = new() });
}
