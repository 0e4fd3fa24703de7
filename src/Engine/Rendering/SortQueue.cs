namespace Engine.Rendering;

/// <summary>
/// Sorts items for drawing: by layer, by order, by height (lower ones are in front) and by insertion. Sorting takes linear time, and allocates
/// nothing once the queue has grown.
/// </summary>
internal sealed class SortQueue
{
    private const int FewItems = 48;

    // An item is one number: 4 bits for the layer, 16 for the order, 24 for the height and 20 for the subject. 24 bits are enough to distinguish
    // heights that differ by less than a pixel.
    private const int HeightBits = 24;
    private const int SubjectBits = 20;
    private const int DigitBits = 12;
    private const int DigitMask = (1 << DigitBits) - 1;

    private ulong[] _items = new ulong[4];
    private ulong[] _spare = [];

    public int Count { get; private set; }

    public ReadOnlySpan<ulong> Items => _items.AsSpan(0, Count);

    public static int SubjectOf(ulong item) => (int)((long)(item << 64 - SubjectBits) >> 64 - SubjectBits);

    /// <summary>Combines the layer and the order within it into one number.</summary>
    public static uint RankOf(int layer, int order) => (uint)layer << 16 | (uint)Math.Clamp(order - short.MinValue, 0, ushort.MaxValue);

    public void Clear() => Count = 0;

    /// <param name="subject">A number that identifies the item for the caller, from -524,288 to 524,287.</param>
    /// <param name="rank">The result of <see cref="RankOf"/>.</param>
    /// <param name="y">The height.</param>
    public void Add(int subject, uint rank, float y)
    {
        if (Count == _items.Length)
            Array.Resize(ref _items, Count * 2);
        // Higher ones come first. The bits of negative floats already sort like that, those of positive ones are inverted. Adding 0 turns -0 into 0.
        var bits = BitConverter.SingleToInt32Bits(y + 0f);
        var height = (uint)(bits < 0 ? bits : ~(bits | int.MinValue)) >> 32 - HeightBits;
        _items[Count++] = ((ulong)rank << HeightBits | height) << SubjectBits | (uint)subject & (1u << SubjectBits) - 1;
    }

    public void Sort()
    {
        if (Count <= FewItems)
            SortFew(_items.AsSpan(0, Count));
        else
            SortMany();
    }

    private static void SortFew(Span<ulong> items)
    {
        for (var i = 1; i < items.Length; i++)
        {
            var item = items[i];
            var at = i;
            for (; at > 0 && items[at - 1] >> SubjectBits > item >> SubjectBits; at--)
                items[at] = items[at - 1];
            items[at] = item;
        }
    }

    /// <summary>Sorts digit by digit, starting with the lowest. Digits that are the same in all items are skipped.</summary>
    private void SortMany()
    {
        if (_spare.Length < _items.Length)
            _spare = new ulong[_items.Length];
        Span<int> counts = stackalloc int[1 << DigitBits];
        var (all, any) = (ulong.MaxValue, 0ul);
        foreach (var item in Items)
        {
            all &= item;
            any |= item;
        }

        for (var shift = SubjectBits; shift < 64; shift += DigitBits)
        {
            if (((all ^ any) >> shift & DigitMask) == 0)
                continue;
            counts.Clear();
            foreach (var item in Items)
                counts[(int)(item >> shift & DigitMask)]++;
            var start = 0;
            foreach (ref var count in counts)
                (start, count) = (start + count, start);
            var sorted = _spare;
            foreach (var item in Items)
                sorted[counts[(int)(item >> shift & DigitMask)]++] = item;
            (_items, _spare) = (sorted, _items);
        }
    }
}
