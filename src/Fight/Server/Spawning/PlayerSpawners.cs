/*
 * Brings waiting players into the match at random points of suitable zones. Run places as many as
 * the zones hold; whoever is left keeps waiting and is picked up by ScatteredUpdate, which handles
 * one player per call through Respawn. CoopTrainPlayerSpawner replaces only that later step, so
 * the start of the match works the same for it.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;

namespace Game.Server.Fight.MatchLogic.PlayerSpawners;

/// <summary>Spawns the players.</summary>
public interface IPlayerSpawner : IEntity
{
    void Run();

    void Pause();
}

/// <summary>
/// At the start of the match, distributes the players over the zones of their teams. Later it respawns one player per tick, far from living ones.
/// </summary>
public partial class DefaultPlayerSpawner : Entity, IPlayerSpawner, IScattered
{
    private const int Digits = 2;

    /// <summary>
    /// Found on first use and then kept for the whole match.
    /// </summary>
    private List<PlayerSpawnZoneInfo>? _zones;
    private bool _isStarted;

    public Rnd Rnd { get; set; } = null!;

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<DefaultPlayerSpawner>();

    private List<PlayerSpawnZoneInfo> Zones => _zones ??= FindZones();

    public void Run()
    {
        _isStarted = true;
        SpawnPlayersAtMatchStart();
    }

    public void Pause() => _isStarted = false;

    public void ScatteredUpdate()
    {
        // Takes the first waiting player. If Respawn doesn't spawn them, the same player is found
        // again at the next update.
        if (_isStarted && this.GetAll<Player>().Find(IsWaiting) is { } player)
            Respawn(player);
    }

    protected virtual void Respawn(Player player)
    {
        ArgumentNullException.ThrowIfNull(player);
        // Zones with team 0 are open to all teams.
        var zones = Zones.FindAll(zone => zone.TeamId == 0 || zone.TeamId == player.Profile!.Team!.Id);
        // A player without a zone for their team uses any other. Otherwise the players after them would have to wait too.
        if (zones.Count == 0)
            zones = Zones;
        var living = this.GetAll<Player>().FindAll(static other => !other.IsDead);
        // With nobody alive, the zone is drawn by capacity: 3 and 1 give chances of 3/4 and 1/4.
        // Otherwise the zone whose nearest living player is farthest away wins: if the distances
        // are 4 and 20 for one zone and 9 and 12 for another, 9 beats 4.
        SpawnInside(player, (living.Count == 0
            ? zones[Rnd.GetWeighted([.. zones.Select(static zone => zone.Capacity)])]
            : zones.WithMax(zone => living.Min(other => DistanceTo(zone, other))))!.SpawnArea);
    }

    protected void SpawnInside(Player player, Rect area) => player.SpawnAt(Rnd.InsideRect(area).Round(Digits));

    private static bool IsWaiting(Player player) =>
        player is { GameState: PlayerGameState.WaitingForSpawn, Profile.State: ProfileState.Connected };

    /// <summary>
    /// Subtracts half the width and half the height, so that large zones don't seem farther away
    /// than they are. For a 4 by 2 zone whose center is 10 away, the result is 10 - 3 = 7. It can
    /// be negative inside a zone.
    /// </summary>
    private static float DistanceTo(PlayerSpawnZoneInfo zone, Player player) =>
        Vector2.Distance(player.ServerPosition, zone.SpawnArea.center) - 0.5f * (zone.SpawnArea.width + zone.SpawnArea.height);

    private List<PlayerSpawnZoneInfo> FindZones()
    {
        if (MatchStaticParameters.GetInteractiveObjectSettings().PlayerSpawnZones is { Count: > 0 } zones)
            return zones;
        Log.Error($"Location {MatchStaticParameters.LocationId} has no zones for players: they come in anywhere");
        // A single zone over the whole level, with room for the current number of players.
        return [new PlayerSpawnZoneInfo { SpawnArea = MatchStaticParameters.GetLevelDef().Rect, Capacity = this.GetAll<Player>().Count }];
    }

    private void SpawnPlayersAtMatchStart()
    {
        var waiting = this.GetAll<Player>().FindAll(IsWaiting);
        foreach (var group in Zones.GroupBy(static zone => zone.TeamId))
        {
            PlayerSpawnZoneInfo[] zones = [.. group];
            var players = waiting.FindAll(player => group.Key == 0 || player.Profile!.Team!.Id == group.Key);
            var (zoneIndexes, placedCount) = Rnd.ArrangeToBuckets([.. zones.Select(static zone => zone.Capacity)], players.Count);
            if (placedCount < players.Count)
                Log.Warn($"Cannot spawn all players. Spawn zones capacity: {placedCount}. Players: {players.Count}");
            for (var i = 0; i < placedCount; i++)
            {
                // Placed players leave the list, or a later group, such as the zones open to all,
                // would spawn them again.
                waiting.Remove(players[i]);
                SpawnInside(players[i], zones[zoneIndexes[i]].SpawnArea);
            }
            if (waiting.Count == 0)
                return;
        }
    }
}

/// <summary>Respawns players right behind the cart.</summary>
public sealed class CoopTrainPlayerSpawner : DefaultPlayerSpawner
{
    /// <summary>
    /// Negative, so that the point lies behind the cart on its path.
    /// </summary>
    private const float ShiftFromCollector = -3f;

    private static readonly Vector2 SpawnZoneSize = new(2f, 2f);

    protected override void Respawn(Player player)
    {
        // Without a living cart nothing happens, and the player goes on waiting.
        if (this.GetAll<PushedCollector>().Find(static cart => !cart.IsDead) is { } cart)
            SpawnInside(player, Rect.FromCenterSize(cart.GetPointAlongPath(ShiftFromCollector), SpawnZoneSize));
    }
}
