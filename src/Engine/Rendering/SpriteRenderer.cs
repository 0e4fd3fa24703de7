/*
 * Draws a sprite by one of two paths. Place copies a simple sprite with the standard material into
 * the placement, from which RenderWorld draws the quad without calling Draw; anything else goes
 * through Paint to Draw. Copied values are reused while only the transform changes, so the setters
 * behind them call OnLookChanged.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Draws a sprite.</summary>
public sealed class SpriteRenderer : Renderer
{
    private Sprite? _sprite;
    private Color _color = Color.White;
    private SpriteDrawMode _drawMode;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            // The size of the first sprite is the default.
            if (Size == default && value is not null)
                Size = value.Size;
            _sprite = value;
            OnLookChanged();
        }
    }

    public Color Color
    {
        get => _color;
        set
        {
            _color = value;
            OnLookChanged();
        }
    }

    public SpriteDrawMode DrawMode
    {
        get => _drawMode;
        set
        {
            _drawMode = value;
            OnLookChanged();
        }
    }

    /// <summary>The size of a tiled or sliced sprite, in units of the object.</summary>
    public Vector2 Size { get; set; }

    internal override void Place(in Matrix3x2 world, ref Placement placement)
    {
        // These cases leave the placement without a sprite, so RenderWorld places them again in
        // each frame and picks up a new Size without OnLookChanged.
        if (_sprite is null || DrawMode != SpriteDrawMode.Simple || Material is not null)
        {
            base.Place(world, ref placement);
            return;
        }

        // Has to precede Move, which reads the sprite's area: with X -0.5 and width 1, position 3
        // and right (2, 0) give a corner at x = 2 and a width of 2.
        placement.Sprite = _sprite;
        placement.Move(world.Z, world.X, world.Y);
        placement.Color = Tint(Color);
        placement.Dark = Dark;
    }

    /// <summary>
    /// Without this, Arrange would keep queueing the quad by its stored transform and not reach the
    /// check of IsOn.
    /// </summary>
    protected internal override void OnDisable() => OnLookChanged();

    /// <summary>
    /// Without a sprite, the bounds shrink to a point at the object's position.
    /// </summary>
    protected internal override Rect Measure(in Matrix3x2 world) =>
        _sprite is null ? new Rect(world.M31, world.M32, 0f, 0f) : Area(_sprite).Transform(world);

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        if (_sprite is not null)
            batcher.Sprite(_sprite, DrawMode, Area(_sprite), world, Tint(Color), Dark);
    }

    private Rect Area(Sprite sprite) => DrawMode == SpriteDrawMode.Simple ? sprite.Area : sprite.Place(Size);
}
