using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Licence;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;

namespace GameServer.Players;

/// <summary>
/// The season pass. Players reach tiers with battle points and claim their rewards one by one. They get the rest when they first see the next season.
/// </summary>
internal static class SeasonPass
{
    private static BattlePassDef Definition => BaseDataFacade.Instance.BattlePassDef;

    /// <summary>Starts a new season for the player. Returns whether there is one. Unclaimed rewards of the last one are kept.</summary>
    public static bool Begin(UserProfileEntry profile, DateTime now)
    {
        if (BaseDataFacade.Instance.BattlePassModel.GetSeason(now) is not { Id: var season, StartedAt: var start } || season == profile.LastBpSeasonId)
            return false;
        // New players haven't seen any other season, and if the clock was ahead, players may have seen later ones.
        if (profile.LastBpSeasonId < 0 || profile.LastShownBpSeasonId > season)
            profile.LastShownBpSeasonId = season;
        profile.LastBpSeasonId = season;
        profile.Resources[ResourceType.BattlePointsBP] = 0;
        profile.BpTiersBought = 0;
        if (profile.Licences.Any(licence => licence.Key.IsSet(LicenceFlags.RoleKroblePass) && licence.Value > start))
            Open(profile, season);
        UnlockTiers(profile);
        return true;
    }

    /// <summary>Unlocks the paid rewards of a season.</summary>
    public static void Open(UserProfileEntry profile, int season)
    {
        if (!profile.BpPremiums.Contains(season))
            profile.BpPremiums.Add(season);
    }

    public static void AddBattlePoints(this ProfileChange change, int amount)
    {
        change.Add(ResourceType.BattlePoints, amount);
        change.Add(ResourceType.BattlePointsBP, amount);
        UnlockTiers(change.Profile);
    }

    /// <summary>Unlocks the tiers that the player's points can pay for.</summary>
    /// <returns>Whether any was unlocked.</returns>
    public static bool UnlockTiers(UserProfileEntry profile)
    {
        if (!Definition.SeasonsByIds.TryGetValue(profile.LastBpSeasonId, out var season))
            return false;
        var hasUnlocked = false;
        foreach (var tier in season.Tiers.Where(tier => !profile.BpTiers.ContainsKey(tier.Id)))
        {
            if (!TryPay(tier.BattlePoints))
                return hasUnlocked;
            profile.BpTiers.Add(tier.Id, new());
            hasUnlocked = true;
        }
        while (season.FinalTier is { BattlePoints: > 0 } final && TryPay(final.BattlePoints))
        {
            AddFinalRewards(profile, 1);
            hasUnlocked = true;
        }
        return hasUnlocked;

        bool TryPay(int price)
        {
            if (profile.Resources.GetValueOrDefault(ResourceType.BattlePointsBP) < price)
                return false;
            profile.Resources[ResourceType.BattlePointsBP] -= price;
            return true;
        }
    }

    /// <summary>Adds tiers that were bought. Beyond the last tier, each one gives the final reward, which can be won repeatedly.</summary>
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
        // Points that didn't suffice for the bought tiers can be enough for the next ones.
        UnlockTiers(profile);
    }

    /// <returns>The reward, or null if it isn't reached, was already claimed, or requires a pass that the player lacks.</returns>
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

    /// <summary>Claims all rewards of other seasons, and removes their tiers from the profile.</summary>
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

    /// <summary>
    /// Returns the goods of the season: its pass, until the player has it, and the next tier, once they have seen the season. Before that, they may
    /// still want a tier of the last season, which is the same good.
    /// </summary>
    public static IEnumerable<int> GetGoods(UserProfileEntry profile)
    {
        if (!Definition.SeasonsByIds.TryGetValue(profile.LastBpSeasonId, out var season))
            return [];
        int[] passes = profile.BpPremiums.Contains(season.Id) ? [] : [season.PremiumGoodId, season.PremiumPlusTiersGoodId];
        return profile.LastShownBpSeasonId == season.Id ? [.. passes, Definition.GetGoodIdToBuyTier(profile.BpTiersBought + 1)] : passes;
    }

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
