using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.TrophyRoad;
using Game.Common.Entities.Quest;

namespace ContentBuilder.Checks;

/// <summary>What screens work out when they open, long after loading.</summary>
internal static class ProgressChecks
{
    private const int DaysOfWeek = 7;

    private static readonly TimeSpan LeastRefillTimeout = TimeSpan.FromMinutes(1);

    public static void Run(CheckedContent content)
    {
        CheckPass(content, content.Definitions.BattlePassDef);
        var treasury = content.Definitions.TreasuryDef;
        content.Require(
            treasury.MultiLevelBoosters.DistinctBy(static booster => booster.Level).Count() == treasury.MultiLevelBoosters.Count,
            treasury,
            "two of the MultiLevelBoosters have the same level");
        content.Require(treasury.Levels.Count > 0, treasury, "Levels is empty");
        // Whoever has been away for a year gets all of it at once.
        content.Require(treasury.RefillTimeout >= LeastRefillTimeout, treasury, $"RefillTimeout must be at least {LeastRefillTimeout}");
        var prices = content.Definitions.CharacterUpgradeDefs;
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
            content.Require(quest.Type != 0, quest, "Type is missing: nobody would get it");
            content.Require(quest.ClientTextId != QuestDescription.Default, quest, "ClientTextId is missing: nobody could do it");
        }
        if (content.Definitions.DailyLoginRewardDef is { } login)
            content.Require(login.Main.Count > 0 && login.Consecutive.Count > 0, login, "every day needs a present: Main and Consecutive can't be empty");
    }

    private static void CheckPass(CheckedContent content, BattlePassDef pass)
    {
        content.Require(
            pass.Seasons.DistinctBy(static season => season.Id).Count() == pass.Seasons.Count, pass, "two seasons have the same id");
        // Whoever comes back is shown a season with a higher number.
        content.Require(
            pass.Seasons.OrderBy(static season => season.StartedAt).Select(static season => season.Id).SequenceEqual(pass.Seasons.Select(static season => season.Id).Order()),
            pass,
            "a later season needs a higher id");
        foreach (var same in pass.Seasons.GroupBy(static season => season.StartedAt).Where(static same => same.Count() > 1))
            content.Require(false, pass, $"the seasons {string.Join(" and ", same.Select(static season => season.Id))} begin at the same time: only the last would be there");
        // Beyond the last one each brings the same reward again.
        content.Require(pass.TierGoods.Exists(static goods => goods.To == int.MaxValue), pass, "TierGoods: the last of them has no To, as tiers never end");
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
            content.Require(season.Tiers.Skip(1).All(static tier => tier.BattlePoints > 0), pass, $"a tier of season {season.Id} has no BattlePoints: only the first may come by itself");
            // Screens ask for the first tier to buy as 1.
            for (var tier = 1; tier <= season.Tiers.Count; tier++)
            {
                content.Require(
                    pass.TierGoods.Exists(goods => goods.From <= tier && tier <= goods.To), pass, $"TierGoods: nothing sells tier {tier}");
            }
        }
    }

    private static void CheckRoad(CheckedContent content, TrophyRoadDef road)
    {
        var ids = new HashSet<int>();
        var reached = int.MinValue;
        foreach (var goal in road.Goals)
        {
            content.Require(ids.Add(goal.Id), road, $"two goals have the id {goal.Id}");
            content.Require(goal.Reputation > reached, road, $"the goal {goal.Id} must lie beyond the one before it");
            reached = goal.Reputation;
        }
        // Lessons of the lobby show the way to one thing each, and away from everything else.
        var (pay, first) = (content.Host.MatchPay, road.Goals.FirstOrDefault()?.Reputation ?? int.MaxValue);
        var newcomers = GameModeExtension.NewbieModes.Count * pay.NewcomerReputation;
        content.Require(first > newcomers, road, $"the first goal must lie beyond {newcomers}, which the matches of newcomers bring");
        content.Require(
            road.Goals.Count < 2 || road.Goals[1].Reputation > first - 1 + pay.Reputation.FirstOrDefault(),
            road,
            $"the second goal must lie {pay.Reputation.FirstOrDefault()} beyond the first, or one match could reach both");
    }

    private static void CheckQuestDays(CheckedContent content, QuestRollingInfo rolling)
    {
        foreach (var (name, counts) in ((string, List<int>?)[])
                 [
                     (nameof(rolling.DailyCount), rolling.DailyCount), (nameof(rolling.DailyVipCount), rolling.DailyVipCount),
                     (nameof(rolling.SeasonCountFree), rolling.SeasonCountFree), (nameof(rolling.SeasonCountPaid), rolling.SeasonCountPaid),
                     (nameof(rolling.SeasonCountVip), rolling.SeasonCountVip),
                 ])
        {
            content.Require(counts?.Count == DaysOfWeek, rolling, $"{name} needs a number for each day of the week");
        }
        // Screens look for the next day with new quests, round and round.
        content.Require(
            rolling.DailyCount?.Exists(static count => count > 0) == true
                && rolling.SeasonCountFree?.Exists(static count => count > 0) == true,
            rolling,
            "DailyCount and SeasonCountFree need a day with quests");
    }
}
