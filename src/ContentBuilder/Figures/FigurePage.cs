/*
 * Collects pictures and copies them into one texture. Add returns a number that is also the index
 * of the picture's area in the atlas, so the order of the list must never change. Pack arranges
 * whatever was added before it, and fails if that exceeds the largest side.
 */
using System.Runtime.InteropServices;
using Engine.Assets;
using Engine.Graphics;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>A texture page with the pictures of figures that are loaded together. Equal pictures are only stored once.</summary>
internal sealed class FigurePage
{
    private const int Gap = 2;
    private const int LargestSide = 4096;

    private readonly List<PieceRaster> _pictures = [];

    /// <returns>The number of the picture.</returns>
    public int Add(PieceRaster picture)
    {
        // The size is compared too, because pictures of 2 x 8 and 4 x 4 pixels could hold the same
        // sequence.
        var index = _pictures.FindIndex(other =>
            other.Width == picture.Width && other.Height == picture.Height && other.Pixels.AsSpan().SequenceEqual(picture.Pixels));
        if (index >= 0)
            return index;
        _pictures.Add(picture);
        return _pictures.Count - 1;
    }

    public PackedPage Pack()
    {
        var (width, height) = RectPacker.Arrange([.. _pictures.Select(static picture => (picture.Width, picture.Height))], Gap, LargestSide, out var corners)
            ?? throw new ContentException($"the pictures don't fit into a page of {LargestSide} x {LargestSide}");
        AtlasRect[] areas = [.. corners.Zip(_pictures, static (corner, picture) => new AtlasRect(corner.X, corner.Y, picture.Width, picture.Height))];
        var pixels = new Color32[width * height];
        // A view of the same memory, so that rows copied as uint land in the Color32 array.
        var target = MemoryMarshal.Cast<Color32, uint>(pixels.AsSpan());
        for (var i = 0; i < areas.Length; i++)
        {
            var (picture, area) = (_pictures[i], areas[i]);
            // Rows are copied singly, as the page is usually wider than the picture. On a page 100
            // wide, row 2 of an area at (10, 5) starts at 7 * 100 + 10 = 710.
            for (var y = 0; y < picture.Height; y++)
                picture.Pixels.AsSpan(y * picture.Width, picture.Width).CopyTo(target[((area.Y + y) * width + area.X)..]);
        }
        return new PackedPage(new AtlasData(width, height, areas), new Picture(width, height, pixels));
    }
}

/// <summary>A texture page with the positions of its pictures.</summary>
internal sealed record PackedPage(AtlasData Atlas, Picture Picture);
