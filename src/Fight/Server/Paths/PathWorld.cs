namespace Game.Server.Fight.PathFinding;

/// <summary>The walkable ground of one level, on which paths are planned.</summary>
public sealed class PathWorld
{
    // The distance that paths keep from obstacles, because actors have a width.
    private const float ObstacleMargin = 0.45f;

    private static readonly Vector2 CellSize = new(0.25f, 0.25f);

    private readonly Pathfinder _pathfinder;
    private readonly Dictionary<int, List<int>> _dynamicBlockedTiles = [];
    private readonly Vector2 _conversionFactor;
    private readonly Vector2 _origin;
    private int _nextDynamicTileSetId = 1;

    public PathWorld(Rect rect, GridController? gridController = null)
    {
        var gridSizeX = (int)MathF.Ceiling(rect.width / CellSize.x);
        var gridSizeY = (int)MathF.Ceiling(rect.height / CellSize.y);
        if (gridController is not null && (gridController.GridSizeX != gridSizeX || gridController.GridSizeY != gridSizeY))
            throw new ArgumentException("PathWorld ctor received GripController of incompatible size", nameof(gridController));
        GridController = gridController ?? new GridController(gridSizeX, gridSizeY);
        _conversionFactor = new Vector2(gridSizeX / rect.width, gridSizeY / rect.height);
        _origin = rect.min;
        _pathfinder = new Pathfinder(GridController);
    }

    public GridController GridController { get; }

    /// <summary>A temporary list for planning. All agents share it, because they never plan at the same time.</summary>
    internal List<Tile> PlannedTiles { get; } = [];

    private static ILogger Log => field ??= LogManager.GetLogger<PathWorld>();

    public Vector2Int WorldToGrid(Vector2 position)
    {
        var tile = (position - _origin) * _conversionFactor;
        return new Vector2Int((int)tile.x, (int)tile.y);
    }

    /// <summary>Returns the centre of the tile.</summary>
    public Vector2 GridToWorld(Vector2Int tile) => _origin + CellSize * new Vector2(tile.x, tile.y) + CellSize * 0.5f;

    /// <summary>Returns the tile at a position, or a free one nearby if it is blocked or outside of the level.</summary>
    public Vector2Int WorldToGridNotBlocked(Vector2 position)
    {
        var tile = WorldToGrid(position);
        return GridController.IsValidTilePosition(tile) ? tile : ResolveBlocked(tile);
    }

    public Vector2 GetNotBlockedPoint(Vector2 position) => GridToWorld(WorldToGridNotBlocked(position));

    /// <summary>Returns a free tile near the given one. Searches the rings of tiles around it, and returns the tile itself if none is free.</summary>
    public Vector2Int ResolveBlocked(Vector2Int tile)
    {
        var (sizeX, sizeY) = (GridController.GridSizeX, GridController.GridSizeY);
        var x = Math.Clamp(tile.x, 0, sizeX - 1);
        var y = Math.Clamp(tile.y, 0, sizeY - 1);
        for (var ring = 1; ring <= Math.Max(sizeX, sizeY); ring++)
        {
            if (FindFree(x - ring, y - ring, x + ring, y - ring) is { } below)
                return below;
            if (FindFree(x - ring, y + ring, x + ring, y + ring) is { } above)
                return above;
            if (FindFree(x - ring, y - ring + 1, x - ring, y + ring - 1) is { } left)
                return left;
            if (FindFree(x + ring, y - ring + 1, x + ring, y + ring - 1) is { } right)
                return right;
        }

        Log.Warn($"Cannot get not blocked tile starting from {tile}");
        return tile;
    }

    /// <summary>Fills the list with the tiles of the path, from the goal back to the start.</summary>
    public void UpdatePath(Vector2 from, Vector2 to, List<Tile> outPath) =>
        _pathfinder.UpdatePath(WorldToGridNotBlocked(from), WorldToGridNotBlocked(to), outPath);

    public PathAgent CreateAgent(Vector2 position) => new(this, position);

    /// <summary>Blocks tiles permanently, for a part of the level.</summary>
    public void RegisterObstacle(Polygon polygon, Vector2 position) => Block(polygon, position, null);

    /// <summary>Blocks tiles until their set is cleared. Returns the id of the set, or 0 if all of them were already blocked.</summary>
    public int RegisterDynamicObstacle(Polygon polygon, Vector2 position)
    {
        if (!_dynamicBlockedTiles.TryGetValue(_nextDynamicTileSetId, out var blocked))
            _dynamicBlockedTiles.Add(_nextDynamicTileSetId, blocked = []);
        Block(polygon, position, blocked);
        return blocked.Count == 0 ? 0 : _nextDynamicTileSetId++;
    }

    /// <param name="size">Half of the width and height.</param>
    /// <param name="rotation">The angle in degrees, counter-clockwise.</param>
    public int RegisterDynamicObstacleRectangle(Vector2 center, Vector2 size, float rotation)
    {
        Vector2[] corners = [size, new(size.x, -size.y), -size, new(-size.x, size.y)];
        return RegisterDynamicObstacle(new Polygon(Array.ConvertAll(corners, corner => corner.Rotate(rotation))), center);
    }

    public void ClearDynamicTileSet(int tileSetId)
    {
        if (tileSetId <= 0)
            return;
        if (_dynamicBlockedTiles.TryGetValue(tileSetId, out var blocked))
            Free(blocked);
        else
            Log.Error($"dynamicBlockedTiles don't contains set with id {tileSetId}");
    }

    public void ClearAllDynamicTileSets()
    {
        foreach (var blocked in _dynamicBlockedTiles.Values)
            Free(blocked);
        _nextDynamicTileSetId = 1;
    }

    /// <summary>Returns the outline of the tile, for debug drawings.</summary>
    public Polygon TileToPoly(Tile tile)
    {
        var center = GridToWorld(new Vector2Int(tile.PositionX, tile.PositionY));
        var half = CellSize * 0.5f;
        return new Polygon([center - half, center + new Vector2(-half.x, half.y), center + half, center + new Vector2(half.x, -half.y)]);
    }

    // Works for any polygon that doesn't intersect itself.
    private static bool Contains(Vector2Int[] polygon, int x, int y)
    {
        var isInside = false;
        for (int i = 0, previous = polygon.Length - 1; i < polygon.Length; previous = i++)
        {
            var (a, b) = (polygon[i], polygon[previous]);
            if (a.y > y != b.y > y && x < (float)(y - a.y) * (b.x - a.x) / (b.y - a.y) + a.x)
                isInside = !isInside;
        }
        return isInside;
    }

    private Vector2Int? FindFree(int fromX, int fromY, int toX, int toY)
    {
        for (var x = fromX; x <= toX; x++)
        {
            for (var y = fromY; y <= toY; y++)
            {
                if (GridController.IsValidTilePosition(x, y))
                    return new Vector2Int(x, y);
            }
        }
        return null;
    }

    private void Block(Polygon polygon, Vector2 position, List<int>? blocked)
    {
        var outline = Array.ConvertAll(polygon.Transform(position).Inflate(ObstacleMargin).Points, WorldToGrid);
        if (outline.Length == 0)
            return;
        var xMax = Math.Min(outline.Max(static point => point.x), GridController.GridSizeX - 1);
        var yMax = Math.Min(outline.Max(static point => point.y), GridController.GridSizeY - 1);
        for (var x = Math.Max(outline.Min(static point => point.x), 0); x <= xMax; x++)
        {
            for (var y = Math.Max(outline.Min(static point => point.y), 0); y <= yMax; y++)
            {
                var index = GridController.TilePosToIndex(x, y);
                if (GridController.IsTileBlocked(index) || !Contains(outline, x, y))
                    continue;
                GridController.SetTileBlocked(index, true);
                blocked?.Add(index);
            }
        }
    }

    private void Free(List<int> blocked)
    {
        foreach (var index in blocked)
            GridController.SetTileBlocked(index, false);
        blocked.Clear();
    }
}
