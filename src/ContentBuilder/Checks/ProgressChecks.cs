/*
 * Validates the definitions behind long-term progress and passes the outcome of each rule to
 * content.Require, with the row at fault and a message for its author. Run is the entry point: it
 * checks the treasury, upgrade prices, quests and login gifts itself, and hands the battle pass,
 * trophy road and quest days to private methods. The road, the quest days and the login gifts are
 * optional and skipped when null. CheckRoad also reads the match rewards from content.Rules, so a
 * change of MatchPay can make an untouched road fail.
 */
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.TrophyRoad;
using Game.Common.Entities.Quest;

namespace ContentBuilder.Checks;

/// <summary>Checks passes, the piggy bank, upgrade prices, the trophy road, quests and daily gifts.</summary>
internal static class ProgressChecks
{
    private const int DaysOfWeek = 7;

    /// <summary>
    /// Limits how many refills one absence can add up to: at one minute, 30 days away already mean
    /// 43,200 of them. Zero and negative timeouts fail the same comparison.
    /// </summary>
    private static readonly TimeSpan MinRefillTimeout = TimeSpan.FromMinutes(1);

    public static void Run(CheckedContent content)
    {
        CheckPass(content, content.Definitions.BattlePassDef);
        var treasury = content.Definitions.TreasuryDef;
        content.Require(
            treasury.MultiLevelBoosters.DistinctBy(static booster => booster.Level).Count() == treasury.MultiLevelBoosters.Count,
            treasury,
            "two of the MultiLevelBoosters have the same level");
        content.Require(treasury.Levels.Count > 0, treasury, "Levels is empty");
        // After a long absence, all refills are calculated at once, one by one.
        content.Require(treasury.RefillTimeout >= MinRefillTimeout, treasury, $"RefillTimeout must be at least {MinRefillTimeout}");
        var prices = content.Definitions.CharacterUpgradeDefs;
        // Starts at 1 because each entry is compared with its predecessor, so an empty or
        // single-entry table passes. Equal prices are allowed, but neither currency may drop.
        // Index 1 holds level 2, hence level + 1 in the message.
        for (var level = 1; level < prices.Length; level++)
        {
            content.Require(
                prices[level].KroblesAmount >= prices[level - 1].KroblesAmount && prices[level].CardsAmount >= prices[level - 1].CardsAmount,
                prices[level],
                $"level {level + 1} costs less than the one before it");
        }
        if (content.Definitions.TrophyRoadDef is { } road)
            CheckRoad(content, road);
        if (content.Definitions.QuestRolling is { } rolling)
            CheckQuestDays(content, rolling);
        foreach (var quest in content.Definitions.Quests)
        {
            content.Require(quest.Type != 0, quest, "Type is missing: players would never get it");
            content.Require(quest.ClientTextId != QuestDescription.Default, quest, "ClientTextId is missing: players could never complete it");
        }
        if (content.Definitions.DailyLoginRewardDef is { } login)
            content.Require(login.Main.Count > 0 && login.Consecutive.Count > 0, login, "every day needs a gift: Main and Consecutive can't be empty");
    }

    private static void CheckPass(CheckedContent content, BattlePassDef pass)
    {
        content.Require(
            pass.Seasons.DistinctBy(static season => season.Id).Count() == pass.Seasons.Count, pass, "two seasons have the same id");
        // Clients recognize a new season by its higher id.
        content.Require(
            pass.Seasons.OrderBy(static season => season.StartedAt).Select(static season => season.Id)
                .SequenceEqual(pass.Seasons.Select(static season => season.Id).Order()),
            pass,
            "a later season needs a higher id");
        // The order check above can't see a tie: OrderBy is stable, so seasons 3 and 4 with one
        // start time pass it when listed in that order. The condition is a plain false because the
        // grouping has already found the fault.
        foreach (var same in pass.Seasons.GroupBy(static season => season.StartedAt).Where(static same => same.Count() > 1))
        {
            content.Require(
                false,
                pass,
                $"the seasons {string.Join(" and ", same.Select(static season => season.Id))} begin at the same time: only the last one would be used");
        }
        // Beyond the last tier, players can buy the final reward again and again.
        content.Require(
            pass.TierGoods.Exists(static goods => goods.To == int.MaxValue),
            pass,
            "TierGoods: the last one can't have a To, because tiers never end");
        // Declared outside the loop over seasons, so tier ids must be unique across the whole
        // pass: a tier 5 in two different seasons is reported.
        var ids = new HashSet<int>();
        var goods = content.Definitions.GoodDefs.Select(static good => good.Id).ToHashSet();
        foreach (var season in pass.Seasons)
        {
            content.Require(
                goods.Contains(season.PremiumGoodId) && goods.Contains(season.PremiumPlusTiersGoodId),
                pass,
                $"season {season.Id} needs a PremiumGoodId and a PremiumPlusTiersGoodId");
            foreach (var tier in season.Tiers)
                content.Require(ids.Add(tier.Id), pass, $"the tier {tier.Id} of season {season.Id} has the id of another one");
            // Skips the first tier, which may cost nothing. A season without tiers passes.
            content.Require(
                season.Tiers.Skip(1).All(static tier => tier.BattlePoints > 0),
                pass,
                $"a tier of season {season.Id} has no BattlePoints: only the first one can be free");
            // The good that sells a tier depends on how many the player has bought, including this one.
            for (var tier = 1; tier <= season.Tiers.Count; tier++)
            {
                // From and To are both inclusive, and tier counts from 1. With ranges 1 to 10 and
                // 12 to int.MaxValue, tier 11 is reported. Inside the lambda, goods is one of the
                // TierGoods and hides the set of good ids above.
                content.Require(
                    pass.TierGoods.Exists(goods => goods.From <= tier && tier <= goods.To), pass, $"TierGoods: nothing sells tier {tier}");
            }
        }
    }

    private static void CheckRoad(CheckedContent content, TrophyRoadDef road)
    {
        var ids = new HashSet<int>();
        // Lower than any sensible goal, so the first one has nothing to beat. Later goals must be
        // strictly higher, and equal reputation is reported.
        var reached = int.MinValue;
        foreach (var goal in road.Goals)
        {
            content.Require(ids.Add(goal.Id), road, $"two goals have the id {goal.Id}");
            content.Require(goal.Reputation > reached, road, $"the goal {goal.Id} must require more reputation than the one before it");
            reached = goal.Reputation;
        }
        // The lessons of the lobby lead to one reward at a time, and block all others.
        var (pay, first) = (content.Rules.MatchPay, road.Goals.FirstOrDefault()?.Reputation ?? int.MaxValue);
        // The reputation after one match in each newbie mode. With 3 modes and 10 points each it
        // is 30, so the first goal must be at 31 or more. A road without goals passes, as first is
        // then int.MaxValue.
        var newcomers = GameModeExtension.NewbieModes.Count * pay.NewcomerReputation;
        content.Require(first > newcomers, road, $"the first goal must be above {newcomers}, the reputation from the first matches");
        // Just below the first goal a player has at most first - 1, and the best place adds the
        // first value of pay.Reputation, which RuleChecks requires to be the highest. With a first
        // goal of 50 and 8 for the best place, one match can end at 57, so the second goal must be
        // at least 58. The count is tested first, since Goals[1] needs two goals.
        content.Require(
            road.Goals.Count < 2 || road.Goals[1].Reputation > first - 1 + pay.Reputation.FirstOrDefault(),
            road,
            $"the second goal must be {pay.Reputation.FirstOrDefault()} above the first, or one match could reach both");
    }

    private static void CheckQuestDays(CheckedContent content, QuestRollingInfo rolling)
    {
        // Pairs each list with its property name for the message. The lists may be null:
        // counts?.Count is then null, which doesn't equal 7, so a missing list is reported like
        // one of the wrong length.
        foreach (var (name, counts) in ((string, List<int>?)[])
                 [
                     (nameof(rolling.DailyCount), rolling.DailyCount), (nameof(rolling.DailyVipCount), rolling.DailyVipCount),
                     (nameof(rolling.SeasonCountFree), rolling.SeasonCountFree), (nameof(rolling.SeasonCountPaid), rolling.SeasonCountPaid),
                     (nameof(rolling.SeasonCountVip), rolling.SeasonCountVip),
                 ])
        {
            content.Require(counts?.Count == DaysOfWeek, rolling, $"{name} needs a number for each day of the week");
        }
        // Without a day with quests, screens would count down to the year 9999.
        content.Require(
            rolling.DailyCount?.Exists(static count => count > 0) == true
                && rolling.SeasonCountFree?.Exists(static count => count > 0) == true,
            rolling,
            "DailyCount and SeasonCountFree need a day with quests");
    }
}
