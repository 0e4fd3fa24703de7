using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Skeletons;

/// <summary>
/// Draws the shadow of a figure on a separate sorting layer, in the figure's pose. Shadows belong below all figures, but a renderer has only one
/// layer.
/// </summary>
public sealed class SkeletonShadow : Renderer
{
    private SkeletonAnimation? _figure;

    [Authored(false)]
    public SkeletonAnimation? Figure
    {
        get => _figure;
        set
        {
            if (_figure?.Shadow == this)
                _figure.Shadow = null;
            _figure = value;
            if (value is not null && IsRunning)
                value.Shadow = this;
        }
    }

    protected internal override void OnEnable()
    {
        if (_figure is not null)
            _figure.Shadow = this;
    }

    protected internal override void OnDisable()
    {
        if (_figure?.Shadow == this)
            _figure.Shadow = null;
    }

    protected internal override Rect Measure(in Matrix3x2 world) =>
        IsShown ? _figure!.Measure(FigureToWorld) : new Rect(world.M31, world.M32, 0f, 0f);

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        if (IsShown)
            SkeletonAnimation.Draw(batcher, _figure!.Skeleton!, FigureToWorld, (Color32)_figure.Color, default, SkeletonParts.Shadow);
    }

    private bool IsShown => _figure is { Skeleton: not null, IsRunning: true };

    private Matrix3x2 FigureToWorld => _figure!.Transform.ToPlane();
}
