using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>
/// A cart on its track. Krobles set how far it is to go, and it follows at the speed of those around it; enemies rob it, and
/// without its last kroble it falls apart.
/// </summary>
[ServerSyncedEntity(EntityTypeCode.PushedCollector)]
public sealed partial class PushedCollector : Actor, IManagedLifetime, ISteppable, IStealableCollector
{
    private readonly PipeSet<Player, PlayerCollectorPipe> _playerPipes;
    private readonly PipeSet<Enemy, EnemyCollectorPipe> _enemyPipes;
    private PushedCollectorInfo? _info;
    private LineSegmentPathTracker _trackerDest = null!;
    private LineSegmentPathTracker _trackerCurr = null!;

    // The way per tick for one pusher and one thief.
    private float _speedFwd;
    private float _speedBack;

    public PushedCollector()
    {
        _playerPipes = new PipeSet<Player, PlayerCollectorPipe>(
            this,
            player => this.Load(player, Info.TransferPackLoadTimeMs),
            static pipe => pipe.Player,
            player => !player.IsDead && IsNear(player.ServerPosition));
        _enemyPipes = new PipeSet<Enemy, EnemyCollectorPipe>(
            this, Rob, static pipe => pipe.Enemy, enemy => !enemy.IsDead && IsNear(enemy.Position));
    }

    [Sync] public partial int CollectorInfoId { get; set; }

    /// <summary>What it holds now.</summary>
    [Sync] public partial int CollectedCount { get; set; }

    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    [Tracked] public partial bool IsFinishReached { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public PushedCollectorInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectors.Require(CollectorInfoId, info => info.Id);

    public int TransferPackSize => Info.TransferPackSize;

    public int StealPackSize => Math.Min(Info.TransferPackSize, CollectedCount);

    public bool HasKrobles => CollectedCount > 0;

    public void OnStart()
    {
        var info = Info;
        Position = info.Path[0];
        _trackerDest = new LineSegmentPathTracker(info.Path);
        _trackerCurr = new LineSegmentPathTracker(info.Path);
        // One pack's way, spread over the ticks that the next pack takes.
        _speedFwd = info.MovePerKroble / Ticks(info.TransferPackLoadTimeMs) * info.TransferPackSize;
        _speedBack = info.MovePerKrobleBackwards / Ticks(info.StealTimeMs) * info.TransferPackSize;
        CollectedCount = info.InitialCount;
    }

    public void OnFinish()
    {
    }

    public bool LoadKrobles(Player player, int amount)
    {
        CollectedCount += amount;
        if (!IsFinishReached)
            _trackerDest.Move(Info.MovePerKroble * amount);
        return true;
    }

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

    /// <summary>A point of the track before the cart, or behind it.</summary>
    public Vector2 GetPointAlongPath(float shift) => _trackerCurr.GetShiftedFromCurrent(shift);

    public void Step()
    {
        CalcPosition();
        if (NamedTickTimers.Cooldown("checkZone", Collector.CheckPlayersInsideZoneTickInterval))
        {
            _playerPipes.Update();
            _enemyPipes.Update();
        }
        IsCollecting = _playerPipes.Exists(static pipe => pipe.IsLoading) || _enemyPipes.Exists(static pipe => pipe.IsLoading);
    }

    private static float Ticks(int milliseconds) => Math.Max(1f, milliseconds / (float)GlobalConfiguration.Shared.TickDurationMs);

    private bool IsNear(Vector2 position) => (position - Position).SqrMagnitude() < Info.ActivationDistance * Info.ActivationDistance;

    private EnemyCollectorPipe Rob(Enemy enemy) => this.Create<EnemyCollectorPipe>(pipe =>
    {
        pipe.Collector = this;
        pipe.Enemy = enemy;
        pipe.StealTimeMs = Info.StealTimeMs;
    });

    private void CalcPosition()
    {
        var way = _trackerDest.CurrentDistance - _trackerCurr.CurrentDistance;
        if (Mathf.Approximately(way, 0f))
            return;
        var delta = way > 0f
            ? Mathf.Clamp(_speedFwd * Math.Max(1, _playerPipes.Count), 0f, way)
            : -Mathf.Clamp(_speedBack * Math.Max(1, _enemyPipes.Count), 0f, -way);
        Position = _trackerCurr.Move(delta);
        if (Mathf.Approximately(_trackerCurr.Progress, 1f))
            IsFinishReached = true;
    }
}

/// <summary>Gives time when the cart comes by.</summary>
[ServerSyncedEntity(EntityTypeCode.PushedCollectorCheckpoint)]
public sealed partial class PushedCollectorCheckpoint : Actor, IManagedLifetime, IInteractiveObject
{
    private PushedCollectorCheckpointInfo? _info;

    [Sync] public partial int InfoId { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public PushedCollectorCheckpointInfo Info =>
        _info ??= MatchStaticParameters.GetInteractiveObjectSettings().PushedCollectorCheckpoints.Require(InfoId, info => info.Id);

    public void OnStart() => Position = Info.Position;

    public void OnFinish()
    {
    }
}
