using Game.Common.Definitions;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>Finds rewards that the player hasn't taken in an earlier season.</summary>
public interface ICompletedSeasonsDataExtractor
{
    /// <summary>Returns the latest earlier season in which the player has reached a tier, or null.</summary>
    BattlePassSeasonDef? GetLastSeason(IBattlePassContext context);

    IReadOnlyList<StuffRewardDescription> GetNotReceivedFreeRewards(IBattlePassContext context, int seasonId);

    /// <summary>Returns the paid rewards left over, or none if the player didn't have the pass.</summary>
    IReadOnlyList<StuffRewardDescription> GetNotReceivedPaidRewards(IBattlePassContext context, int seasonId);

    /// <summary>Returns the paid rewards that the player has missed without the pass, or none if they had it.</summary>
    IReadOnlyList<StuffRewardDescription> GetPossiblePaidRewards(IBattlePassContext context, int seasonId);
}

public sealed class CompletedSeasonsDataExtractor(IUserProfileController profile) : ICompletedSeasonsDataExtractor
{
    public BattlePassSeasonDef? GetLastSeason(IBattlePassContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        return context.LastSeasonDef;
    }

    public IReadOnlyList<StuffRewardDescription> GetNotReceivedFreeRewards(IBattlePassContext context, int seasonId)
    {
        var rewards = GetRewards(context, seasonId, static (tier, state) => state.IsFreeRewardReceived ? null : tier.FreeReward);
        if (profile.BattlePassFinalRewards.GetValueOrDefault(seasonId) is > 0 and var count && Find(seasonId)?.FinalTier?.Reward is { } final)
            rewards.Add(new() { StuffId = final.StuffId, Amount = final.Amount * count });
        return rewards;
    }

    public IReadOnlyList<StuffRewardDescription> GetNotReceivedPaidRewards(IBattlePassContext context, int seasonId) =>
        profile.BattlePassBoughtSeasonsIds.Contains(seasonId) ? GetPaidRewards(context, seasonId) : [];

    public IReadOnlyList<StuffRewardDescription> GetPossiblePaidRewards(IBattlePassContext context, int seasonId) =>
        profile.BattlePassBoughtSeasonsIds.Contains(seasonId) ? [] : GetPaidRewards(context, seasonId);

    private static BattlePassSeasonDef? Find(int seasonId) => BaseDataFacade.Instance.BattlePassDef.SeasonsByIds.GetValueOrDefault(seasonId);

    private static List<StuffRewardDescription> GetPaidRewards(IBattlePassContext context, int seasonId) =>
        GetRewards(context, seasonId, static (tier, state) => state.IsPaidRewardReceived ? null : tier.PaidReward);

    private static List<StuffRewardDescription> GetRewards(
        IBattlePassContext context, int seasonId, Func<BattlePassTier, BattlePassTierEntry, StuffRewardDescription?> choose) =>
    [
        .. (Find(seasonId)?.Tiers ?? [])
            .Select(tier => context.TiersStates.TryGetValue(tier.Id, out var state) ? choose(tier, state) : null)
            .OfType<StuffRewardDescription>(),
    ];
}
