/*
 * Sends analytics when a match has ended: what it took out of the treasury, and how the current
 * player did. The OnEnable of each view checks that its model is ready, looks for the result of
 * the current player and reports it, so showing a screen again reports again. The views for full
 * results pass a player model to the shared Publish method, together with a place and score that
 * suit their mode. The quick result view has no such player model at hand and fills the same event
 * from the match context.
 */
using Client.Battle;
using Client.Events.Analytics;
using Core.Client.Vellum.UI;
using Core.Logging;
using Game.Common.Entities.MatchResult;
using Screens.Events;

namespace Client.Results;

/// <summary>Publishes the analytics events about the end of a match.</summary>
internal static class ResultsReport
{
    /// <summary>Returns the factor by which the reward of the match was increased.</summary>
    public static int GetRewardFactor(this IMatchContext context) => context.MatchReward is { IsIncreasedReward: true }
        ? context.TreasuryDef?.GameModes.GetValueOrDefault(context.GameMode)?.IncreasedReward ?? 1
        : 1;

    /// <summary>Reports how much the match has taken out of the treasury, and whether that was too little for <paramref name="collected"/>.</summary>
    public static void PublishSpending(
        IMatchContext context, int battleCount, PlayerMatchRewardDetailedVariant? collected, int kroblesCapacity, int bpCapacity, int boostKrobles, int boostBp)
    {
        // A match without a treasury sends no spending event at all.
        if (context.Treasury is not { } treasury)
            return;
        var received = context.MatchReward?.DetailedReceived;
        var (krobles, points) = (received.Get(Resource.Kroble), received.Get(Resource.Bp));
        // The last two arguments tell whether less was received than collected: a total of 80
        // against 100 gives true, equal totals give false.
        new GameEventTreasurySpending(
            context.GetRewardFactor(),
            battleCount,
            krobles.ToBeSubtractedFromTreasury,
            points.ToBeSubtractedFromTreasury,
            GetPercent(treasury.Krobles, kroblesCapacity),
            GetPercent(treasury.Bp, bpCapacity),
            boostKrobles,
            boostBp,
            krobles.Total < collected.Get(Resource.Kroble).Total,
            points.Total < collected.Get(Resource.Bp).Total).Publish();

        // The cast comes before the division, because integers would cut off the fraction: 1 of 3
        // gives 33, not 0. A capacity of 0 is counted as 1 to avoid dividing by zero. The result
        // is not capped, so an amount above the capacity gives more than 100.
        static int GetPercent(int amount, int capacity) => (int)MathF.Floor((float)amount / Math.Max(1, capacity) * 100f);
    }

    /// <summary>Reports the player's result. Called whenever a result screen appears.</summary>
    public static void Publish<TPlayer>(
        TPlayer? ownResult, int place, int locationId, string? lamaScore, int gameMode, int roomType, Microsoft.Extensions.Logging.ILogger log)
        where TPlayer : BaseMatchResultsPlayerModel<TPlayer>
    {
        // The views pass on what FirstOrDefault finds, so null arrives here if no player is marked
        // as current.
        if (ownResult is null)
        {
            log.Error("Unable to find results for current player!");
            return;
        }
        // The arguments are matched by position. QuickMatchResultView builds the same event from
        // other data, so a change to their order has to be made in both places.
        new GameViewEventMatchResultsViewEnabled(
            place,
            ownResult.KillAssists,
            ownResult.ZombiesKilled,
            ownResult.KroblesTotalReward,
            ownResult.BattlePointTotalReward,
            ownResult.KroblesBaseReward,
            ownResult.KroblesFromEnemyReward,
            ownResult.KroblesFromAdBoosterReward,
            ownResult.KroblesFromFirstBattleReward,
            ownResult.KroblesFromMultipliersReward,
            ownResult.KroblesFromMmBoosterReward,
            ownResult.HasInsurance,
            ownResult.KroblesWithoutInsurance,
            ownResult.BattlePointFromBoosterReward,
            ownResult.ReputationCount,
            ownResult.CharacterId,
            locationId,
            lamaScore,
            gameMode,
            roomType).Publish();
    }
}

public sealed class MatchResultsView : ViewBase<MatchResultsViewModel>
{
    protected override void OnEnable()
    {
        // The pattern fails if the view model or the model is missing, or if the model is not
        // initialized yet. Nothing is reported then.
        if (ViewModel?.Model is not { IsInitialized: true } model)
            return;
        // Winners and the other players are kept in separate collections, so both are searched to
        // find the current player in either case.
        var ownResult = model.PlayerResultsOthers.Concat(model.PlayerResultsWinner).FirstOrDefault(static player => player.IsCurrent);
        // The fallback to 0 only completes the call. Without a result, Publish returns before it
        // uses the place.
        ResultsReport.Publish(ownResult, ownResult?.Place ?? 0, model.LocationId, null, (int)model.GameMode, (int)model.RoomType, Log);
    }
}

public sealed class CoopMatchResultsView : ViewBase<CoopMatchResultsViewModel>
{
    protected override void OnEnable()
    {
        if (ViewModel?.Model is not { IsInitialized: true } model)
            return;
        var ownResult = model.EnemyTeam.Concat(model.MyTeam).FirstOrDefault(static player => player.IsCurrent);
        // The place is derived from the outcome: 1 for a victory and 3 for everything else. This
        // differs from the character animations, where the losing side uses place 4, so the two
        // numbers must not be mixed up.
        ResultsReport.Publish(ownResult, ownResult is { IsWinner: true } ? 1 : 3, model.LocationId, null, (int)model.GameMode, (int)model.RoomType, Log);
    }
}

public sealed class LamaMatchResultsView : ViewBase<LamaMatchResultsViewModel>
{
    protected override void OnEnable()
    {
        if (ViewModel?.Model is not { IsInitialized: true } model)
            return;
        var ownResult = model.EnemyTeam.Concat(model.MyTeam).FirstOrDefault(static player => player.IsCurrent);
        // This is the only view that sends a score. MyTeamScore comes first, so 3 and 1 are sent
        // as "3-1".
        ResultsReport.Publish(
            ownResult,
            ownResult is { IsWinner: true } ? 1 : 3,
            model.LocationId,
            $"{model.MyTeamScore}-{model.EnemyTeamScore}",
            (int)model.GameMode,
            (int)model.RoomType,
            Log);
    }
}

public sealed class QuickMatchResultView : ViewBase<QuickMatchResultViewModel>
{
    protected override void OnEnable()
    {
        if (ViewModel?.Model is not { IsInitialized: true } model)
            return;
        var context = model.RequestMatchContext();
        // A missing context, missing results and a list without the current player all end in the
        // same error. After this check, the context is known to exist.
        if (context?.Results?.FirstOrDefault(static result => result.IsCurrent) is not { } ownResult)
        {
            Log.Error("Unable to find results for current player!");
            return;
        }
        // Both are null if the match has no reward. The amounts below then fall back to 0, so the
        // event is still sent.
        var (krobles, points) = (context.MatchReward?.DetailedActual.Get(Resource.Kroble), context.MatchReward?.DetailedActual.Get(Resource.Bp));
        new GameViewEventMatchResultsViewEnabled(
            ownResult.Place,
            ownResult.KillAssists,
            ownResult.ZombiesKilled,
            krobles?.Total ?? 0,
            points?.Total ?? 0,
            krobles?.BaseValue ?? 0,
            krobles?.EnemyBonus ?? 0,
            krobles?.FromAdBonus ?? 0,
            krobles?.FromIncreased ?? 0,
            krobles?.FromMultipliers ?? 0,
            krobles?.FromMmBooster ?? 0,
            context.MatchReward?.HasInsurance ?? false,
            context.MatchReward?.KroblesWithoutInsurance ?? 0,
            points?.FromMultipliers ?? 0,
            ownResult.Reputation,
            ownResult.PlayerDescriptor.SkinDef.CharacterId,
            context.LocationId,
            null,
            (int)context.GameMode,
            (int)model.RoomType).Publish();
    }
}
