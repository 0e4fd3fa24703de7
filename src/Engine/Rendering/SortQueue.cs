namespace Engine.Rendering;

/// <summary>
/// Puts what is drawn in order: by layer, then by order, then lower ones in front, then as they were added. Sorting thousands of
/// items costs a few steps for each, and nothing is allocated once it has grown.
/// </summary>
internal sealed class SortQueue
{
    private const int FewItems = 48;
    private const int KeyBits = 52;
    private const int DigitBits = 11;
    private const int DigitMask = (1 << DigitBits) - 1;

    private Item[] _items = new Item[4];
    private Item[] _spare = [];

    public int Count { get; private set; }

    public ReadOnlySpan<Item> Items => _items.AsSpan(0, Count);

    public void Clear() => Count = 0;

    /// <param name="subject">A number that tells the caller what the item is.</param>
    /// <param name="layer">The sorting layer.</param>
    /// <param name="order">Within the layer.</param>
    /// <param name="y">Where it stands.</param>
    public void Add(int subject, int layer, int order, float y)
    {
        if (Count == _items.Length)
            Array.Resize(ref _items, Count * 2);
        // Floats sort like whole numbers once the negative ones are turned around.
        var bits = BitConverter.SingleToInt32Bits(y);
        var height = (uint)(bits < 0 ? ~bits : bits | int.MinValue);
        var place = (ulong)Math.Clamp(order - short.MinValue, 0, ushort.MaxValue);
        _items[Count++] = new Item((ulong)layer << 48 | place << 32 | ~height, subject);
    }

    public void Sort()
    {
        if (Count <= FewItems)
            SortFew(_items.AsSpan(0, Count));
        else
            SortMany();
    }

    private static void SortFew(Span<Item> items)
    {
        for (var i = 1; i < items.Length; i++)
        {
            var item = items[i];
            var at = i;
            for (; at > 0 && items[at - 1].Key > item.Key; at--)
                items[at] = items[at - 1];
            items[at] = item;
        }
    }

    /// <summary>Digit by digit from the last one; digits that are the same everywhere are skipped.</summary>
    private void SortMany()
    {
        if (_spare.Length < _items.Length)
            _spare = new Item[_items.Length];
        Span<int> counts = stackalloc int[1 << DigitBits];
        var (all, any) = (ulong.MaxValue, 0ul);
        foreach (ref readonly var item in Items)
        {
            all &= item.Key;
            any |= item.Key;
        }

        for (var shift = 0; shift < KeyBits; shift += DigitBits)
        {
            if (((all ^ any) >> shift & DigitMask) == 0)
                continue;
            counts.Clear();
            foreach (ref readonly var item in Items)
                counts[(int)(item.Key >> shift & DigitMask)]++;
            var start = 0;
            foreach (ref var count in counts)
                (start, count) = (start + count, start);
            foreach (ref readonly var item in Items)
                _spare[counts[(int)(item.Key >> shift & DigitMask)]++] = item;
            (_items, _spare) = (_spare, _items);
        }
    }

    internal readonly record struct Item(ulong Key, int Subject);
}
