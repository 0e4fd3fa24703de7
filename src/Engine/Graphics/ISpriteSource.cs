using System.Diagnostics.CodeAnalysis;

namespace Engine.Graphics;

/// <summary>Gives sprites by name, ignoring case: an atlas, or a catalogue that loads what it is asked for.</summary>
public interface ISpriteSource
{
    /// <summary>"Name/Sprite" asks this one alone.</summary>
    string Name { get; }

    /// <summary>All that it can give, loaded or not. View files that name others are refused.</summary>
    IEnumerable<string> SpriteNames { get; }

    bool TryGet(string name, [NotNullWhen(true)] out Sprite? sprite);
}
