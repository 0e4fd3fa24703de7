using System.Collections.Concurrent;
using Game.Common.Helpers;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.PathFinding;

/// <summary>
/// A pool of path worlds for all matches of a server, which may run on different threads. Each match uses its own world and returns it at the end.
/// </summary>
public sealed class PathWorldPool
{
    // Never given to a match, only copied.
    private readonly ConcurrentDictionary<int, PathWorld> _templates = [];

    // By static location id, because the ground depends on nothing else.
    private readonly ConcurrentDictionary<int, ConcurrentBag<PathWorld>> _free = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PathWorldPool>();

    /// <param name="locationId">The full location id, not the static one.</param>
    /// <param name="obstacles">The obstacles of the match. They are only used for the first match of a location.</param>
    public PathWorld GetOrCreate(int locationId, IEnumerable<Obstacle> obstacles)
    {
        var staticId = StaticId(locationId);
        if (FreeWorlds(staticId).TryTake(out var free))
        {
            Log.Info($"PathWorld for location {staticId}: get from pool");
            return free;
        }

        Log.Info($"PathWorld for location {staticId}: not found in pool, creating new");
        var template = _templates.GetOrAdd(locationId, static (id, obstacles) => CreateTemplatePathWorldForLocation(id, obstacles), obstacles);
        return new PathWorld(GetRect(locationId), new GridController(template.GridController));
    }

    /// <summary>Returns a world to the pool. The match must have removed its dynamic obstacles, and must not use the world afterwards.</summary>
    public void Return(int locationId, PathWorld? pathWorld)
    {
        if (pathWorld is not null)
            FreeWorlds(StaticId(locationId)).Add(pathWorld);
    }

    private static PathWorld CreateTemplatePathWorldForLocation(int locationId, IEnumerable<Obstacle> obstacles)
    {
        var world = new PathWorld(GetRect(locationId));
        foreach (var obstacle in obstacles)
            world.RegisterObstacle(obstacle.Polygon, obstacle.Position);
        return world;
    }

    private static Rect GetRect(int locationId) => BaseDataFacade.Instance.Location.GetLevelDef(locationId).Rect;

    private static int StaticId(int locationId) => LocationIdHelper.DecodeLocationId(locationId).StaticId;

    private ConcurrentBag<PathWorld> FreeWorlds(int staticId) => _free.GetOrAdd(staticId, static _ => []);
}

/// <summary>Holds the match's path world, for services that are created before it.</summary>
public interface IPathWorldProxy
{
    PathWorld PathWorld { get; }

    void SetPathWorld(PathWorld pathWorld);
}

public sealed class PathWorldProxy : IPathWorldProxy
{
    public PathWorld PathWorld { get; private set; } = null!;

    public void SetPathWorld(PathWorld pathWorld) => PathWorld = pathWorld;
}
