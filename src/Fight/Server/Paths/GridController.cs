namespace Game.Server.Fight.PathFinding;

public enum TileType : byte
{
    EMPTY = 0,
    ROAD = 1,
    BLOCK = 2,
}

/// <summary>
/// One tile of the grid, with the values of the current search. It only refers to the grid's arrays: thousands of tile objects per match would slow
/// down garbage collections.
/// </summary>
public readonly struct Tile(GridController grid, int index) : IEquatable<Tile>
{
    public int Index { get; } = index;

    public int PositionX => Index % grid.GridSizeX;

    public int PositionY => Index / grid.GridSizeX;

    public TileType TileType => grid.Types[Index];

    /// <summary>The previous tile of the last path that reached this one.</summary>
    public Tile? Parent
    {
        get => grid.Parents[Index] is > 0 and var parent ? new Tile(grid, parent - 1) : null;
        set => grid.Parents[Index] = value?.Index + 1 ?? 0;
    }

    public float GCost
    {
        get => grid.GCosts[Index];
        set => grid.GCosts[Index] = value;
    }

    public float HCost
    {
        get => grid.HCosts[Index];
        set => grid.HCosts[Index] = value;
    }

    public float FCost => GCost + HCost;

    public static bool operator ==(Tile left, Tile right) => left.Equals(right);

    public static bool operator !=(Tile left, Tile right) => !left.Equals(right);

    public void Clear() => GCost = HCost = 0f;

    public bool Equals(Tile other) => Index == other.Index;

    public override bool Equals(object? obj) => obj is Tile other && Equals(other);

    public override int GetHashCode() => Index + 421;
}

/// <summary>The tiles of one level.</summary>
public sealed class GridController
{
    public GridController(int gridSizeX, int gridSizeY)
        : this(gridSizeX, gridSizeY, new TileType[gridSizeX * gridSizeY])
    {
    }

    public GridController(GridController source)
        : this(source?.GridSizeX ?? throw new ArgumentNullException(nameof(source)), source.GridSizeY, [.. source.Types])
    {
    }

    private GridController(int gridSizeX, int gridSizeY, TileType[] types)
    {
        (GridSizeX, GridSizeY) = (gridSizeX, gridSizeY);
        Types = types;
        Parents = new int[types.Length];
        GCosts = new float[types.Length];
        HCosts = new float[types.Length];
    }

    public int GridSizeX { get; }

    public int GridSizeY { get; }

    public int TileCount => Types.Length;

    public IEnumerable<Tile> Tiles => Enumerable.Range(0, TileCount).Select(GetTile);

    /// <summary>Increases with every change of a tile, so that paths can tell whether they are still valid.</summary>
    public int Revision { get; private set; }

    internal TileType[] Types { get; }

    /// <summary>The index of each tile's parent plus 1, or 0 without a parent.</summary>
    internal int[] Parents { get; }

    internal float[] GCosts { get; }

    internal float[] HCosts { get; }

    public Tile GetTile(int index) => new(this, index);

    public int TilePosToIndex(int x, int y) => x + y * GridSizeX;

    public Vector2Int IndexToTilePos(int index) => new(index % GridSizeX, index / GridSizeX);

    public TileType GetTileType(int index) => Types[index];

    public void SetTileType(int index, TileType tileType)
    {
        Types[index] = tileType;
        Revision++;
    }

    public void SetTileBlocked(int index, bool blocked)
    {
        if (IsInside(index))
            SetTileType(index, blocked ? TileType.BLOCK : TileType.EMPTY);
    }

    public bool IsTileBlocked(int index) => !IsInside(index) || Types[index] == TileType.BLOCK;

    public Tile? GetNotBlockedTile(int posX, int posY) => IsValidTilePosition(posX, posY) ? GetTile(TilePosToIndex(posX, posY)) : null;

    /// <summary>Whether the position is on the grid and not blocked.</summary>
    public bool IsValidTilePosition(int posX, int posY) =>
        posX >= 0 && posX < GridSizeX && posY >= 0 && posY < GridSizeY && Types[TilePosToIndex(posX, posY)] != TileType.BLOCK;

    public bool IsValidTilePosition(Vector2Int position) => IsValidTilePosition(position.x, position.y);

    public void Clear()
    {
        Array.Clear(Types);
        Revision++;
    }

    private bool IsInside(int index) => index >= 0 && index < TileCount;
}
