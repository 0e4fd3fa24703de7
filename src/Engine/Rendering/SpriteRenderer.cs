using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Shows a sprite at its object.</summary>
public sealed class SpriteRenderer : Renderer
{
    private Sprite? _sprite;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            // Until it is told otherwise, it is as large as its first sprite.
            if (Size == default && value is not null)
                Size = value.Size;
            _sprite = value;
        }
    }

    public Color Color { get; set; } = Color.White;

    public SpriteDrawMode DrawMode { get; set; }

    /// <summary>How large it is drawn when it is tiled or sliced, in the units of its object.</summary>
    public Vector2 Size { get; set; }

    internal override void Place(in Matrix3x2 world, ref Placement placement)
    {
        if (_sprite is null || DrawMode != SpriteDrawMode.Simple || Material is not null)
        {
            base.Place(world, ref placement);
            return;
        }

        var area = _sprite.Area;
        var right = new Vector2(world.M11, world.M12) * area.Width;
        var up = new Vector2(world.M21, world.M22) * area.Height;
        var corner = Vector2.Transform(area.Min, world);
        placement.Area = new Matrix3x2(right.X, right.Y, up.X, up.Y, corner.X, corner.Y);
        placement.Sprite = _sprite;
        placement.Color = Tint(Color);
        placement.Dark = Dark;
    }

    protected internal override Rect Measure(in Matrix3x2 world) =>
        _sprite is null ? new Rect(world.M31, world.M32, 0f, 0f) : Area(_sprite).Transform(world);

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        if (_sprite is not null)
            batcher.Sprite(_sprite, DrawMode, Area(_sprite), world, Tint(Color), Dark);
    }

    private Rect Area(Sprite sprite) => DrawMode == SpriteDrawMode.Simple ? sprite.Area : sprite.Place(Size);
}
