using System.Diagnostics.CodeAnalysis;
using Engine.Assets;

namespace Engine.Graphics;

/// <summary>Sprites by name, ignoring case. Disposing the atlas disposes their textures, which other atlases of its bundle may share.</summary>
public sealed class SpriteAtlasAsset : ISpriteSource, IDisposable, IRenewable
{
    private readonly Dictionary<string, Sprite> _sprites;

    public SpriteAtlasAsset(string name, IEnumerable<Sprite> sprites)
    {
        Name = name;
        _sprites = sprites.ToDictionary(sprite => sprite.Name, StringComparer.OrdinalIgnoreCase);
    }

    /// <param name="sprites">The sprites by name. A sprite can have several names.</param>
    internal SpriteAtlasAsset(string name, Dictionary<string, Sprite> sprites)
    {
        Name = name;
        _sprites = sprites;
    }

    public string Name { get; }

    public IReadOnlyCollection<Sprite> Sprites => _sprites.Values;

    public IEnumerable<string> SpriteNames => _sprites.Keys;

    public bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite) => _sprites.TryGetValue(name, out sprite);

    void IRenewable.Renew(object newer)
    {
        foreach (var (name, sprite) in ((SpriteAtlasAsset)newer)._sprites)
        {
            if (_sprites.TryGetValue(name, out var existing))
                existing.Renew(sprite);
            else
                _sprites.Add(name, sprite);
        }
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
