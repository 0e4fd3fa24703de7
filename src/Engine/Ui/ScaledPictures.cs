using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>
/// Caches full-screen pictures in the resolution of the window. Software renderers spend most of their time on scaling pictures down, and a
/// background is drawn again wherever something moves.
/// </summary>
internal static class ScaledPictures
{
    // The maximum number of cached pictures. No more are visible at once.
    private const int Limit = 8;

    // The least recently used picture comes first.
    private static readonly List<(Key Key, Texture2D Picture)> Cache = [];

    /// <summary>Removes all pictures, because their originals may have changed.</summary>
    public static void Clear()
    {
        Cache.ForEach(static entry => entry.Picture.Dispose());
        Cache.Clear();
    }

    /// <param name="texture">The texture that contains the picture.</param>
    /// <param name="uv">The left, bottom, right and top edge of the picture in the texture.</param>
    /// <param name="width">The width in pixels.</param>
    /// <param name="height">The height in pixels.</param>
    public static Texture2D Get(Texture texture, Vector4 uv, int width, int height)
    {
        var key = new Key(texture, uv, width, height);
        var index = Cache.FindIndex(entry => entry.Key == key);
        if (index >= 0)
        {
            var cached = Cache[index].Picture;
            MarkAsUsed(cached);
            return cached;
        }
        using var target = new RenderTexture(width, height) { Name = $"{texture.Name}, {width} x {height}" };
        using var batcher = new Batcher();
        var previousTarget = GraphicsDevice.Target;
        GraphicsDevice.Reset();
        GraphicsDevice.SetTarget(target);
        GraphicsDevice.Clear(Color.Clear);
        batcher.Begin(Matrix3x2.Identity);
        batcher.Quad(texture, new Rect(-1f, -1f, 2f, 2f), Matrix3x2.Identity, uv, Color32.White);
        batcher.End();
        GraphicsDevice.SetTarget(previousTarget);
        // Frees the memory of the original. Textures with mipmaps are kept: they also contain pictures that are always in use.
        if (texture is Texture2D { HasMipmaps: false } original)
            original.PutAside();
        var picture = target.TakePicture();
        picture.FilterMode = TextureFilterMode.Point;
        if (Cache.Count == Limit)
        {
            Cache[0].Picture.Dispose();
            Cache.RemoveAt(0);
        }
        Cache.Add((key, picture));
        return picture;
    }

    /// <summary>Protects a visible picture: the cache removes pictures first that haven't been used for longer.</summary>
    public static void MarkAsUsed(Texture2D picture)
    {
        for (var i = 0; i < Cache.Count - 1; i++)
        {
            if (Cache[i].Picture != picture)
                continue;
            Cache.Add(Cache[i]);
            Cache.RemoveAt(i);
            return;
        }
    }

    private readonly record struct Key(Texture Texture, Vector4 Uv, int Width, int Height);
}
