using System.Text;
using ContentBuilder.Assets;
using Engine.Assets;
using Engine.Graphics;

namespace ContentBuilder.Pictures;

/// <summary>A drawing on its way into an atlas.</summary>
/// <param name="Name">Its sprite's.</param>
/// <param name="Drawing">What it shows.</param>
/// <param name="Scale">Pixels for each unit of the drawing.</param>
/// <param name="PixelsPerUnit">How many pixels are one unit wide.</param>
internal sealed record LooseSprite(string Name, SvgDrawing Drawing, float Scale, float PixelsPerUnit)
{
    public int Width { get; } = Drawing.GetSize(Scale).Width;

    public int Height { get; } = Drawing.GetSize(Scale).Height;
}

/// <summary>Puts drawings side by side on as few and as small pages as they need, and makes only those pages anew that have changed.</summary>
internal static class AtlasPacker
{
    private const int SmallestSide = 256;
    private const int LargestSide = 4096;

    // Scenery lies alone: it would keep everything beside it in memory, and is as large as the window.
    private const int SceneryWidth = 1500;

    /// <param name="workshop">Draws.</param>
    /// <param name="groups">Drawings that are seen together share pages.</param>
    /// <param name="hasMipmaps">They are shown smaller, too.</param>
    /// <param name="largestSide">Of a page, in pixels.</param>
    /// <returns>The pages, ready for a bundle, and where each sprite lies.</returns>
    public static (AssetDraft[] Pages, AtlasSprite[] Sprites) Pack(
        Workshop workshop, IEnumerable<IEnumerable<LooseSprite>> groups, bool hasMipmaps, int largestSide = LargestSide)
    {
        var pages = new List<Page>();
        var sprites = new List<AtlasSprite>();
        foreach (var group in groups)
            Place(group, pages, sprites, hasMipmaps, largestSide);
        // The game finds them in whatever case it asks.
        foreach (var same in sprites.GroupBy(static sprite => sprite.Name, StringComparer.OrdinalIgnoreCase).Where(static same => same.Count() > 1))
            throw new ContentException($"there are {same.Count()} drawings called {same.Key}.svg, in whatever folders and letters");
        var drafts = pages.Index().ToArray().SelectOnAllCores(page => new AssetDraft(null, $"page{page.Index}", page.Item.Draw(workshop)));
        // Code may ask for a sprite by its place among the others.
        return (drafts, [.. sprites.OrderBy(static sprite => sprite.Name, StringComparer.Ordinal)]);
    }

    private static void Place(IEnumerable<LooseSprite> loose, List<Page> pages, List<AtlasSprite> sprites, bool hasMipmaps, int largestSide)
    {
        // What is drawn at a fraction of its size mixes with pixels farther away.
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
            // Everything is placed and turned by its middle.
            sprites.AddRange(placed.Select(place => new AtlasSprite(
                place.Sprite.Name, pages.Count, place.X, place.Y, place.Sprite.Width, place.Sprite.Height, 0.5f, 0.5f, place.Sprite.PixelsPerUnit)));
            var top = placed.Max(place => place.Y + place.Sprite.Height + gap);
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

    private sealed record Page(int Width, int Height, bool HasMipmaps, IReadOnlyList<(LooseSprite Sprite, int X, int Y)> Places)
    {
        public byte[] Draw(Workshop workshop)
        {
            using var source = new MemoryStream();
            foreach (var (sprite, x, y) in Places)
            {
                source.Write(Encoding.UTF8.GetBytes($"{x} {y} {sprite.Drawing.GetRecipe(sprite.Scale)}\n"));
                source.Write(sprite.Drawing.Source);
            }
            return workshop.Make($"page {Width} {Height} {HasMipmaps}", source.ToArray(), () => DrawAnew(workshop).Pack(), isPacked: true);
        }

        private Picture DrawAnew(Workshop workshop)
        {
            var pixels = new Color32[Width * Height];
            Places.SelectOnAllCores(place =>
            {
                var picture = Picture.Read(place.Sprite.Drawing.Draw(workshop, place.Sprite.Scale));
                for (var row = 0; row < picture.Height; row++)
                    picture.Pixels.AsSpan(row * picture.Width, picture.Width).CopyTo(pixels.AsSpan((place.Y + row) * Width + place.X));
                return picture.Height;
            });
            return new Picture(Width, Height, pixels, HasMipmaps);
        }
    }
}
