/*
 * Moves a cart along a track from the server's step loop. Two trackers share one path: loads and
 * thefts shift the destination tracker at once, and Step lets the current tracker catch up at a
 * limited speed. OnStart has to run before these calls, because it creates both trackers and
 * computes the speeds. The pipe sets, refreshed on a cooldown, supply the counts of players and
 * enemies that multiply the speed. The checkpoint class takes its position from its own settings
 * entry.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>
/// A cart on a track. Each kroble lets it roll a bit further, and the more players are around it, the faster it rolls. Enemies steal from it, and
/// it is destroyed when they take the last kroble.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.PushedCollector)]
public sealed partial class PushedCollector : Actor, IManagedLifetime, ISteppable, IStealableCollector
{
    private readonly PipeSet<Player, PlayerCollectorPipe> _playerPipes;
    private readonly PipeSet<Enemy, EnemyCollectorPipe> _enemyPipes;
    private PushedCollectorInfo? _info;
    /// <summary>
    /// How far the krobles have paid for. It jumps with each load, ahead of the visible cart.
    /// </summary>
    private LineSegmentPathTracker _trackerDest = null!;
    /// <summary>
    /// Where the cart is now. Position follows this tracker.
    /// </summary>
    private LineSegmentPathTracker _trackerCurr = null!;

    // The distance per tick with one player or one thief.
    private float _speedFwd;
    private float _speedBack;

    public PushedCollector()
    {
        // The lambdas read Info only when they are called. In the constructor, CollectorInfoId and
        // the match parameters aren't set yet, so a direct read would fail.
        _playerPipes = new PipeSet<Player, PlayerCollectorPipe>(
            this,
            player => this.Load(player, Info.TransferPackLoadTimeMs),
            static pipe => pipe.Player,
            player => !player.IsDead && IsNear(player.ServerPosition));
        _enemyPipes = new PipeSet<Enemy, EnemyCollectorPipe>(
            this, OpenEnemyPipe, static pipe => pipe.Enemy, enemy => !enemy.IsDead && IsNear(enemy.Position));
    }

    [Sync] public partial int CollectorInfoId { get; set; }

    /// <summary>The krobles in the cart.</summary>
    [Sync] public partial int CollectedCount { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    [Tracked] public partial bool IsFinishReached { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    /// <summary>
    /// Looked up on the first read and then kept, so CollectorInfoId has to be set before that, and
    /// a later change of the id has no effect here.
    /// </summary>
    public PushedCollectorInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectors.Require(CollectorInfoId, info => info.Id);

    public int TransferPackSize => Info.TransferPackSize;

    /// <summary>
    /// Limits a theft to what is left: with a pack size of 5 and 3 krobles in the cart, it is 3.
    /// </summary>
    public int StealPackSize => Math.Min(Info.TransferPackSize, CollectedCount);

    public bool HasKrobles => CollectedCount > 0;

    public void OnStart()
    {
        var info = Info;
        Position = info.Path[0];
        _trackerDest = new LineSegmentPathTracker(info.Path);
        _trackerCurr = new LineSegmentPathTracker(info.Path);
        // The distance for one transfer of krobles, spread over the ticks until the next one.
        _speedFwd = info.MovePerKroble / Ticks(info.TransferPackLoadTimeMs) * info.TransferPackSize;
        // Same formula as for the forward speed. With 0.1 per kroble, packs of 5 and 20 ticks per
        // theft, it gives 0.025 per tick, or 0.5 in 20 ticks.
        _speedBack = info.MovePerKrobleBackwards / Ticks(info.StealTimeMs) * info.TransferPackSize;
        // The initial krobles don't move the cart, since the destination is left at the start of
        // the track.
        CollectedCount = info.InitialCount;
    }

    public void OnFinish()
    {
    }

    public bool LoadKrobles(Player player, int amount)
    {
        CollectedCount += amount;
        // After the finish, krobles still count but no longer push the destination.
        if (!IsFinishReached)
            _trackerDest.Move(Info.MovePerKroble * amount);
        return true;
    }

    /// <summary>
    /// Returns true only if krobles remain afterwards. It is false for an empty cart and also for
    /// the theft that destroys it: with 3 left and 5 requested, the count is cut to 0 and the cart
    /// goes.
    /// </summary>
    public bool StealKrobles(int kroblesCount)
    {
        if (CollectedCount == 0)
            return false;
        CollectedCount = Math.Max(0, CollectedCount - kroblesCount);
        if (CollectedCount == 0)
        {
            Log.Error("PushedCollector: Destroyed!");
            this.DestroySelf();
            return false;
        }
        if (Info.MoveBackwards)
            _trackerDest.Move(-Info.MovePerKroble * kroblesCount);
        return true;
    }

    /// <summary>Returns a point of the track at a distance in front of the cart, or behind it if negative.</summary>
    public Vector2 GetPointAlongPath(float shift) => _trackerCurr.GetShiftedFromCurrent(shift);

    public void Step()
    {
        // Moves first, so that the zone check below measures distances from the new position. The
        // move itself uses the pipe counts of the last check.
        CalcPosition();
        if (NamedTickTimers.Cooldown("checkZone", Collector.CheckPlayersInsideZoneTickInterval))
        {
            _playerPipes.Update();
            _enemyPipes.Update();
        }
        // Evaluated in every step, because a pipe can start or stop loading between two zone
        // checks.
        IsCollecting = _playerPipes.Exists(static pipe => pipe.IsLoading) || _enemyPipes.Exists(static pipe => pipe.IsLoading);
    }

    /// <summary>
    /// At least one tick, so that a time of 0 can't cause a division by zero. Fractions are kept.
    /// </summary>
    private static float Ticks(int milliseconds) => Math.Max(1f, milliseconds / (float)GlobalConfiguration.Shared.TickDurationMs);

    private bool IsNear(Vector2 position) => (position - Position).SqrMagnitude() < Info.ActivationDistance * Info.ActivationDistance;

    private EnemyCollectorPipe OpenEnemyPipe(Enemy enemy) => this.Create<EnemyCollectorPipe>(pipe =>
    {
        pipe.Collector = this;
        pipe.Enemy = enemy;
        pipe.StealTimeMs = Info.StealTimeMs;
    });

    private void CalcPosition()
    {
        var remainingDistance = _trackerDest.CurrentDistance - _trackerCurr.CurrentDistance;
        if (Mathf.Approximately(remainingDistance, 0f))
            return;
        // The clamp prevents overshooting: at 0.025 per tick with 3 players and 0.05 remaining,
        // the cart moves 0.05 and not 0.075. The minimum of 1 lets it finish a distance already
        // paid for when nobody is near.
        var delta = remainingDistance > 0f
            ? Mathf.Clamp(_speedFwd * Math.Max(1, _playerPipes.Count), 0f, remainingDistance)
            : -Mathf.Clamp(_speedBack * Math.Max(1, _enemyPipes.Count), 0f, -remainingDistance);
        Position = _trackerCurr.Move(delta);
        if (Mathf.Approximately(_trackerCurr.Progress, 1f))
            IsFinishReached = true;
    }
}

/// <summary>A point of the track. When the cart reaches it, the match gets more time, except at the final one.</summary>
[ServerSyncedEntity(EntityTypeCode.PushedCollectorCheckpoint)]
public sealed partial class PushedCollectorCheckpoint : Actor, IManagedLifetime, IInteractiveObject
{
    private PushedCollectorCheckpointInfo? _info;

    [Sync] public partial int InfoId { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    /// <summary>
    /// Cached like the cart's settings, so InfoId has to be set before OnStart reads the position.
    /// </summary>
    public PushedCollectorCheckpointInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectorCheckpoints.Require(InfoId, info => info.Id);

    public void OnStart() => Position = Info.Position;

    public void OnFinish()
    {
    }
}
