using System.Numerics;
using ContentBuilder.Assets;
using Engine.Assets;
using Engine.Graphics;

namespace ContentBuilder.Pictures;

/// <summary>A picture on its way into an atlas.</summary>
/// <param name="Name">Its sprite's.</param>
/// <param name="Picture">Its pixels.</param>
/// <param name="Pivot">What it is placed and turned by, from the lower left corner (0, 0) to the upper right one (1, 1).</param>
/// <param name="PixelsPerUnit">How many pixels are one unit wide.</param>
internal sealed record LooseSprite(string Name, Picture Picture, Vector2 Pivot, float PixelsPerUnit);

/// <summary>Puts pictures side by side on as few and as small pages as they need.</summary>
internal static class AtlasPacker
{
    private const int SmallestSide = 256;
    private const int LargestSide = 4096;

    // Scenery lies alone: it would keep everything beside it in memory, and is as large as the window.
    private const int SceneryWidth = 1500;

    /// <returns>The pages, ready for a bundle, and where each sprite lies.</returns>
    public static (AssetDraft[] Pages, AtlasSprite[] Sprites) Pack(IEnumerable<LooseSprite> loose, bool hasMipmaps, int largestSide = LargestSide)
    {
        // What is drawn at a fraction of its size mixes with pixels farther away.
        var gap = hasMipmaps ? 8 : 2;
        var rest = loose.OrderByDescending(static sprite => sprite.Picture.Height).ThenBy(static sprite => sprite.Name, StringComparer.Ordinal).ToList();
        var pages = new List<Picture>();
        var sprites = new List<AtlasSprite>();
        while (rest.Count > 0)
        {
            var isScenery = rest[0].Picture.Width >= SceneryWidth;
            var (width, height) = isScenery ? (rest[0].Picture.Width + gap, rest[0].Picture.Height + gap) : FindSize(rest, gap, largestSide);
            var packer = new RectPacker(width, height);
            var pixels = new Color32[width * height];
            var left = new List<LooseSprite>();
            var top = 0;
            foreach (var sprite in rest)
            {
                var picture = sprite.Picture;
                if (!packer.TryAdd(picture.Width + gap, picture.Height + gap, out var x, out var y))
                {
                    left.Add(sprite);
                    continue;
                }
                for (var row = 0; row < picture.Height; row++)
                    picture.Pixels.AsSpan(row * picture.Width, picture.Width).CopyTo(pixels.AsSpan((y + row) * width + x));
                top = Math.Max(top, y + picture.Height + gap);
                sprites.Add(new AtlasSprite(
                    sprite.Name, pages.Count, x, y, picture.Width, picture.Height, sprite.Pivot.X, sprite.Pivot.Y, sprite.PixelsPerUnit));
            }
            if (left.Count == rest.Count)
                throw new ContentException($"{rest[0].Name} is larger than a page of {largestSide} pixels");
            height = Math.Min((top + 3) / 4 * 4, height);
            pages.Add(new Picture(width, height, pixels[..(width * height)], hasMipmaps && !isScenery));
            rest = left;
        }
        // Code may ask for a sprite by its place among the others.
        var drafts = pages.Index().ToArray().SelectOnAllCores(static page => new AssetDraft(null, $"page{page.Index}", page.Item));
        return (drafts, [.. sprites.OrderBy(static sprite => sprite.Name, StringComparer.Ordinal)]);
    }

    private static (int Width, int Height) FindSize(List<LooseSprite> sprites, int gap, int largestSide)
    {
        for (var side = SmallestSide; side < largestSide; side *= 2)
        {
            foreach (var (width, height) in new[] { (side, side), (side * 2, side) })
            {
                var packer = new RectPacker(width, height);
                if (sprites.TrueForAll(sprite => packer.TryAdd(sprite.Picture.Width + gap, sprite.Picture.Height + gap, out _, out _)))
                    return (width, height);
            }
        }
        return (largestSide, largestSide);
    }
}
