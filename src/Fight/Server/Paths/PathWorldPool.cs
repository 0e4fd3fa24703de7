using System.Collections.Concurrent;
using Game.Common.Helpers;
using Game.Server.Fight.Actors;

namespace Game.Server.Fight.PathFinding;

/// <summary>
/// The walkable grounds of all locations, for the matches of one host. Each match has a world of its own and gives it back; they
/// may run on different threads.
/// </summary>
public sealed class PathWorldPool
{
    // Never handed out: the others are copies.
    private readonly ConcurrentDictionary<int, PathWorld> _templates = [];

    // By the static location, on which alone the ground depends.
    private readonly ConcurrentDictionary<int, ConcurrentBag<PathWorld>> _free = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PathWorldPool>();

    /// <param name="locationId">The full id.</param>
    /// <param name="obstacles">Those of the match; looked at once per location.</param>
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

    /// <summary>The match must have cleared its own obstacles and must not touch the world again.</summary>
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

/// <summary>The match's world, for services that are made before the arena has it.</summary>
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
