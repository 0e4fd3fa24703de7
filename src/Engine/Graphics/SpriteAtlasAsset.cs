using System.Diagnostics.CodeAnalysis;
using Engine.Assets;

namespace Engine.Graphics;

/// <summary>Sprites by name, ignoring case. Disposing the atlas disposes their textures, which other atlases of its bundle may share.</summary>
public sealed class SpriteAtlasAsset : ISpriteSource, IDisposable, IRenewable
{
    private readonly Dictionary<string, Sprite> _sprites;
    private readonly AssetBundle? _bundle;

    public SpriteAtlasAsset(string name, IEnumerable<Sprite> sprites)
    {
        Name = name;
        _sprites = sprites.ToDictionary(sprite => sprite.Name, StringComparer.OrdinalIgnoreCase);
    }

    /// <param name="sprites">The sprites by name. A sprite can have several names.</param>
    /// <param name="bundle">The bundle that contains the textures.</param>
    internal SpriteAtlasAsset(string name, Dictionary<string, Sprite> sprites, AssetBundle bundle)
    {
        Name = name;
        _sprites = sprites;
        _bundle = bundle;
    }

    public string Name { get; }

    public IReadOnlyCollection<Sprite> Sprites => _sprites.Values;

    public IEnumerable<string> SpriteNames => _sprites.Keys;

    public bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite) => _sprites.TryGetValue(name, out sprite);

    void IRenewable.Renew(object newer)
    {
        var newerSprites = ((SpriteAtlasAsset)newer)._sprites;
        foreach (var (name, sprite) in newerSprites)
        {
            // The sprite may have moved to another page. It needs this bundle's own texture, because the newer one doesn't get later changes.
            sprite.Texture = _bundle!.Load<Texture2D>(sprite.Texture.Name);
            // All names of a drawing share one sprite. If a name now means another drawing, the sprite stays as it is for the other names.
            if (_sprites.TryGetValue(name, out var existing) && newerSprites.GetValueOrDefault(existing.Name, sprite) == sprite)
                existing.Renew(sprite);
            else
                _sprites[name] = FindOwn(sprite) ?? sprite;
        }
    }

    /// <summary>Returns this atlas's sprite of the same drawing. Until a drawing exists, its name stands for a placeholder.</summary>
    private Sprite? FindOwn(Sprite newer) =>
        _sprites.TryGetValue(newer.Name, out var own) && own.Name.Equals(newer.Name, StringComparison.OrdinalIgnoreCase) ? own : null;

    public void Dispose()
    {
        foreach (var sprite in _sprites.Values)
        {
            if (sprite.Texture != Texture2D.Missing && sprite.Texture != Texture2D.White)
                sprite.Texture.Dispose();
        }
    }
}
