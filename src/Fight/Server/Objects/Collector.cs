/*
 * Takes krobles from players who stand near it and removes itself once no capacity is left. Step
 * first checks the remaining capacity, then lets the pipe set open and update one pipe per player
 * in reach, and finally derives IsCollecting from the pipes. Pipes come from the Load extension,
 * and LoadKrobles raises CollectedCount, on which both the pack size and the removal depend.
 * CollectorInfoId must be set before CollectorInfo is first read, because the settings found are
 * cached.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Pipes;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A collector that disappears when it is full.</summary>
[ServerSyncedEntity(EntityTypeCode.Collector)]
public sealed partial class Collector : Actor, ISteppable, ICollector
{
    /// <summary>
    /// HotSpotCollector uses this reach too, so a change affects both. The comparison is strict: a
    /// player at a distance of exactly 1 is out of reach.
    /// </summary>
    public const float MaxTransferDist = 1f;

    internal const int CheckPlayersInsideZoneTickInterval = 2;

    private readonly PipeSet<Player, PlayerCollectorPipe> _pipes;
    private CollectorInfo? _collectorInfo;

    public Collector() => _pipes = new PipeSet<Player, PlayerCollectorPipe>(
        this,
        player => this.Load(player, CollectorInfo.TransferPackLoadTimeMs),
        static pipe => pipe.Player,
        player => player.DistanceToBody(Position) < MaxTransferDist);

    [Sync] public partial int CollectorInfoId { get; set; }

    [Sync] public partial int CollectedCount { get; set; }

    /// <summary>Whether the collector is removed because the match has ended.</summary>
    [Sync] public partial bool ForceDestroy { get; set; }

    [Sync] public partial bool IsCollecting { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public CollectorInfo CollectorInfo =>
        _collectorInfo ??= MatchStaticParameters.GetInteractiveObjectSettings().Collectors.Require(CollectorInfoId, info => info.Id);

    /// <summary>A capacity that replaces the one in the settings.</summary>
    public int? OwnCapacity { get; set; }

    public int RemainingCapacity => (OwnCapacity ?? CollectorInfo.Capacity) - CollectedCount;

    /// <summary>
    /// The last pack shrinks to what still fits: with a pack size of 10 and 4 krobles of room, it
    /// is 4.
    /// </summary>
    public int TransferPackSize => Math.Min(CollectorInfo.TransferPackSize, RemainingCapacity);

    public bool LoadKrobles(Player player, int amount)
    {
        // The amount isn't checked against the capacity here, so callers have to respect
        // TransferPackSize.
        CollectedCount += amount;
        return true;
    }

    public void Step()
    {
        if (RemainingCapacity < 1)
        {
            this.DestroySelf();
            return;
        }
        if (NamedTickTimers.Cooldown("checkPlayers", CheckPlayersInsideZoneTickInterval))
            _pipes.Update();
        IsCollecting = _pipes.Exists(static pipe => pipe.IsLoading);
    }
}

internal static class CollectorExtensions
{
    /// <summary>Creates the pipe through which a player transfers krobles to the collector.</summary>
    public static PlayerCollectorPipe Load(this ICollector collector, Player player, int transferPackLoadTimeMs) =>
        collector.Create<PlayerCollectorPipe>(pipe =>
        {
            pipe.Collector = collector;
            pipe.Player = player;
            // The player's value is a factor on the time, so a smaller one means quicker packs:
            // 0.5 with 1000 ms gives 500 ms. The cast drops any fraction.
            pipe.TransferPackTimeMs = (int)(player.KrobleReceivingSpeed * transferPackLoadTimeMs);
        });
}
