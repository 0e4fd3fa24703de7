namespace Game.Server.Fight.PathFinding;

/// <summary>Guides one actor along its path.</summary>
public sealed class PathAgent(PathWorld world, Vector2 position)
{
    public const float DefaultSpeed = 3.5f;

    private const int Smoothing = 2;

    // Starts with the goal.
    private readonly List<Vector2> _activePath = [];
    private Vector2 _position = position;
    private (Vector2Int From, Vector2Int To, int Revision)? _planned;

    public float Speed { get; set; } = DefaultSpeed;

    /// <summary>Whether there was no further point on the path in the last update.</summary>
    public bool IsNoNavPath { get; private set; }

    /// <summary>Plans a path from the last known position.</summary>
    public void SetDestination(Vector2 goal)
    {
        // Chasing enemies call this in every tick, but only need a new path if the tile of the start or goal, or the grid, has changed.
        var plan = (world.WorldToGridNotBlocked(_position), world.WorldToGridNotBlocked(goal), world.GridController.Revision);
        if (_planned == plan)
            return;
        _planned = plan;
        var tiles = world.PlannedTiles;
        world.UpdatePath(_position, goal, tiles);
        _activePath.Clear();
        _activePath.EnsureCapacity(tiles.Count);
        for (var i = 0; i < tiles.Count - 1; i++)
            _activePath.Add(world.GridToWorld(new Vector2Int(tiles[i].PositionX, tiles[i].PositionY)));
        NoiseReduction(_activePath, Smoothing);
    }

    /// <summary>Returns the velocity towards the next point of the path, or zero if the nearest point is already the last one.</summary>
    public void Update(Vector2 currentPosition, out Vector2 velocity)
    {
        var nearest = FindNearestIdxInPath(currentPosition);
        _position = currentPosition;
        IsNoNavPath = nearest < 1;
        velocity = IsNoNavPath ? Vector2.zero : (_activePath[nearest - 1] - currentPosition).normalized * Speed;
    }

    public Vector2 GetNearestNotBlocked(Vector2 target) => world.GetNotBlockedPoint(target);

    /// <summary>Resets the agent for another actor.</summary>
    public void Reset(Vector2 position)
    {
        IsNoNavPath = false;
        _position = position;
        Speed = DefaultSpeed;
        _planned = null;
        _activePath.Clear();
    }

    public int FindNearestIdxInPath(Vector2 target)
    {
        var (nearest, least) = (0, float.MaxValue);
        for (var i = 0; i < _activePath.Count; i++)
        {
            var distance = (_activePath[i] - target).SqrMagnitude();
            if (distance < least)
                (nearest, least) = (i, distance);
        }
        return nearest;
    }

    /// <summary>Smooths the path. Both ends stay in their place.</summary>
    internal static void NoiseReduction(List<Vector2> points, int severity)
    {
        if (points.Count < 3)
            return;
        var last = points[^1];
        for (var i = 1; i < points.Count; i++)
        {
            var from = Math.Max(0, i - severity);
            var to = Math.Min(i + severity, points.Count) - 1;
            var sum = Vector2.zero;
            for (var j = from; j <= to; j++)
                sum += points[j];
            points[i] = sum / (to - from + 1);
        }
        points[^1] = last;
    }
}
