using System.Numerics;

namespace Engine.Graphics;

public enum SpriteDrawMode
{
    /// <summary>Stretches the sprite to the size.</summary>
    Simple,

    /// <summary>Keeps the size of the corners and stretches the edges and the middle.</summary>
    Sliced,

    /// <summary>Repeats the sprite from the bottom left and cuts it off at the right and the top.</summary>
    Tiled,
}

/// <summary>Fills rectangles with sprites, in the world and in the interface.</summary>
public static class SpriteDrawing
{
    // More tiles can only come from a wrong size.
    private const int MaxTilesAlong = 256;

    /// <param name="batcher">The batcher to draw with.</param>
    /// <param name="sprite">The sprite to draw.</param>
    /// <param name="mode">How the sprite fills the area.</param>
    /// <param name="area">The area before the transformation.</param>
    /// <param name="transform">The transformation to the units of the batch.</param>
    /// <param name="color">The colour to multiply the sprite by.</param>
    /// <param name="dark">The colour that black parts of the sprite get.</param>
    public static void Sprite(
        this Batcher batcher,
        Sprite sprite,
        SpriteDrawMode mode,
        in Rect area,
        in Matrix3x2 transform,
        Color32 color,
        Color32 dark = default) =>
        Cut(sprite, mode, area, 1f, new BatchedPieces(batcher, sprite.Texture, transform, color, dark));

    /// <summary>Divides an area into pieces of a sprite.</summary>
    /// <param name="sprite">The sprite to draw.</param>
    /// <param name="mode">How the sprite fills the area.</param>
    /// <param name="area">The area to fill.</param>
    /// <param name="scale">The scale of tiles and borders, relative to the sprite's size in units.</param>
    /// <param name="pieces">Receives the pieces.</param>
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

        // The inset of half a texel keeps neighbouring sprites of the texture from showing through the seams.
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
        // Borders that don't fit are scaled down in proportion.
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
                var cell = new Rect(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
                if (cell.Width > 0f && cell.Height > 0f)
                    pieces.Add(cell, new Vector4(u[column], v[row], u[column + 1], v[row + 1]));
            }
        }
    }

    /// <summary>Receives the pieces of a sprite.</summary>
    internal interface IPieces
    {
        /// <param name="area">The area that the piece fills.</param>
        /// <param name="uv">The left, bottom, right and top edge of the piece in the texture.</param>
        void Add(in Rect area, Vector4 uv);
    }

    private readonly struct BatchedPieces(Batcher batcher, Texture texture, Matrix3x2 transform, Color32 color, Color32 dark) : IPieces
    {
        public void Add(in Rect area, Vector4 uv) => batcher.Quad(texture, area, transform, uv, color, dark: dark);
    }
}
