/*
 * Scores collectors that reach a goal zone and turns the final score into krobles. Each step, the
 * mode checks the living collectors against the zones, gives the point to the zone's team, and
 * then either requests the end or queues the collector for respawn. After the end is requested,
 * the next step ends the match, and the logic class looks up the reward of each team in a table
 * indexed by both scores.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Level;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes.PlaceCalculator;
using Game.Server.Fight.MatchLogic;

namespace Game.Server.Fight.GameModes.Lama;

/// <summary>Two teams lead walking collectors. A team gets a point for each one that reaches its goal zone.</summary>
[GameMode(GameModeCode.CoopLama)]
[ServerSyncedEntity(EntityTypeCode.CoopLamaGameMode)]
public sealed partial class CoopLamaGameMode : SteppedGameMode<CoopLamaGameModeLogic, TeamPlaceCalculator>
{
    /// <summary>
    /// Set by CreateCollectorSpawner, which the base class calls during OnStart.
    /// </summary>
    private PulledCollectorSpawner _collectorSpawner = null!;
    private List<PulledCollectorGoalZoneInfo> _goalZones = [];

    private static new ILogger Log => field ??= LogManager.GetLogger<CoopLamaGameMode>();

    public override void OnStart()
    {
        base.OnStart();
        _goalZones = MatchStaticParameters.GetInteractiveObjectSettings().PulledCollectorGoalZones ?? [];
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        // The time limit ends the match even if no team reaches the goal.
        context.For(this).On(mode => mode.IsTimeUp).BindToValue(FinishWhenTimeIsUp);
    }

    protected override ICollectorSpawner CreateCollectorSpawner() => _collectorSpawner = this.Create<PulledCollectorSpawner>();

    protected override void UpdateMatch()
    {
        foreach (var collector in this.GetAll<PulledCollector>())
        {
            // A collector counts only for the first zone that contains it, even if zones overlap.
            if (!collector.IsDead && _goalZones.Find(zone => Contains(zone, collector.Position)) is { } zone)
                Score(zone, collector);
        }
    }

    /// <summary>
    /// Compares squared lengths, which avoids a square root. With radius 3, an offset of (2, 2)
    /// gives 8 &lt;= 9 and is inside; the border counts as inside.
    /// </summary>
    private static bool Contains(PulledCollectorGoalZoneInfo zone, Vector2 position) =>
        (zone.Position - position).SqrMagnitude() <= zone.Radius * zone.Radius;

    private void Score(PulledCollectorGoalZoneInfo zone, PulledCollector collector)
    {
        if (this.GetAll<PlayerTeam>().Find(team => team.Id == zone.TeamId) is not { } team)
        {
            Log.Warn($"Goal zone {zone.Id} belongs to no team of this match and is closed");
            // Builds a new list, so the list from the match settings stays unchanged.
            _goalZones = [.. _goalZones.Where(other => other != zone)];
            return;
        }

        team.Score++;
        // Keeps the collector from scoring again on the next step.
        collector.IsDead = true;
        var toFinish = MatchStaticParameters.GetConfig<CoopLamaConfig>()!.CollectorsToFinish;
        // A goal of 0 or less means that only the time ends the match. Finish just sets a flag, so
        // the remaining collectors of this step still score: with a goal of 3, a 2:2 can become
        // 3:3.
        if (toFinish > 0 && team.Score >= toFinish)
            Finish();
        else if (collector.Info.Respawn)
            _collectorSpawner.AddToSpawn(collector.Info);
    }
}

[ServerSyncedEntity(EntityTypeCode.CoopLamaGameModeLogic)]
public sealed partial class CoopLamaGameModeLogic : TableGameModeLogic<TeamPlaceCalculator>, IListener
{
    /// <summary>The time until the next collectors appear, in seconds.</summary>
    [Sync] public partial int TimeTillRespawn { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<CoopLamaGameModeLogic>();

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Rounded up, so 2.1 seconds show as 3, and 0 appears only when no time remains.
        context.For<PulledCollectorSpawner>().On(spawner => (int)Math.Ceiling(spawner.RespawnTimer.Remained.TotalSeconds))
            .BindToValueFrom((_, seconds) => TimeTillRespawn = seconds);
    }

    /// <summary>
    /// Empty because the mode adds the points to the team itself.
    /// </summary>
    public override void UpdateScore(PlayerTeam playerTeam)
    {
    }

    public override void CalculateFinalResults()
    {
        // Sorted by id so that the first score and the first reward belong to the same team.
        PlayerTeam[] teams = [.. this.GetAll<PlayerTeam>().OrderBy(static team => team.Id).Take(2)];
        if (teams.Length < 2)
            return;
        var (a, b) = (teams[0].Score, teams[1].Score);
        // The same table serves both teams with swapped indexes: at 2:1, the first team gets entry
        // [2][1] and the second [1][2]. If either is missing, no profile is changed.
        if (GetReward(a, b) is not { } rewardA || GetReward(b, a) is not { } rewardB)
        {
            Log.Warn($"{nameof(CoopLamaConfig)}.{nameof(CoopLamaConfig.KrobleRewards)} - cannot get reward for scores {a}:{b}");
            return;
        }
        foreach (var profile in this.GetAll<BattleProfile>())
            profile.Results!.TransferredKrobles = profile.Team?.Id == teams[0].Id ? rewardA : rewardB;
    }

    private int? GetReward(int ownScore, int opponentScore)
    {
        var rewards = MatchStaticParameters.GetConfig<CoopLamaConfig>()!.KrobleRewards;
        // A missing table also gives null, because a comparison with a null count is false.
        return ownScore < rewards?.Count && opponentScore < rewards[ownScore].Length ? rewards[ownScore][opponentScore] : null;
    }
}
