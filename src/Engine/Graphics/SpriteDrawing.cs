using System.Numerics;

namespace Engine.Graphics;

public enum SpriteDrawMode
{
    /// <summary>Stretched to the size.</summary>
    Simple,

    /// <summary>Corners keep their size, edges and the middle stretch.</summary>
    Sliced,

    /// <summary>Repeated from the bottom left, cut at the right and top.</summary>
    Tiled,
}

/// <summary>Fills rectangles with sprites, for the world and the interface alike.</summary>
public static class SpriteDrawing
{
    // More would only be a mistake in a size.
    private const int MaxTilesAlong = 256;

    /// <param name="batcher">Where it is drawn.</param>
    /// <param name="sprite">What is drawn.</param>
    /// <param name="mode">How it fills the area.</param>
    /// <param name="area">Before the transformation.</param>
    /// <param name="transform">To the units of the batch.</param>
    /// <param name="color">Multiplies the sprite.</param>
    /// <param name="dark">Is added where it is dark.</param>
    public static void Sprite(
        this Batcher batcher,
        Sprite sprite,
        SpriteDrawMode mode,
        in Rect area,
        in Matrix3x2 transform,
        Color32 color,
        Color32 dark = default) =>
        Cut(sprite, mode, area, 1f, new BatchedPieces(batcher, sprite.Texture, transform, color, dark));

    /// <summary>Finds out which parts of a sprite go where.</summary>
    /// <param name="sprite">What is drawn.</param>
    /// <param name="mode">How it fills the area.</param>
    /// <param name="area">What it fills.</param>
    /// <param name="scale">How large its tiles and borders are, compared with its size in units.</param>
    /// <param name="pieces">Takes the parts.</param>
    internal static void Cut<T>(Sprite sprite, SpriteDrawMode mode, in Rect area, float scale, in T pieces)
        where T : struct, IPieces
    {
        switch (mode)
        {
            case SpriteDrawMode.Tiled:
                Tile(sprite, area, scale, pieces);
                break;
            case SpriteDrawMode.Sliced when sprite.Border != Vector4.Zero:
                Slice(sprite, area, scale, pieces);
                break;
            default:
                pieces.Add(area, sprite.Uv);
                break;
        }
    }

    private static void Tile<T>(Sprite sprite, in Rect area, float scale, in T pieces)
        where T : struct, IPieces
    {
        var size = sprite.Size * scale;
        if (size.X <= 0f || size.Y <= 0f || area.Width <= 0f || area.Height <= 0f)
            return;
        var uv = sprite.Uv;
        if (sprite.Texture.WrapMode == TextureWrapMode.Repeat && uv == new Vector4(0f, 0f, 1f, 1f))
        {
            pieces.Add(area, new Vector4(0f, 0f, area.Width / size.X, area.Height / size.Y));
            return;
        }

        // Half a texel away from the edge, neighbours in the texture don't shine through the joints.
        var inset = new Vector2(0.5f / sprite.Texture.Width, 0.5f / sprite.Texture.Height);
        uv += new Vector4(inset, -inset.X, -inset.Y);
        var columns = Math.Min((int)MathF.Ceiling(area.Width / size.X - 0.001f), MaxTilesAlong);
        var rows = Math.Min((int)MathF.Ceiling(area.Height / size.Y - 0.001f), MaxTilesAlong);
        for (var row = 0; row < rows; row++)
        {
            var height = Math.Min(size.Y, area.Height - row * size.Y);
            for (var column = 0; column < columns; column++)
            {
                var width = Math.Min(size.X, area.Width - column * size.X);
                var cut = uv with { Z = uv.X + (uv.Z - uv.X) * width / size.X, W = uv.Y + (uv.W - uv.Y) * height / size.Y };
                pieces.Add(new Rect(area.X + column * size.X, area.Y + row * size.Y, width, height), cut);
            }
        }
    }

    private static void Slice<T>(Sprite sprite, in Rect area, float scale, in T pieces)
        where T : struct, IPieces
    {
        var border = sprite.Border * (scale / sprite.PixelsPerUnit);
        // Borders that don't fit shrink together.
        var shrinkX = Math.Min(1f, area.Width / Math.Max(border.X + border.Z, 0.0001f));
        var shrinkY = Math.Min(1f, area.Height / Math.Max(border.Y + border.W, 0.0001f));
        ReadOnlySpan<float> x = [area.X, area.X + border.X * shrinkX, area.XMax - border.Z * shrinkX, area.XMax];
        ReadOnlySpan<float> y = [area.Y, area.Y + border.Y * shrinkY, area.YMax - border.W * shrinkY, area.YMax];
        var (texture, uv) = (sprite.Texture, sprite.Uv);
        ReadOnlySpan<float> u = [uv.X, uv.X + sprite.Border.X / texture.Width, uv.Z - sprite.Border.Z / texture.Width, uv.Z];
        ReadOnlySpan<float> v = [uv.Y, uv.Y + sprite.Border.Y / texture.Height, uv.W - sprite.Border.W / texture.Height, uv.W];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                var part = new Rect(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
                if (part.Width > 0f && part.Height > 0f)
                    pieces.Add(part, new Vector4(u[column], v[row], u[column + 1], v[row + 1]));
            }
        }
    }

    /// <summary>Takes the parts that a sprite is cut into.</summary>
    internal interface IPieces
    {
        /// <param name="area">Where it goes.</param>
        /// <param name="uv">Its left, bottom, right and top edge in the texture.</param>
        void Add(in Rect area, Vector4 uv);
    }

    private readonly struct BatchedPieces(Batcher batcher, Texture texture, Matrix3x2 transform, Color32 color, Color32 dark) : IPieces
    {
        public void Add(in Rect area, Vector4 uv) => batcher.Quad(texture, area, transform, uv, color, dark: dark);
    }
}
