using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>The tiers of a season: reached with battle points, taken one by one, and paid at the latest when the next season is greeted.</summary>
internal static class SeasonPass
{
    private static BattlePassDef Definition => BaseDataFacade.Instance.BattlePassDef;

    /// <summary>Whether another season has begun. What the last one has brought waits.</summary>
    public static bool Begin(UserProfileEntry profile, DateTime now)
    {
        if (BaseDataFacade.Instance.BattlePassModel.GetSeason(now) is not { Id: var season, StartedAt: var start } || season == profile.LastBpSeasonId)
            return false;
        // Newcomers have seen no other, and a clock that was ahead may have shown later ones.
        if (profile.LastBpSeasonId < 0 || profile.LastShownBpSeasonId > season)
            profile.LastShownBpSeasonId = season;
        profile.LastBpSeasonId = season;
        profile.Resources[ResourceType.BattlePointsBP] = 0;
        profile.BpTiersBought = 0;
        if (profile.Licences.Any(licence => licence.Key.IsSet(LicenceFlags.RoleKroblePass) && licence.Value > start))
            Open(profile, season);
        Climb(profile);
        return true;
    }

    /// <summary>From now on its paid rewards can be taken, too.</summary>
    public static void Open(UserProfileEntry profile, int season)
    {
        if (!profile.BpPremiums.Contains(season))
            profile.BpPremiums.Add(season);
    }

    public static void AddBattlePoints(this ProfileChange change, int amount)
    {
        change.Add(ResourceType.BattlePoints, amount);
        change.Add(ResourceType.BattlePointsBP, amount);
        Climb(change.Profile);
    }

    /// <summary>Enters the tiers for which there are points enough. Each takes its price.</summary>
    /// <returns>Whether there was one.</returns>
    public static bool Climb(UserProfileEntry profile)
    {
        if (!Definition.SeasonsByIds.TryGetValue(profile.LastBpSeasonId, out var season))
            return false;
        var hasClimbed = false;
        foreach (var tier in season.Tiers.Where(tier => !profile.BpTiers.ContainsKey(tier.Id)))
        {
            if (!TryPay(tier.BattlePoints))
                return hasClimbed;
            profile.BpTiers.Add(tier.Id, new());
            hasClimbed = true;
        }
        while (season.FinalTier is { BattlePoints: > 0 } final && TryPay(final.BattlePoints))
        {
            AddFinalRewards(profile, 1);
            hasClimbed = true;
        }
        return hasClimbed;

        bool TryPay(int price)
        {
            if (profile.Resources.GetValueOrDefault(ResourceType.BattlePointsBP) < price)
                return false;
            profile.Resources[ResourceType.BattlePointsBP] -= price;
            return true;
        }
    }

    /// <summary>Beyond the last one each brings the reward that comes again and again.</summary>
    public static void AddTiers(UserProfileEntry profile, int amount)
    {
        if (!Definition.SeasonsByIds.TryGetValue(profile.LastBpSeasonId, out var season))
            return;
        var tiers = season.Tiers.Where(tier => !profile.BpTiers.ContainsKey(tier.Id)).Take(amount).ToArray();
        foreach (var tier in tiers)
            profile.BpTiers.Add(tier.Id, new());
        if (amount > tiers.Length)
            AddFinalRewards(profile, amount - tiers.Length);
        profile.BpTiersBought += amount;
    }

    /// <returns>None for what isn't reached, was taken, or belongs to a pass that the player hasn't.</returns>
    public static StuffRewardDescription? Take(UserProfileEntry profile, int tierId, BattlePassRewardType type)
    {
        if (type == BattlePassRewardType.FinalReward)
            return TakeFinal(profile);
        if (!profile.BpTiers.TryGetValue(tierId, out var tier) || !Definition.AllSeasonsTiers.TryGetValue(tierId, out var definition))
            return null;
        switch (type)
        {
            case BattlePassRewardType.FreeReward when !tier.IsFreeRewardReceived:
                tier.IsFreeRewardReceived = true;
                return definition.FreeReward;
            case BattlePassRewardType.PaidReward when !tier.IsPaidRewardReceived && profile.BpPremiums.Contains(Definition.SeasonsByTierIds[tierId].Id):
                tier.IsPaidRewardReceived = true;
                return definition.PaidReward;
            default:
                return null;
        }
    }

    /// <summary>What other seasons have brought and nobody has taken. Nothing of them is left then.</summary>
    public static IReadOnlyList<StuffRewardDescription> TakeLeftovers(UserProfileEntry profile)
    {
        var rewards = new List<StuffRewardDescription?>();
        foreach (var season in Definition.Seasons.Where(season => season.Id != profile.LastBpSeasonId))
        {
            foreach (var tier in season.Tiers.Where(tier => profile.BpTiers.ContainsKey(tier.Id)))
            {
                rewards.Add(Take(profile, tier.Id, BattlePassRewardType.FreeReward));
                rewards.Add(Take(profile, tier.Id, BattlePassRewardType.PaidReward));
                profile.BpTiers.Remove(tier.Id);
            }
            if (profile.BpFinalRewards.Remove(season.Id, out var count) && season.FinalTier is { } final)
                rewards.Add(new() { StuffId = final.Reward.StuffId, Amount = final.Reward.Amount * count });
        }
        return [.. rewards.OfType<StuffRewardDescription>()];
    }

    /// <summary>What can be bought of the season: its pass, once, and the next tier, which has its price.</summary>
    public static IEnumerable<int> GetGoods(UserProfileEntry profile) => !Definition.SeasonsByIds.TryGetValue(profile.LastBpSeasonId, out var season) ? []
        : profile.BpPremiums.Contains(season.Id) ? [Definition.GetGoodIdToBuyTier(profile.BpTiersBought + 1)]
        : [season.PremiumGoodId, season.PremiumPlusTiersGoodId, Definition.GetGoodIdToBuyTier(profile.BpTiersBought + 1)];

    private static StuffRewardDescription? TakeFinal(UserProfileEntry profile)
    {
        var (waiting, season) = (profile.BpFinalRewards, profile.LastBpSeasonId);
        if (waiting.GetValueOrDefault(season) <= 0 || Definition.SeasonsByIds.GetValueOrDefault(season)?.FinalTier is not { } tier)
            return null;
        waiting[season]--;
        return tier.Reward;
    }

    private static void AddFinalRewards(UserProfileEntry profile, int count) =>
        profile.BpFinalRewards[profile.LastBpSeasonId] = profile.BpFinalRewards.GetValueOrDefault(profile.LastBpSeasonId) + count;
}
