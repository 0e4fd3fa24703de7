using System.Diagnostics.CodeAnalysis;

namespace Engine.Graphics;

/// <summary>Provides sprites by name, ignoring case: an atlas, or a catalogue that loads sprites on demand.</summary>
public interface ISpriteSource
{
    /// <summary>The name of the source. "Name/Sprite" searches only this source.</summary>
    string Name { get; }

    /// <summary>The names of all available sprites, loaded or not. View files that use other names are rejected.</summary>
    IEnumerable<string> SpriteNames { get; }

    bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite);
}
