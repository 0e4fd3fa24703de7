using System.Numerics;

namespace Engine.Graphics;

/// <summary>A part of a texture with the point that it is placed and turned by.</summary>
public sealed class Sprite
{
    /// <param name="name">Sprites whose name begins with "Tile_" are drawn tiled.</param>
    /// <param name="texture">Where it lies.</param>
    /// <param name="rect">Its pixels, from the texture's bottom left.</param>
    /// <param name="pivot">Relative to its size: (0, 0) is its bottom left, (1, 1) its top right.</param>
    /// <param name="pixelsPerUnit">How many pixels are one unit wide.</param>
    /// <param name="border">Pixels at the left, bottom, right and top that keep their size when it is sliced.</param>
    public Sprite(string name, Texture texture, Rect rect, Vector2 pivot, float pixelsPerUnit = 100f, Vector4 border = default)
    {
        Name = name;
        Texture = texture;
        Rect = rect;
        Pivot = pivot * rect.Size;
        PixelsPerUnit = pixelsPerUnit;
        Border = border;
        var size = new Vector2(texture.Width, texture.Height);
        Uv = new Vector4(rect.Min / size, rect.XMax / size.X, rect.YMax / size.Y);
        Size = rect.Size / pixelsPerUnit;
        Area = Place(Size);
    }

    /// <summary>The whole of a texture, held at its centre.</summary>
    public Sprite(Texture texture, float pixelsPerUnit = 100f)
        : this(texture.Name, texture, new Rect(0, 0, texture.Width, texture.Height), new Vector2(0.5f), pixelsPerUnit)
    {
    }

    /// <summary>Stands for a sprite that couldn't be had.</summary>
    public static Sprite Missing { get; } = new(Texture2D.Missing, 16f);

    /// <summary>Plain colour.</summary>
    public static Sprite White { get; } = new(Texture2D.White, 1f);

    public string Name { get; }

    public Texture Texture { get; }

    /// <summary>Its pixels, from the texture's bottom left.</summary>
    public Rect Rect { get; private set; }

    /// <summary>In pixels from its bottom left.</summary>
    public Vector2 Pivot { get; private set; }

    public float PixelsPerUnit { get; private set; }

    /// <summary>In pixels: left, bottom, right, top.</summary>
    public Vector4 Border { get; private set; }

    /// <summary>Its left, bottom, right and top edge in the texture, from 0 to 1.</summary>
    public Vector4 Uv { get; private set; }

    /// <summary>In units.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Where it lies around its pivot, in units.</summary>
    public Rect Area { get; private set; }

    public bool IsTile => Name.StartsWith("Tile_", StringComparison.OrdinalIgnoreCase);

    /// <summary>A copy on a texture of its own, so that it can repeat. It belongs to the caller. Not while others draw.</summary>
    public Texture2D ToTexture()
    {
        if (!GraphicsDevice.IsOpen)
            return new Texture2D(1, 1, [Color32.White], hasMipmaps: false) { Name = Name };
        var before = GraphicsDevice.Target;
        var picture = new RenderTexture((int)Rect.Width, (int)Rect.Height) { Name = Name };
        GraphicsDevice.Reset();
        GraphicsDevice.SetTarget(picture);
        GraphicsDevice.Clear(Color.Clear);
        using (var batcher = new Batcher())
        {
            batcher.Begin(Matrix3x2.CreateTranslation(-0.5f, -0.5f) * Matrix3x2.CreateScale(2f));
            batcher.Quad(Texture, new Rect(0f, 0f, 1f, 1f), Matrix3x2.Identity, Uv, Color32.White);
            batcher.End();
        }
        GraphicsDevice.SetTarget(before);
        GraphicsDevice.HandBack();
        return picture.TakePicture();
    }

    /// <summary>Its drawing was changed, and may lie elsewhere now.</summary>
    internal void Renew(Sprite newer) => (Rect, Pivot, PixelsPerUnit, Border, Uv, Size, Area) =
        (newer.Rect, newer.Pivot, newer.PixelsPerUnit, newer.Border, newer.Uv, newer.Size, newer.Area);

    /// <summary>Where it lies around its pivot when it is drawn in another size.</summary>
    public Rect Place(Vector2 size)
    {
        var pivot = Rect.Width > 0f && Rect.Height > 0f ? Pivot / Rect.Size : default;
        return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
    }
}
