using System.Runtime.InteropServices;
using Engine.Assets;
using Engine.Graphics;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>The pictures of figures that are loaded together, in one page. Equal ones are there once.</summary>
internal sealed class FigurePage
{
    private const int Gap = 2;
    private const int SmallestSide = 64;
    private const int LargestSide = 4096;

    private readonly List<PieceRaster> _pictures = [];

    /// <returns>Its number.</returns>
    public int Add(PieceRaster picture)
    {
        var index = _pictures.FindIndex(other =>
            other.Width == picture.Width && other.Height == picture.Height && other.Pixels.AsSpan().SequenceEqual(picture.Pixels));
        if (index >= 0)
            return index;
        _pictures.Add(picture);
        return _pictures.Count - 1;
    }

    public PackedPage Pack()
    {
        var places = new AtlasRect[_pictures.Count];
        var (width, height) = Arrange(places);
        var pixels = new Color32[width * height];
        var target = MemoryMarshal.Cast<Color32, uint>(pixels.AsSpan());
        for (var i = 0; i < places.Length; i++)
        {
            var (picture, place) = (_pictures[i], places[i]);
            for (var y = 0; y < picture.Height; y++)
                picture.Pixels.AsSpan(y * picture.Width, picture.Width).CopyTo(target[((place.Y + y) * width + place.X)..]);
        }
        return new PackedPage(new AtlasData(width, height, places), new Picture(width, height, pixels));
    }

    /// <summary>Into the smallest page that holds them.</summary>
    private (int Width, int Height) Arrange(AtlasRect[] places)
    {
        var order = Enumerable.Range(0, places.Length).ToArray();
        Array.Sort(order, (a, b) => (_pictures[b].Height, _pictures[b].Width, a).CompareTo((_pictures[a].Height, _pictures[a].Width, b)));
        // Twice as wide, then twice as high, and so on.
        var (width, height) = (SmallestSide, SmallestSide);
        while (width <= LargestSide)
        {
            var packer = new RectPacker(width, height);
            if (Array.TrueForAll(order, i =>
            {
                var picture = _pictures[i];
                var fits = packer.TryAdd(picture.Width + Gap, picture.Height + Gap, out var x, out var y);
                places[i] = new AtlasRect(x, y, picture.Width, picture.Height);
                return fits;
            }))
            {
                // What stayed empty at the top needn't be loaded.
                var used = places.Length == 0 ? SmallestSide : places.Max(static place => place.Y + place.Height);
                return (width, Math.Min((used + 3) / 4 * 4, height));
            }
            (width, height) = (width > height ? width : width * 2, width);
        }
        throw new ContentException($"the pictures don't fit into a page of {LargestSide} x {LargestSide}");
    }
}

/// <summary>Where everything lies, and what it looks like.</summary>
internal sealed record PackedPage(AtlasData Atlas, Picture Picture);
