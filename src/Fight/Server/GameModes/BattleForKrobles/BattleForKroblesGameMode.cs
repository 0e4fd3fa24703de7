/*
 * Recalculates the score of each team on every match update and starts the first final timer once
 * a score reaches KroblesToCollect. FinalTimerIndex holds the progress: it is negative before the
 * countdown and then the index of the running timer. The game mode logic watches the same index to
 * publish the leader. The match finishes when the time is up, or at once if no final timers are
 * configured.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes.BattleForKrobles;

/// <summary>
/// The first team with enough krobles starts a countdown. From then on, each death of the leader starts the next timer, which is usually shorter.
/// </summary>
[GameMode(GameModeCode.BattleForKrobles)]
[GameMode(GameModeCode.BattleForKroblesHardcore)]
[ServerSyncedEntity(EntityTypeCode.BattleForKroblesGameMode)]
public sealed partial class BattleForKroblesGameMode : SteppedGameMode<BattleForKroblesGameModeLogic, TotalKroblesPlaceCalculator>
{
    private static new ILogger Log => field ??= LogManager.GetLogger<BattleForKroblesGameMode>();

    private BattleForKrobleConfig Rule => MatchStaticParameters.GetConfig<BattleForKrobleConfig>()!;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
        context.For<Player>().On(player => player.PreDeath).Called(player =>
        {
            // Deaths before the countdown must not start a timer, since only a score may do that.
            if (FinalTimerIndex >= 0)
                CheckLeaderDeath(player);
        });
    }

    protected override void UpdateMatch()
    {
        foreach (var team in this.GetAll<PlayerTeam>())
        {
            GameModeLogic.UpdateScore(team);
            // The index check keeps a second team that reaches the goal from skipping a timer.
            if (team.Score >= Rule.KroblesToCollect && FinalTimerIndex < 0)
                StartNextFinalTimer();
        }
    }

    private void StartNextFinalTimer()
    {
        var finalTimers = Rule.FinalTimers;
        if (finalTimers.Length == 0)
        {
            Finish();
        }
        else if (FinalTimerIndex < finalTimers.Length - 1)
        {
            // With three timers the index goes from -1 to 0, 1 and 2. Further deaths of the leader
            // then leave the last timer running.
            StartMatchTimer(finalTimers[FinalTimerIndex + 1]);
            FinalTimerIndex++;
        }
    }

    private void CheckLeaderDeath(Player player)
    {
        if (PlaceCalculator.CalculatePlace(player.Profile!) != 0)
            return;
        Log.Debug($"Leader ({player.Profile!.Info?.Id}) is dead. Starting next final timer ({FinalTimerIndex})");
        StartNextFinalTimer();
    }
}
