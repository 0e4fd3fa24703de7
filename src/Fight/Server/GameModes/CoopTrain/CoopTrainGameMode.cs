/*
 * Runs a match that ends when the cart reaches its finish, when the cart is destroyed or when the
 * time is up. Only the finish writes a team score, taken from the load of the cart, and
 * CalculatePlaces later tells a win from a loss by that score alone. Movement of the cart triggers
 * the checkpoints, which prolong the match timer.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes.PlaceCalculator;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.MatchLogic.PlayerSpawners;

namespace Game.Server.Fight.GameModes.CoopTrain;

/// <summary>One team loads a cart, which rolls to its finish while enemies steal from it. Checkpoints on the way extend the time.</summary>
[GameMode(GameModeCode.CoopTrain)]
[ServerSyncedEntity(EntityTypeCode.CoopTrainGameMode)]
public sealed partial class CoopTrainGameMode : GameModeBase<CoopTrainGameModeLogic, SingleTeamPlaceCalculator>
{
    private const int LastPlace = 4;

    private PlayerTeam? Team => this.GetAll<PlayerTeam>().FirstOrDefault();

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(isTimeUp =>
        {
            // The rule also gets the value false, and a match that is no longer active must not be
            // ended by the timer.
            if (isTimeUp && IsActive)
                End();
        });
        context.For<PushedCollector>().On(cart => cart.IsFinishReached).BindToValueFrom((cart, isReached) =>
        {
            if (!isReached)
                return;
            // The score has to be set before End, because places and results are derived from it.
            if (Team is { } team)
                team.Score = cart.CollectedCount;
            End();
        });
        context.For<PushedCollector>().When(LifetimeEventType.OnDestroyed).Do(_ => End());
        context.For<PushedCollector>().On(cart => cart.Position).BindToValueFrom((_, position) => TakeCheckpoint(position));
    }

    protected override ICollectorSpawner CreateCollectorSpawner() => this.Create<PushedCollectorSpawner>();

    protected override IPlayerSpawner CreatePlayerSpawner() => this.Create<CoopTrainPlayerSpawner>();

    protected override void OnBegin() => StartMatchTimer(Config.DurationInSeconds);

    protected override PlayerBattleRawStatsDto[] CalculatePlaces(IEnumerable<PlayerBattleRawStatsDto> records)
    {
        // A cart that arrives empty leaves the score at 0, so it counts as a loss, like a missing
        // team.
        var place = Team is { Score: >= 1 } ? 1 : LastPlace;
        PlayerBattleRawStatsDto[] rows = [.. records];
        foreach (var row in rows)
            row.Place = place;
        return rows;
    }

    private void TakeCheckpoint(Vector2 position)
    {
        // Squared values avoid a square root: with radius 3, an offset of (2, 2) gives 8 < 9 and
        // is inside. Final checkpoints give no time.
        var reached = this.GetAll<PushedCollectorCheckpoint>().Find(checkpoint =>
            !checkpoint.Info.IsFinal && (checkpoint.Position - position).SqrMagnitude() < checkpoint.Info.Radius * checkpoint.Info.Radius);
        if (reached is null)
            return;
        // The bonus is added to the time left: 40 seconds and a TimeAdd of 30 give 70.
        MatchTimer.Start(MatchTimer.Remained + TimeSpan.FromSeconds(reached.Info.TimeAdd));
        // If the checkpoint stayed, each further move within its radius would add time again.
        reached.DestroySelf();
    }
}

[ServerSyncedEntity(EntityTypeCode.CoopTrainGameModeLogic)]
public sealed partial class CoopTrainGameModeLogic : TableGameModeLogic<SingleTeamPlaceCalculator>
{
    /// <summary>
    /// Nothing to recalculate here, since the score is written once, at the finish.
    /// </summary>
    public override void UpdateScore(PlayerTeam playerTeam)
    {
    }

    public override void CalculateFinalResults() => ShareTeamScores();
}
