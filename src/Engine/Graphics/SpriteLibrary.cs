using System.Diagnostics.CodeAnalysis;

namespace Engine.Graphics;

/// <summary>All sprites by name, ignoring case. "Atlas/Name" searches a single source.</summary>
public static class SpriteLibrary
{
    private static readonly List<ISpriteSource> Sources = [];

    public static bool IsEmpty => Sources.Count == 0;

    /// <summary>The names of all available sprites, loaded or not.</summary>
    public static IEnumerable<string> Names => Sources.SelectMany(static source => source.SpriteNames);

    /// <summary>Adds a source. Views that use its sprites must be created afterwards.</summary>
    public static void Add(ISpriteSource source) => Sources.Add(source);

    public static void Remove(ISpriteSource source) => Sources.Remove(source);

    /// <summary>Whether a sprite exists. Doesn't load it.</summary>
    public static bool Contains(string name)
    {
        var slash = name.IndexOf('/');
        return Sources.Exists(source => MayContain(source, name, slash)
            && source.SpriteNames.Contains(name[(slash + 1)..], StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>Returns a sprite. If there is none, logs an error and returns a placeholder.</summary>
    public static Sprite Find(string name)
    {
        if (TryFind(name, out var sprite))
            return sprite;
        GraphicsLog.ErrorOnce($"Sprite {name} wasn't found.");
        return Sprite.Missing;
    }

    public static bool TryFind(string name, [NotNullWhen(true)] out Sprite? sprite)
    {
        var slash = name.IndexOf('/');
        foreach (var source in Sources)
        {
            if (MayContain(source, name, slash) && source.TryGet(name[(slash + 1)..], out sprite))
                return true;
        }
        sprite = null;
        return false;
    }

    private static bool MayContain(ISpriteSource source, string name, int slash) =>
        slash < 0 || name.AsSpan(0, slash).Equals(source.Name, StringComparison.OrdinalIgnoreCase);
}
