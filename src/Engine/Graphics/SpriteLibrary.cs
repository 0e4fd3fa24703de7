namespace Engine.Graphics;

/// <summary>All sprites that are loaded, by name, ignoring case. "Atlas/Name" asks one atlas alone.</summary>
public static class SpriteLibrary
{
    private static readonly List<SpriteAtlas> Atlases = [];

    public static void Add(SpriteAtlas atlas) => Atlases.Add(atlas);

    public static void Remove(SpriteAtlas atlas) => Atlases.Remove(atlas);

    /// <summary>One that isn't there gives a placeholder and a log line.</summary>
    public static Sprite Find(string name)
    {
        var slash = name.IndexOf('/');
        foreach (var atlas in Atlases)
        {
            if (slash >= 0 && !name.AsSpan(0, slash).Equals(atlas.Name, StringComparison.OrdinalIgnoreCase))
                continue;
            if (atlas.TryGet(name[(slash + 1)..], out var sprite))
                return sprite;
        }
        GraphicsLog.ErrorOnce($"Sprite {name} wasn't found.");
        return Sprite.Missing;
    }
}
