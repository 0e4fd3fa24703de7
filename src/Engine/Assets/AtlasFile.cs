using System.Numerics;
using System.Text.Json;
using Engine.Graphics;

namespace Engine.Assets;

/// <summary>The file format of an atlas in a bundle.</summary>
/// <param name="Pages">The names of the pictures with the sprites.</param>
/// <param name="Names">Additional names of sprites, with the original ones as values.</param>
public sealed record AtlasFile(string[] Pages, AtlasSprite[] Sprites, Dictionary<string, string> Names)
{
    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, JsonSerializerOptions.Web);

    internal static SpriteAtlasAsset Read(AssetBundle bundle, string name, byte[] bytes)
    {
        var file = JsonSerializer.Deserialize<AtlasFile>(bytes, JsonSerializerOptions.Web)!;
        var pages = Array.ConvertAll(file.Pages, bundle.Load<Texture2D>);
        var sprites = new Dictionary<string, Sprite>(file.Sprites.Length + file.Names.Count, StringComparer.OrdinalIgnoreCase);
        foreach (var sprite in file.Sprites)
            sprites.Add(sprite.Name, sprite.Create(sprite.Name, pages[sprite.Page]));
        // Each name has a sprite of its own, because it may get another drawing while the game is running.
        foreach (var (alias, original) in file.Names)
            sprites[alias] = sprites[original].Clone();
        return new SpriteAtlasAsset(name, sprites, bundle);
    }
}

/// <param name="Name">The name of the drawing.</param>
/// <param name="Page">The index of the page with the sprite.</param>
/// <param name="X">The distance from the left, in pixels.</param>
/// <param name="Y">The distance from the bottom, in pixels.</param>
/// <param name="Width">The width in pixels.</param>
/// <param name="Height">The height in pixels.</param>
/// <param name="PivotX">The pivot for positioning and rotation, from 0 at the left to 1 at the right.</param>
/// <param name="PivotY">The pivot, from 0 at the bottom to 1 at the top.</param>
/// <param name="PixelsPerUnit">The number of pixels per world unit, or per 100 canvas units.</param>
public sealed record AtlasSprite(
    string Name, int Page, int X, int Y, int Width, int Height, float PivotX, float PivotY, float PixelsPerUnit)
{
    internal Sprite Create(string name, Texture page) =>
        new(name, page, new Rect(X, Y, Width, Height), new Vector2(PivotX, PivotY), PixelsPerUnit);
}
