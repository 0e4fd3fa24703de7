/*
 * Scores a team by the krobles that its living players carry plus those delivered, and publishes
 * the state of the countdown. It reacts to the FinalTimerIndex of the game mode: the first timer
 * sets the leader, and from then on each change of a score checks the leader again. At the end of
 * the match, carried krobles are turned into delivered ones.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using Game.Server.Fight.GameModes.PlaceCalculator;

namespace Game.Server.Fight.GameModes.BattleForKrobles;

[ServerSyncedEntity(EntityTypeCode.BattleForKroblesGameModeLogic)]
public sealed partial class BattleForKroblesGameModeLogic
    : TableGameModeLogic<TotalKroblesPlaceCalculator>, IListener, IGameModeLogicWithLeader
{
    /// <summary>The player in the lead. Null until the countdown starts.</summary>
    [Sync] public partial Player? Leader { get; set; }

    [Sync] public partial bool IsFinalTimerStarted { get; set; }

    [Sync] public partial bool IsLastFinalTimerStarted { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<BattleForKroblesGameModeLogic>();

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // A missing game mode is reported as -1, which OnFinalTimer ignores just like the time
        // before the countdown.
        context.For(this).On(logic => logic.GameMode == null ? -1 : logic.GameMode.FinalTimerIndex).BindToValue(OnFinalTimer);
        context.For<Player>().On(player => player.Profile!.Team!.Score).BindToValueFrom((_, _) =>
        {
            if (IsFinalTimerStarted)
                UpdateLeader();
        });
        context.For<BattleProfile>().On(profile => profile.Team!.Score).BindToValueFrom(RaiseMaxKrobles);
    }

    public override void UpdateScore(PlayerTeam playerTeam)
    {
        ArgumentNullException.ThrowIfNull(playerTeam);
        playerTeam.Score = CountKrobles(playerTeam);
    }

    public override void CalculateFinalResults() => DeliverCarriedKrobles();

    private void OnFinalTimer(int timerIndex)
    {
        if (timerIndex < 0)
            return;
        // The score rule ignores changes until IsFinalTimerStarted is set below, so without this
        // call the leader would stay null until the next score change.
        UpdateLeader();
        Log.Debug($"BattleForKroblesClientLogic. Final timer started: {timerIndex}");
        // The index starts at zero: of three timers, index 2 is the last. With a single timer both
        // flags are set in the same call.
        if (MatchStaticParameters.GetConfig<BattleForKrobleConfig>()!.FinalTimers.Length == timerIndex + 1)
        {
            Log.Debug("BattleForKroblesClientLogic. Last final timer started!!!");
            IsLastFinalTimerStarted = true;
        }
        IsFinalTimerStarted = true;
    }

    private void UpdateLeader()
    {
        var leader = PlaceCalculator.GetLeader();
        if (leader == Leader)
            return;
        Leader = leader;
        Log.Debug($"Leader changed: {leader}");
    }
}
