using System.Text;
using ContentBuilder.Assets;
using Engine.Assets;
using Engine.Graphics;

namespace ContentBuilder.Pictures;

/// <summary>A drawing that isn't placed in an atlas yet.</summary>
/// <param name="Name">The name of its sprite.</param>
/// <param name="Scale">Pixels per unit of the drawing's intended size.</param>
/// <param name="PixelsPerUnit">Pixels per unit in the game.</param>
internal sealed record LooseSprite(string Name, SvgDrawing Drawing, float Scale, float PixelsPerUnit)
{
    public int Width { get; } = Drawing.GetSize(Scale).Width;

    public int Height { get; } = Drawing.GetSize(Scale).Height;
}

/// <summary>Packs drawings into few and small texture pages, and only draws pages that have changed.</summary>
internal static class AtlasPacker
{
    private const int SmallestSide = 256;
    private const int LargestSide = 4096;

    // Scenery gets a page of its own: it is as large as the window, and would keep all sprites on its page in memory.
    private const int SceneryWidth = 1500;

    /// <param name="cache">The cache for drawings.</param>
    /// <param name="groups">Drawings that are shown together, and share pages.</param>
    /// <param name="hasMipmaps">Whether they are also shown smaller.</param>
    /// <param name="largestSide">The maximum width and height of a page, in pixels.</param>
    /// <returns>The pages, ready for a bundle, and the positions of the sprites.</returns>
    public static (AssetDraft[] Pages, AtlasSprite[] Sprites) Pack(
        BuildCache cache, IEnumerable<IEnumerable<LooseSprite>> groups, bool hasMipmaps, int largestSide = LargestSide)
    {
        var pages = new List<Page>();
        var sprites = new List<AtlasSprite>();
        foreach (var group in groups)
            Place(group, pages, sprites, hasMipmaps, largestSide);
        // The game ignores the case of names.
        foreach (var same in sprites.GroupBy(static sprite => sprite.Name, StringComparer.OrdinalIgnoreCase).Where(static same => same.Count() > 1))
            throw new ContentException($"there are {same.Count()} drawings called {same.Key}.svg, regardless of folder and case");
        var drafts = pages.Index().ToArray().SelectOnAllCores(page => new AssetDraft(null, $"page{page.Index}", page.Item.Draw(cache)));
        // The game may also request sprites by index.
        return (drafts, [.. sprites.OrderBy(static sprite => sprite.Name, StringComparer.Ordinal)]);
    }

    private static void Place(IEnumerable<LooseSprite> loose, List<Page> pages, List<AtlasSprite> sprites, bool hasMipmaps, int largestSide)
    {
        // In smaller mipmaps, pixels blend with others that are farther away.
        var gap = hasMipmaps ? 8 : 2;
        var rest = loose.OrderByDescending(static sprite => sprite.Height).ThenBy(static sprite => sprite.Name, StringComparer.Ordinal).ToList();
        while (rest.Count > 0)
        {
            var isScenery = rest[0].Width >= SceneryWidth;
            var (width, height) = isScenery ? (rest[0].Width + gap, rest[0].Height + gap) : FindSize(rest, gap, largestSide);
            var packer = new RectPacker(width, height);
            var placed = new List<(LooseSprite Sprite, int X, int Y)>();
            var left = new List<LooseSprite>();
            foreach (var sprite in rest)
            {
                if (packer.TryAdd(sprite.Width + gap, sprite.Height + gap, out var x, out var y))
                    placed.Add((sprite, x, y));
                else
                    left.Add(sprite);
            }
            if (placed.Count == 0)
                throw new ContentException($"{rest[0].Name} is larger than a page of {largestSide} pixels");
            // The pivot is the centre.
            sprites.AddRange(placed.Select(placedSprite => new AtlasSprite(
                placedSprite.Sprite.Name, pages.Count, placedSprite.X, placedSprite.Y, placedSprite.Sprite.Width, placedSprite.Sprite.Height,
                0.5f, 0.5f, placedSprite.Sprite.PixelsPerUnit)));
            var top = placed.Max(placedSprite => placedSprite.Y + placedSprite.Sprite.Height + gap);
            pages.Add(new Page(width, Math.Min((top + 3) / 4 * 4, height), hasMipmaps && !isScenery, placed));
            rest = left;
        }
    }

    private static (int Width, int Height) FindSize(List<LooseSprite> sprites, int gap, int largestSide)
    {
        for (var side = SmallestSide; side < largestSide; side *= 2)
        {
            foreach (var (width, height) in new[] { (side, side), (side * 2, side) })
            {
                var packer = new RectPacker(width, height);
                if (sprites.TrueForAll(sprite => packer.TryAdd(sprite.Width + gap, sprite.Height + gap, out _, out _)))
                    return (width, height);
            }
        }
        return (largestSide, largestSide);
    }

    private sealed record Page(int Width, int Height, bool HasMipmaps, IReadOnlyList<(LooseSprite Sprite, int X, int Y)> Sprites)
    {
        public byte[] Draw(BuildCache cache)
        {
            using var source = new MemoryStream();
            foreach (var (sprite, x, y) in Sprites)
            {
                source.Write(Encoding.UTF8.GetBytes($"{x} {y} {sprite.Drawing.GetRecipe(sprite.Scale)}\n"));
                source.Write(sprite.Drawing.Source);
            }
            return cache.GetOrCreate($"page {Width} {Height} {HasMipmaps}", source.ToArray(), () => DrawAnew(cache).Pack(), isPacked: true);
        }

        private Picture DrawAnew(BuildCache cache)
        {
            var pixels = new Color32[Width * Height];
            Sprites.SelectOnAllCores(placed =>
            {
                var picture = Picture.Read(placed.Sprite.Drawing.Draw(cache, placed.Sprite.Scale));
                for (var row = 0; row < picture.Height; row++)
                    picture.Pixels.AsSpan(row * picture.Width, picture.Width).CopyTo(pixels.AsSpan((placed.Y + row) * Width + placed.X));
                return picture.Height;
            });
            return new Picture(Width, Height, pixels, HasMipmaps);
        }
    }
}
