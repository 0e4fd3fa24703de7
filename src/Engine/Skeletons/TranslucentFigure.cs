using System.Numerics;
using Engine.Graphics;

namespace Engine.Skeletons;

/// <summary>
/// Draws a half-transparent figure: first into a texture, opaque, and then as a single picture. Covered parts of the figure would show through
/// otherwise.
/// </summary>
internal sealed class TranslucentFigure : IDisposable
{
    // In pixels. Sizes are multiples of this, so that a moving figure rarely needs a new texture.
    private const int SizeStep = 64;
    private const int MaxSize = 2048;

    private static Batcher? _batcher;
    private RenderTexture? _texture;

    public void Draw(Batcher batcher, Skeleton skeleton, in Matrix3x2 world, Color32 tint, Color32 dark, SkeletonParts parts)
    {
        var area = skeleton.Bounds.Transform(world);
        var pixels = Vector2.Min(area.Size / batcher.PixelSize, new Vector2(MaxSize));
        var (width, height) = (Round(pixels.X), Round(pixels.Y));
        if (_texture is null || _texture.Width < width || _texture.Height < height)
        {
            _texture?.Dispose();
            _texture = new RenderTexture(width, height);
        }

        var target = GraphicsDevice.Target;
        GraphicsDevice.SetTarget(_texture);
        GraphicsDevice.Clear(Color.Clear);
        _batcher ??= new Batcher();
        var size = pixels / new Vector2(_texture.Width, _texture.Height);
        var toCorner = Matrix3x2.CreateTranslation(-area.Min) * Matrix3x2.CreateScale(size * 2f / area.Size);
        _batcher.Begin(toCorner * Matrix3x2.CreateTranslation(-1f, -1f));
        SkeletonAnimation.Draw(_batcher, skeleton, world, tint with { A = 255 }, dark, parts);
        _batcher.End();
        GraphicsDevice.SetTarget(target);
        batcher.Quad(_texture, area, Matrix3x2.Identity, new Vector4(0f, 0f, size.X, size.Y), new Color32(255, 255, 255, tint.A));
    }

    public void Dispose()
    {
        _texture?.Dispose();
        _texture = null;
    }

    private static int Round(float pixels) => (Math.Max((int)MathF.Ceiling(pixels), 1) + SizeStep - 1) / SizeStep * SizeStep;
}
