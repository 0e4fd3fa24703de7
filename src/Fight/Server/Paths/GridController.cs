namespace Game.Server.Fight.PathFinding;

public enum TileType : byte
{
    EMPTY = 0,
    ROAD = 1,
    BLOCK = 2,
}

/// <summary>
/// One square of the grid, with what a search notes on it. It only points there: thousands of objects for each match would hold up every
/// garbage collection.
/// </summary>
public readonly struct Tile(GridController grid, int index) : IEquatable<Tile>
{
    public int Index { get; } = index;

    public int PositionX => Index % grid.GridSizeX;

    public int PositionY => Index / grid.GridSizeX;

    public TileType TileType => grid.Types[Index];

    /// <summary>Where the last search that reached the tile came from.</summary>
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
        (GridSizeX, GridSizeY, Types) = (gridSizeX, gridSizeY, types);
        (Parents, GCosts, HCosts) = (new int[types.Length], new float[types.Length], new float[types.Length]);
    }

    public int GridSizeX { get; }

    public int GridSizeY { get; }

    public int TileCount => Types.Length;

    public IEnumerable<Tile> Tiles => Enumerable.Range(0, TileCount).Select(GetTile);

    /// <summary>Grows with every change of a tile, so that a path knows whether it still holds.</summary>
    public int Revision { get; private set; }

    internal TileType[] Types { get; }

    /// <summary>One more than their indexes.</summary>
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

    /// <summary>On the grid and free.</summary>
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
