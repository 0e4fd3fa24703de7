namespace Engine.Graphics;

/// <summary>Finds places for rectangles in a larger one, lowest first, along the outline of those already placed.</summary>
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
                (best, x, y) = (i, _outline[i].X, floor);
        }
        if (best < 0)
        {
            y = 0;
            return false;
        }

        _outline.Insert(best, (x, y + height, width));
        // Shorten what now lies below the new rectangle.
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

    /// <summary>Into the smallest page that holds them all, each with a gap beside and above it.</summary>
    /// <param name="sizes">In pixels.</param>
    /// <param name="gap">In pixels.</param>
    /// <param name="largestSide">Of the page.</param>
    /// <param name="places">Their lower left corners.</param>
    /// <returns>The size of the page; nothing when they don't fit.</returns>
    public static (int Width, int Height)? Arrange(IReadOnlyList<(int Width, int Height)> sizes, int gap, int largestSide, out (int X, int Y)[] places)
    {
        const int SmallestSide = 64;
        var found = places = new (int X, int Y)[sizes.Count];
        var order = Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width).ToArray();
        // Twice as wide, then twice as high, and so on.
        for (var (width, height) = (SmallestSide, SmallestSide); width <= largestSide; (width, height) = (width > height ? width : width * 2, width))
        {
            var packer = new RectPacker(width, height);
            if (!Array.TrueForAll(order, i => packer.TryAdd(sizes[i].Width + gap, sizes[i].Height + gap, out found[i].X, out found[i].Y)))
                continue;
            // What stayed empty at the top needn't be loaded.
            var used = order.Length == 0 ? SmallestSide : order.Max(i => found[i].Y + sizes[i].Height);
            return (width, Math.Min((used + 3) / 4 * 4, height));
        }
        return null;
    }

    /// <summary>The lowest place above all steps that the width spans, or -1 past the right edge.</summary>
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
