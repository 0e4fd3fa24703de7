/*
 * Collects krobles from players in reach and credits them to the score entity of the player's
 * team. OnStart creates one score per team and has to run before anything can be collected, since
 * a team without a score is refused. Step updates the pipes at the interval shared with Collector,
 * and LoadKrobles checks the team again for each transfer, because its score may have filled up
 * since the pipe was opened. A full team doesn't end the collector, which goes on serving the
 * others until OnFinish destroys the scores.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A collector that exists for the whole match and has a separate score for each team.</summary>
[ServerSyncedEntity(EntityTypeCode.HotSpotCollector)]
public sealed partial class HotSpotCollector : Actor, ICollector, IManagedLifetime, ISteppable
{
    /// <summary>
    /// Keyed by team id. The dictionary is empty before OnStart and after OnFinish, and
    /// CanCollectForTeam then returns false.
    /// </summary>
    private readonly Dictionary<int, HotSpotCollectorTeamScore> _scores = [];
    private readonly PipeSet<Player, PlayerCollectorPipe> _pipes;
    private HotSpotCollectorInfo? _collectorInfo;

    public HotSpotCollector() => _pipes = new PipeSet<Player, PlayerCollectorPipe>(
        this, player => this.Load(player, CollectorInfo.TransferPackLoadTimeMs), static pipe => pipe.Player, IsInside);

    [Sync] public partial int CollectorInfoId { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    /// <summary>The maximum score of each team.</summary>
    [Sync] public partial int Capacity { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public HotSpotCollectorInfo CollectorInfo =>
        _collectorInfo ??= MatchStaticParameters.GetInteractiveObjectSettings().HotSpotCollectors.Require(CollectorInfoId, info => info.Id);

    public int TransferPackSize => CollectorInfo.TransferPackSize;

    public void OnStart()
    {
        foreach (var team in this.GetAll<PlayerTeam>())
        {
            _scores.Add(team.Id, this.Create<HotSpotCollectorTeamScore>(score =>
            {
                score.TeamId = team.Id;
                score.CollectorId = Node.Id;
                // Capacity is copied here, so it has to be set before OnStart runs. A later change
                // would still alter the clamp in LoadKrobles, but not this maximum.
                score.MaxScore = Capacity;
            }));
        }
    }

    public void OnFinish()
    {
        foreach (var score in _scores.Values)
            score.DestroySelf();
        _scores.Clear();
    }

    public bool CanCollectForTeam(int teamId) => _scores.TryGetValue(teamId, out var score) && !score.IsDone;

    /// <summary>Adds the krobles to the team's score. The player loses all of them, even if they exceed the capacity.</summary>
    public bool LoadKrobles(Player player, int amount)
    {
        ArgumentNullException.ThrowIfNull(player);
        if (!CanCollectFrom(player))
        {
            // The refused player's pipe is closed at once, and the status is refreshed so that
            // IsCollecting doesn't count that pipe until the next step.
            _pipes.Close(player);
            UpdateStatus();
            return false;
        }
        // CanCollectFrom has just shown that the profile, the team and the score exist, so neither
        // the null-forgiving operators nor the lookup can fail.
        var score = _scores[player.Profile!.Team!.Id];
        // With a capacity of 100, a score of 95 and an amount of 10, the score becomes 100.
        score.CurrentScore = Math.Min(score.CurrentScore + amount, Capacity);
        return true;
    }

    public void Step()
    {
        if (NamedTickTimers.Cooldown("checkPlayers", Collector.CheckPlayersInsideZoneTickInterval))
            _pipes.Update();
        UpdateStatus();
    }

    // When a team reaches the maximum, its players in reach keep their pipes until the next transfer is refused.
    private bool IsInside(Player player) => player.DistanceToBody(Position) < Collector.MaxTransferDist
        && (_pipes.Find(player) is not null || CanCollectFrom(player));

    private bool CanCollectFrom(Player player) => player.Profile?.Team is { } team && CanCollectForTeam(team.Id);

    private void UpdateStatus() => IsCollecting = _pipes.Exists(static pipe => pipe.IsLoading);
}
