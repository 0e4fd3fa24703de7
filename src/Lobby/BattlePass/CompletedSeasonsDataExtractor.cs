using Game.Common.Definitions;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.BattlePass;

namespace Lobby.BattlePass;

/// <summary>What the player has left behind in a season that is over.</summary>
public interface ICompletedSeasonsDataExtractor
{
    /// <summary>None when nothing waits in any.</summary>
    BattlePassSeasonDef? GetLastSeason(IBattlePassContext context);

    IReadOnlyList<StuffRewardDescription> GetNotReceivedFreeRewards(IBattlePassContext context, int seasonId);

    /// <summary>Nothing without its pass.</summary>
    IReadOnlyList<StuffRewardDescription> GetNotReceivedPaidRewards(IBattlePassContext context, int seasonId);

    /// <summary>What its pass would have brought to somebody who hasn't bought it.</summary>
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
        [.. (Find(seasonId)?.Tiers ?? []).Select(tier => context.TiersStates.TryGetValue(tier.Id, out var state) ? choose(tier, state) : null).OfType<StuffRewardDescription>()];
}
