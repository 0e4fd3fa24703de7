namespace Game.Server.Fight.PathFinding;

/// <summary>
/// The open list of a search: a binary heap with the least priority first. Routes depend on how it orders equal priorities, so
/// its moves must stay as they are.
/// </summary>
internal sealed class TileHeap(int capacity)
{
    // The first tile lies in slot 1.
    private readonly Tile?[] _tiles = new Tile?[capacity + 1];

    public int Count { get; private set; }

    public bool Contains(Tile tile) => tile.HeapSlot >= 1 && tile.HeapSlot <= Count && _tiles[tile.HeapSlot] == tile;

    public void Insert(Tile tile, float priority)
    {
        tile.Priority = priority;
        Count++;
        Put(tile, Count);
        MoveUp(tile);
    }

    public Tile RemoveMin()
    {
        var min = _tiles[1]!;
        var last = _tiles[Count]!;
        _tiles[Count] = null;
        Count--;
        if (last == min)
            return min;
        Put(last, 1);
        MoveDown(last);
        return min;
    }

    public void ChangePriority(Tile tile, float priority)
    {
        tile.Priority = priority;
        if (tile.HeapSlot > 1 && priority < _tiles[tile.HeapSlot / 2]!.Priority)
            MoveUp(tile);
        else
            MoveDown(tile);
    }

    public void Clear()
    {
        Array.Clear(_tiles, 0, Count + 1);
        Count = 0;
    }

    private void MoveUp(Tile tile)
    {
        while (tile.HeapSlot > 1 && _tiles[tile.HeapSlot / 2]!.Priority > tile.Priority)
            Swap(tile, tile.HeapSlot / 2);
    }

    private void MoveDown(Tile tile)
    {
        while (tile.HeapSlot * 2 <= Count)
        {
            var left = tile.HeapSlot * 2;
            var child = left < Count && _tiles[left]!.Priority >= _tiles[left + 1]!.Priority ? left + 1 : left;
            if (_tiles[child]!.Priority >= tile.Priority)
                return;
            Swap(tile, child);
        }
    }

    private void Swap(Tile tile, int slot)
    {
        Put(_tiles[slot]!, tile.HeapSlot);
        Put(tile, slot);
    }

    private void Put(Tile tile, int slot)
    {
        _tiles[slot] = tile;
        tile.HeapSlot = slot;
    }
}
