namespace Game.Server.Fight.PathFinding;

public enum TileType : byte
{
    EMPTY = 0,
    ROAD = 1,
    BLOCK = 2,
}

/// <summary>One square of the grid, with what a search notes on it.</summary>
public sealed class Tile(int index, int positionX, int positionY, TileType tileType)
{
    public int Index { get; } = index;

    public int PositionX { get; } = positionX;

    public int PositionY { get; } = positionY;

    public TileType TileType { get; set; } = tileType;

    /// <summary>Where the last search that reached the tile came from.</summary>
    public Tile? Parent { get; set; }

    public float GCost { get; set; }

    public float HCost { get; set; }

    public float FCost => GCost + HCost;

    /// <summary>The key in the open list.</summary>
    internal float Priority { get; set; }

    internal int HeapSlot { get; set; }

    public void Clear() => GCost = HCost = 0f;
}

/// <summary>The tiles of one level.</summary>
public sealed class GridController
{
    public GridController(int gridSizeX, int gridSizeY)
    {
        (GridSizeX, GridSizeY) = (gridSizeX, gridSizeY);
        Tiles = new Tile[gridSizeX * gridSizeY];
        for (var index = 0; index < Tiles.Length; index++)
            Tiles[index] = new Tile(index, index % gridSizeX, index / gridSizeX, TileType.EMPTY);
    }

    public GridController(GridController source)
    {
        ArgumentNullException.ThrowIfNull(source);
        (GridSizeX, GridSizeY) = (source.GridSizeX, source.GridSizeY);
        Tiles = Array.ConvertAll(source.Tiles, static tile => new Tile(tile.Index, tile.PositionX, tile.PositionY, tile.TileType));
    }

    public int GridSizeX { get; }

    public int GridSizeY { get; }

    public Tile[] Tiles { get; }

    /// <summary>Grows with every change of a tile, so that a path knows whether it still holds.</summary>
    public int Revision { get; private set; }

    public int TilePosToIndex(int x, int y) => x + y * GridSizeX;

    public Vector2Int IndexToTilePos(int index) => new(index % GridSizeX, index / GridSizeX);

    public TileType GetTileType(int index) => Tiles[index].TileType;

    public void SetTileType(int index, TileType tileType)
    {
        Tiles[index].TileType = tileType;
        Revision++;
    }

    public void SetTileBlocked(int index, bool blocked)
    {
        if (IsInside(index))
            SetTileType(index, blocked ? TileType.BLOCK : TileType.EMPTY);
    }

    public bool IsTileBlocked(int index) => !IsInside(index) || Tiles[index].TileType == TileType.BLOCK;

    public Tile? GetNotBlockedTile(int posX, int posY) => IsValidTilePosition(posX, posY) ? Tiles[TilePosToIndex(posX, posY)] : null;

    /// <summary>On the grid and free.</summary>
    public bool IsValidTilePosition(int posX, int posY) =>
        posX >= 0 && posX < GridSizeX && posY >= 0 && posY < GridSizeY && Tiles[TilePosToIndex(posX, posY)].TileType != TileType.BLOCK;

    public bool IsValidTilePosition(Vector2Int position) => IsValidTilePosition(position.x, position.y);

    public void Clear()
    {
        foreach (var tile in Tiles)
            tile.TileType = TileType.EMPTY;
        Revision++;
    }

    private bool IsInside(int index) => index >= 0 && index < Tiles.Length;
}
