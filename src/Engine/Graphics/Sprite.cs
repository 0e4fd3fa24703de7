using System.Numerics;

namespace Engine.Graphics;

/// <summary>A part of a texture, with a pivot by which it is positioned and rotated.</summary>
public sealed class Sprite
{
    /// <param name="name">The name. In matches, sprites whose name begins with "Tile_" are drawn tiled.</param>
    /// <param name="texture">The texture that contains the sprite.</param>
    /// <param name="rect">The sprite's area in pixels, from the texture's bottom left.</param>
    /// <param name="pivot">The pivot relative to the sprite's size: (0, 0) is its bottom left, (1, 1) its top right.</param>
    /// <param name="pixelsPerUnit">The number of pixels per world unit, or per 100 canvas units.</param>
    /// <param name="border">The left, bottom, right and top border in pixels, which keep their size when the sprite is sliced.</param>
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

    /// <summary>Creates a sprite from a whole texture, with the pivot at its centre.</summary>
    public Sprite(Texture texture, float pixelsPerUnit = 100f)
        : this(texture.Name, texture, new Rect(0, 0, texture.Width, texture.Height), new Vector2(0.5f), pixelsPerUnit)
    {
    }

    /// <summary>The placeholder for missing sprites.</summary>
    public static Sprite Missing { get; } = new(Texture2D.Missing, 16f);

    /// <summary>A white sprite, for drawing plain colours.</summary>
    public static Sprite White { get; } = new(Texture2D.White, 1f);

    public string Name { get; private set; }

    public Texture Texture { get; internal set; }

    /// <summary>The sprite's area in pixels, from the texture's bottom left.</summary>
    public Rect Rect { get; private set; }

    /// <summary>The pivot in pixels, from the sprite's bottom left.</summary>
    public Vector2 Pivot { get; private set; }

    public float PixelsPerUnit { get; private set; }

    /// <summary>The widths of the left, bottom, right and top border, in pixels.</summary>
    public Vector4 Border { get; private set; }

    /// <summary>The sprite's left, bottom, right and top edge in the texture, from 0 to 1.</summary>
    public Vector4 Uv { get; private set; }

    /// <summary>The size in units.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>The sprite's area relative to its pivot, in units.</summary>
    public Rect Area { get; private set; }

    public bool IsTile => Name.StartsWith("Tile_", StringComparison.OrdinalIgnoreCase);

    /// <summary>Copies the sprite to a new texture, which can repeat it. The caller disposes the texture. Don't call it while drawing.</summary>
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

    internal Sprite Clone() => (Sprite)MemberwiseClone();

    /// <summary>Takes over the data of a newer version, after the sprite's drawing was changed.</summary>
    internal void Renew(Sprite newer)
    {
        Name = newer.Name;
        Texture = newer.Texture;
        Rect = newer.Rect;
        Pivot = newer.Pivot;
        PixelsPerUnit = newer.PixelsPerUnit;
        Border = newer.Border;
        Uv = newer.Uv;
        Size = newer.Size;
        Area = newer.Area;
    }

    /// <summary>Returns the sprite's area relative to its pivot if it is drawn in another size.</summary>
    public Rect Place(Vector2 size)
    {
        var pivot = Rect.Width > 0f && Rect.Height > 0f ? Pivot / Rect.Size : default;
        return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
    }
}
