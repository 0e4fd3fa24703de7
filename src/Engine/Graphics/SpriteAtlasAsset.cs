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

    /// <param name="sprites">The sprites by name. Several can show the same drawing.</param>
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
            if (_sprites.TryGetValue(name, out var existing))
                existing.Renew(sprite);
            else
                _sprites.Add(name, sprite);
        }
        // Removed drawings may still be shown, but their pages now contain other drawings in their place.
        foreach (var (_, removed) in _sprites.Where(pair => !newerSprites.ContainsKey(pair.Key)))
            removed.Renew(Sprite.Missing);
    }

    public void Dispose()
    {
        foreach (var sprite in _sprites.Values)
        {
            if (sprite.Texture != Texture2D.Missing && sprite.Texture != Texture2D.White)
                sprite.Texture.Dispose();
        }
    }
}
