namespace Game.Server.Fight.PathFinding;

/// <summary>
/// The open list of a search: a binary heap with the lowest priority value first. Its steps must not change, because paths depend on how it orders
/// equal priorities.
/// </summary>
internal sealed class TileHeap(GridController grid)
{
    // The indexes of the tiles in the heap, starting at slot 1.
    private readonly int[] _tiles = new int[grid.TileCount + 1];

    // By tile index.
    private readonly int[] _slots = new int[grid.TileCount];
    private readonly float[] _priorities = new float[grid.TileCount];

    public int Count { get; private set; }

    public bool Contains(Tile tile) => _slots[tile.Index] is >= 1 and var slot && slot <= Count && _tiles[slot] == tile.Index;

    public void Insert(Tile tile, float priority)
    {
        _priorities[tile.Index] = priority;
        Count++;
        Put(tile.Index, Count);
        MoveUp(tile.Index);
    }

    public Tile RemoveMin()
    {
        var (min, last) = (_tiles[1], _tiles[Count]);
        Count--;
        if (last != min)
        {
            Put(last, 1);
            MoveDown(last);
        }
        return grid.GetTile(min);
    }

    public void ChangePriority(Tile tile, float priority)
    {
        _priorities[tile.Index] = priority;
        var slot = _slots[tile.Index];
        if (slot > 1 && priority < PriorityIn(slot / 2))
            MoveUp(tile.Index);
        else
            MoveDown(tile.Index);
    }

    public void Clear() => Count = 0;

    private float PriorityIn(int slot) => _priorities[_tiles[slot]];

    private void MoveUp(int tile)
    {
        while (_slots[tile] > 1 && PriorityIn(_slots[tile] / 2) > _priorities[tile])
            Swap(tile, _slots[tile] / 2);
    }

    private void MoveDown(int tile)
    {
        while (_slots[tile] * 2 <= Count)
        {
            var left = _slots[tile] * 2;
            var child = left < Count && PriorityIn(left) >= PriorityIn(left + 1) ? left + 1 : left;
            if (PriorityIn(child) >= _priorities[tile])
                return;
            Swap(tile, child);
        }
    }

    private void Swap(int tile, int slot)
    {
        Put(_tiles[slot], _slots[tile]);
        Put(tile, slot);
    }

    private void Put(int tile, int slot)
    {
        _tiles[slot] = tile;
        _slots[tile] = slot;
    }
}
