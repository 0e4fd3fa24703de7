using System.Numerics;
using System.Text.Json;
using Engine.Graphics;

namespace Engine.Assets;

/// <summary>An atlas as it lies in a bundle.</summary>
/// <param name="Pages">Names of the pictures that its sprites lie on.</param>
/// <param name="Sprites">All of them.</param>
/// <param name="Names">Further names of sprites.</param>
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
        foreach (var (other, known) in file.Names)
            sprites[other] = sprites[known];
        return new SpriteAtlasAsset(name, sprites);
    }
}

/// <param name="Name">Its drawing's.</param>
/// <param name="Page">The number of its page.</param>
/// <param name="X">Pixels from the left.</param>
/// <param name="Y">Pixels from below.</param>
/// <param name="Width">In pixels.</param>
/// <param name="Height">In pixels.</param>
/// <param name="PivotX">What it is placed and turned by, from 0 at the left to 1.</param>
/// <param name="PivotY">The same from below.</param>
/// <param name="PixelsPerUnit">How many pixels are one unit wide.</param>
public sealed record AtlasSprite(
    string Name, int Page, int X, int Y, int Width, int Height, float PivotX, float PivotY, float PixelsPerUnit)
{
    internal Sprite Create(string name, Texture page) =>
        new(name, page, new Rect(X, Y, Width, Height), new Vector2(PivotX, PivotY), PixelsPerUnit);
}
