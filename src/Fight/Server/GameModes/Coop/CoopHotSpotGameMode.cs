/*
 * Adds up what each team has in the hot spots and ends the match by target score or by time. On
 * each update the mode hands TargetScore to UpdateResults, while the logic derives team scores
 * from the HotSpotCollectorTeamScore entities. Krobles that players still carry do not count.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes.PlaceCalculator;
using Game.Server.Fight.MatchLogic;

namespace Game.Server.Fight.GameModes.Coop;

/// <summary>Teams bring krobles to hot spots. The first team with enough krobles in all of them together wins.</summary>
[GameMode(GameModeCode.BattleNewbieLocation2)]
[GameMode(GameModeCode.CoopHotSpot)]
[ServerSyncedEntity(EntityTypeCode.CoopHotSpotGameMode)]
public sealed partial class CoopHotSpotGameMode : SteppedGameMode<CoopHotSpotGameModeLogic, TeamPlaceCalculator>
{
    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
    }

    protected override ICollectorSpawner CreateCollectorSpawner() => this.Create<HotSpotCollectorSpawner>();

    protected override void UpdateMatch() => UpdateResults(MatchStaticParameters.GetConfig<CoopHotSpotConfig>()!.TargetScore);
}

[ServerSyncedEntity(EntityTypeCode.CoopHotSpotGameModeLogic)]
public sealed partial class CoopHotSpotGameModeLogic : TableGameModeLogic<TeamPlaceCalculator>
{
    public override void UpdateScore(PlayerTeam playerTeam)
    {
        ArgumentNullException.ThrowIfNull(playerTeam);
        // The sum starts from zero on each call, so repeated updates do not add up. Entries of 30
        // and 20 for this team give 50.
        var score = 0;
        foreach (var collectorScore in this.GetAll<HotSpotCollectorTeamScore>())
        {
            if (collectorScore.TeamId == playerTeam.Id)
                score += collectorScore.CurrentScore;
        }
        playerTeam.Score = score;
    }

    /// <summary>
    /// Team mates all get the full team score: with 50, each has 50 in the results.
    /// </summary>
    public override void CalculateFinalResults() => ShareTeamScores();
}
