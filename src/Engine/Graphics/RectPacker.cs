namespace Engine.Graphics;

/// <summary>Packs rectangles into a larger one. Each goes to the lowest free place on the outline of those already placed.</summary>
public sealed class RectPacker
{
    private readonly int _width;
    private readonly int _height;
    private readonly List<(int X, int Y, int Width)> _outline;

    public RectPacker(int width, int height)
    {
        _width = width;
        _height = height;
        _outline = [(0, 0, width)];
    }

    public bool TryAdd(int width, int height, out int x, out int y)
    {
        var best = -1;
        (x, y) = (0, int.MaxValue);
        for (var i = 0; i < _outline.Count; i++)
        {
            var floor = Floor(i, width);
            if (floor >= 0 && floor + height <= _height && floor < y)
            {
                best = i;
                (x, y) = (_outline[i].X, floor);
            }
        }
        if (best < 0)
        {
            y = 0;
            return false;
        }

        _outline.Insert(best, (x, y + height, width));
        // Remove the parts of the outline that the new rectangle covers.
        var end = x + width;
        while (best + 1 < _outline.Count && _outline[best + 1].X < end)
        {
            var (left, top, length) = _outline[best + 1];
            _outline.RemoveAt(best + 1);
            if (left + length > end)
            {
                _outline.Insert(best + 1, (end, top, left + length - end));
                break;
            }
        }
        return true;
    }

    /// <summary>Arranges rectangles on the smallest page that holds them all, with a gap to the right of and above each.</summary>
    /// <param name="sizes">The sizes of the rectangles, in pixels.</param>
    /// <param name="gap">The gap, in pixels.</param>
    /// <param name="largestSide">The maximum width and height of the page, in pixels.</param>
    /// <param name="places">The lower left corners of the rectangles.</param>
    /// <returns>The size of the page, or null if they don't fit.</returns>
    public static (int Width, int Height)? Arrange(IReadOnlyList<(int Width, int Height)> sizes, int gap, int largestSide, out (int X, int Y)[] places)
    {
        const int SmallestSide = 64;
        var positions = places = new (int X, int Y)[sizes.Count];
        var order = Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width).ToArray();
        // Double the width and the height in turns.
        for (var (width, height) = (SmallestSide, SmallestSide); width <= largestSide; (width, height) = (width > height ? width : width * 2, width))
        {
            var packer = new RectPacker(width, height);
            if (!Array.TrueForAll(order, i => packer.TryAdd(sizes[i].Width + gap, sizes[i].Height + gap, out positions[i].X, out positions[i].Y)))
                continue;
            // Cut off the empty top of the page, which needn't be loaded.
            var used = order.Length == 0 ? SmallestSide : order.Max(i => positions[i].Y + sizes[i].Height);
            return (width, Math.Min((used + 3) / 4 * 4, height));
        }
        return null;
    }

    /// <summary>Returns the lowest free height for the width at a step of the outline, or -1 if it would cross the right edge.</summary>
    private int Floor(int first, int width)
    {
        if (_outline[first].X + width > _width)
            return -1;
        var floor = 0;
        for (var i = first; width > 0; i++)
        {
            floor = Math.Max(floor, _outline[i].Y);
            width -= _outline[i].Width;
        }
        return floor;
    }
}
