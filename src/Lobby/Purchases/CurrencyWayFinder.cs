/*
 * Looks for the nearest reward in a currency on the trophy road, among the daily gifts and in the
 * battle pass season. Each of the three searches returns at most one way, or null if its data is
 * missing or holds nothing more to earn. Find drops the nulls and sorts the rest by estimated
 * days, and ways with equal times keep the order road, gift, season. Count decides what a reward
 * is worth in the currency, and CreateWay builds the texts and the button.
 */
using System.Globalization;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Lobby.BattlePass;
using Lobby.DailyReward;
using Lobby.TrophyRoad;

namespace Lobby.Purchases;

/// <summary>A way to earn a currency by playing, with a button that leads there.</summary>
/// <param name="days">The estimated time that it takes, in days.</param>
public sealed class CurrencyWay(string icon, string amount, string when, float days, Action open) : ReactiveObject
{
    public string Icon => icon;

    public string Amount => amount;

    public string When => when;

    public float Days => days;

    public void ClickHandler() => open();
}

/// <summary>Finds out where players can earn a currency.</summary>
public sealed class CurrencyWayFinder(IRoomController roomController, IUserProfileController profile, IUIManager uiManager, ILocalizer localizer)
{
    // Estimated for a player with ten matches a day.
    private const float RibbonsADay = 80f;
    /// <summary>
    /// Spread evenly over the season's tiers to estimate the time for one tier.
    /// </summary>
    private const float SeasonDays = 28f;

    private const int WeekDays = 7;

    /// <returns>The ways, the fastest first. Those that bring nothing more are left out.</returns>
    public IReadOnlyList<CurrencyWay> Find(ResourceType currency) =>
        [.. new[] { FindOnRoad(currency), FindGift(currency), FindInSeason(currency) }.OfType<CurrencyWay>().OrderBy(static way => way.Days)];

    /// <summary>
    /// Gives the amount of the currency in a reward, or 0 for a missing reward, unknown stuff or
    /// another kind of stuff. Sets are added up recursively, so one with 50 and 100 of the currency
    /// counts as 150. A set must not contain itself, even indirectly, or the recursion wouldn't
    /// end.
    /// </summary>
    private static int Count(ResourceType currency, StuffRewardDescription? reward)
    {
        if (reward is null || !BaseDataFacade.Instance.StuffDefs.TryGetValue(reward.StuffId, out var stuff))
            return 0;
        return stuff.TypeId switch
        {
            StuffTypeCode.Resources when stuff.EntityId == (int)currency => reward.Amount,
            StuffTypeCode.StuffSet when BaseDataFacade.Instance.StuffSetDefs.TryGetValue(stuff.EntityId, out var set) =>
                set.Stuffs.Sum(item => Count(currency, item)),
            _ => 0,
        };
    }

    private CurrencyWay? FindOnRoad(ResourceType currency)
    {
        if (roomController.Room?.RequestContext<ITrophyRoadContext>() is not { } road)
            return null;
        var next = road.OrderedRewards.Where(static goal => !goal.IsReceived)
            .Select(goal => (goal.Reputation, Amount: Count(currency, goal.Reward) + Count(currency, goal.BonusReward)))
            .FirstOrDefault(static goal => goal.Amount > 0);
        // FirstOrDefault returns a tuple of zeros if no goal fits, so 0 means that nothing was
        // found.
        if (next.Amount == 0)
            return null;
        // A goal that is reached but not yet collected would give a negative distance. It becomes
        // 0, which CreateWay shows as waiting. For a goal at 1200 and a highest reputation of
        // 1040, 160 ribbons are missing, or 160 / 80 = 2 days.
        var ribbons = Math.Max(0, next.Reputation - profile.Resources.GetValueOrDefault(ResourceType.TotalReputationMax));
        return CreateWay(
            "reputation",
            currency,
            next.Amount,
            "NOT_ENOUGH_WAY_ROAD",
            ribbons,
            ribbons / RibbonsADay,
            static manager => manager.ShowView<TrophyRoadViewModel>());
    }

    private CurrencyWay? FindGift(ResourceType currency)
    {
        // Both lists must have entries, because their counts are used as divisors below.
        if (profile.DailyLoginReward is not { } login || BaseDataFacade.Instance.DailyLoginRewardDef is not { Main.Count: > 0, Consecutive.Count: > 0 } gifts)
            return null;
        // Day 0 stands for a gift that can be taken now, and is tried only if the last reward lies
        // behind the login count. Otherwise the search starts with tomorrow.
        for (var day = login.LastRewardTotal < login.TotalLoginDays ? 0 : 1; day <= WeekDays; day++)
        {
            var amount = Count(currency, gifts.Main[GetRewardIndex(login.TotalLoginDays, gifts.Main.Count)].Reward)
                + Count(currency, gifts.Consecutive[GetRewardIndex(login.ConsecutiveLoginDays, gifts.Consecutive.Count)].Reward);
            if (amount > 0)
            {
                var when = day == 1 ? "NOT_ENOUGH_WAY_GIFT_TOMORROW" : "NOT_ENOUGH_WAY_GIFT";
                return CreateWay("gift", currency, amount, when, day, day, static manager => manager.ShowView<DailyRewardViewModel>());
            }

            // Repeats the list when the days run past its end. With 10 login days and 7 gifts, day
            // 0 gives 9 % 7 = 2 and day 1 gives 10 % 7 = 3. Math.Max covers 0 login days on day 0,
            // where the index would be -1.
            int GetRewardIndex(int days, int count) => Math.Max(0, days - 1 + day) % count;
        }
        return null;
    }

    private CurrencyWay? FindInSeason(ResourceType currency)
    {
        if (roomController.Room?.RequestContext<IBattlePassContext>() is not { CurrentSeasonDef: { } season } pass)
            return null;
        for (var i = 0; i < season.Tiers.Count; i++)
        {
            var tier = season.Tiers[i];
            var state = pass.TiersStates.GetValueOrDefault(tier.Id);
            // Received rewards no longer count, and paid ones count only if the season was bought.
            var amount = (state is { IsFreeRewardReceived: true } ? 0 : Count(currency, tier.FreeReward))
                + (!pass.IsCurrentSeasonBought || state is { IsPaidRewardReceived: true } ? 0 : Count(currency, tier.PaidReward));
            if (amount == 0)
                continue;
            // A tier with a state has been reached, so nothing lies ahead of it. Otherwise this
            // counts the tiers without a state up to and including this one. If the tenth of 56
            // tiers is the goal and six are reached, 4 lie ahead, which takes 4 * 28 / 56 = 2
            // days. The text names the tier's position, 10, and not the 4.
            var ahead = state is null ? season.Tiers.Take(i + 1).Count(before => !pass.TiersStates.ContainsKey(before.Id)) : 0;
            return CreateWay(
                "menu_pass", currency, amount, "NOT_ENOUGH_WAY_PASS", ahead == 0 ? 0 : i + 1, ahead * SeasonDays / season.Tiers.Count,
                static manager => manager.ShowView<BattlePassViewModel>());
        }
        return null;
    }

    /// <param name="when">The text with a placeholder for the distance. It isn't used if the reward can already be taken.</param>
    private CurrencyWay CreateWay(string icon, ResourceType currency, int amount, string when, int distance, float days, Action<IUIManager> open) => new(
        icon,
        Format(currency == ResourceType.GoldKrobles ? "LINE_GOLDKROBLES" : "LINE_KROBLES", amount),
        distance == 0 ? localizer.Localize("NOT_ENOUGH_WAY_WAITS") : Format(when, distance),
        days,
        () =>
        {
            // Open windows would cover the new screen.
            uiManager.ToMainView();
            open(uiManager);
        });

    /// <summary>
    /// Passes a single argument, so the localized texts may use no placeholder but {0}; a higher
    /// one would throw.
    /// </summary>
    private string Format(string key, int number) => string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), number);
}
