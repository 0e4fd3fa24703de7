namespace Game.Server.Fight.PathFinding;

/// <summary>
/// Finds paths on the grid. Costs, the order of neighbours and the open list are deliberately simple and must not change, because all paths in all
/// levels depend on them.
/// </summary>
public sealed class Pathfinder
{
    // Searched from last to first. Diagonal steps cost more than their length, and may pass between two blocked tiles.
    private static readonly (int X, int Y, float Cost)[] Neighbours =
    [
        (-1, 0, 1f), (0, 1, 1f), (1, 0, 1f), (0, -1, 1f), (-1, 1, 2f), (1, 1, 2f), (-1, -1, 2f), (1, -1, 2f),
    ];

    private readonly GridController _grid;
    private readonly TileHeap _open;
    private readonly bool[] _closed;

    // The tiles that a search has changed. Only these are reset after it.
    private readonly List<Tile> _closedTiles;
    private readonly List<Tile> _visitedTiles;

    public Pathfinder(GridController gridController)
    {
        ArgumentNullException.ThrowIfNull(gridController);
        _grid = gridController;
        _open = new TileHeap(gridController);
        _closed = new bool[gridController.TileCount];
        var initialCapacity = gridController.GridSizeX + gridController.GridSizeY;
        _closedTiles = new List<Tile>(initialCapacity);
        _visitedTiles = new List<Tile>(initialCapacity);
    }

    private static ILogger Log => field ??= LogManager.GetLogger<Pathfinder>();

    /// <summary>
    /// Fills the list with the tiles of the path, from the goal back to the start. If the goal can't be reached, the path ends at the last tile
    /// that was searched.
    /// </summary>
    public void UpdatePath(Vector2Int from, Vector2Int to, List<Tile> outPath)
    {
        ArgumentNullException.ThrowIfNull(outPath);
        outPath.Clear();
        var fromIndex = _grid.TilePosToIndex(from.x, from.y);
        var toIndex = _grid.TilePosToIndex(to.x, to.y);
        if (!IsOnMap(fromIndex) || !IsOnMap(toIndex))
        {
            Log.Warn($"Index was outside of map: fromIndex: {fromIndex}, toIndex: {toIndex}, gridTilesLength: {_grid.TileCount}");
            return;
        }

        var start = _grid.GetTile(fromIndex);
        var last = Search(start, _grid.GetTile(toIndex));
        for (var tile = last; tile != start && tile.Parent is { } parent; tile = parent)
            outPath.Add(tile);
        outPath.Add(start);
        Reset();
    }

    private Tile Search(Tile start, Tile goal)
    {
        var current = start;
        _open.Insert(start, 0f);
        while (_open.Count > 0)
        {
            current = _open.RemoveMin();
            _closed[current.Index] = true;
            _closedTiles.Add(current);
            if (current == goal)
                break;
            for (var i = Neighbours.Length - 1; i >= 0; i--)
            {
                var (x, y, cost) = Neighbours[i];
                if (_grid.GetNotBlockedTile(current.PositionX + x, current.PositionY + y) is { } tile && !_closed[tile.Index])
                    Visit(tile, current, current.GCost + cost, goal);
            }
        }
        return current;
    }

    private void Visit(Tile tile, Tile from, float gCost, Tile goal)
    {
        var isOpen = _open.Contains(tile);
        if (isOpen && gCost >= tile.GCost)
            return;
        var (x, y) = (goal.PositionX - tile.PositionX, goal.PositionY - tile.PositionY);
        tile.GCost = gCost;
        tile.HCost = x * x + y * y;
        tile.Parent = from;
        _visitedTiles.Add(tile);
        if (isOpen)
            _open.ChangePriority(tile, tile.FCost);
        else
            _open.Insert(tile, tile.FCost);
    }

    private void Reset()
    {
        foreach (var tile in _visitedTiles)
            tile.Clear();
        foreach (var tile in _closedTiles)
            _closed[tile.Index] = false;
        _visitedTiles.Clear();
        _closedTiles.Clear();
        _open.Clear();
    }

    private bool IsOnMap(int index) => index >= 0 && index < _grid.TileCount;
}
