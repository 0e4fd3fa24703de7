/*
 * Builds a lookup of sprites once and, when disposed, also disposes the textures they refer to at
 * that moment.
 */
using System.Diagnostics.CodeAnalysis;

namespace Engine.Graphics;

/// <summary>Sprites by name, ignoring case. They mostly share one texture, which it owns.</summary>
public sealed class SpriteAtlas : IDisposable
{
    private readonly Dictionary<string, Sprite> _sprites;

    public SpriteAtlas(string name, IEnumerable<Sprite> sprites)
    {
        Name = name;
        // Throws if two names are equal or differ only in case.
        _sprites = sprites.ToDictionary(sprite => sprite.Name, StringComparer.OrdinalIgnoreCase);
    }

    public string Name { get; }

    public IReadOnlyCollection<Sprite> Sprites => _sprites.Values;

    public bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite) => _sprites.TryGetValue(name, out sprite);

    public void Dispose()
    {
        foreach (var sprite in _sprites.Values)
        {
            // These two textures are shared by the whole program, so they must outlive the atlas.
            if (sprite.Texture != Texture2D.Missing && sprite.Texture != Texture2D.White)
                sprite.Texture.Dispose();
        }
    }
}
