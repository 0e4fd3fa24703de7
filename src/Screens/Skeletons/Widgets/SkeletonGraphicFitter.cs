using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Skeletons;
using Engine.Ui;

namespace Screens.Skeletons;

/// <summary>Scales a figure to fit its parent rectangle.</summary>
public sealed class SkeletonGraphicFitter : Component
{
    private const float Flat = 1e-5f;

    private SkeletonGraphic _skeletonGraphic = null!;
    private RectTransform? _parentRectTransform;
    private Rect _previousFitRect;

    /// <summary>Whether to center the figure's origin horizontally, even if its shape is asymmetric.</summary>
    public bool ForceCenterX { get; set; }

    /// <summary>Another fitter whose scale and pivot this one uses instead of its own.</summary>
    public SkeletonGraphicFitter? FitterToMatch { get; set; }

    /// <summary>The position of the figure's origin within its shape, from 0 to 1.</summary>
    public Vector2 Pivot { get; private set; } = Vector2.One;

    public float Scale { get; private set; } = 1f;

    protected override void Start()
    {
        _skeletonGraphic = SceneObject.GetComponent<SkeletonGraphic>()!;
        _parentRectTransform = _skeletonGraphic.RectTransform.Parent;
        if (FitterToMatch is not null)
            (Scale, Pivot) = (FitterToMatch.Scale, FitterToMatch.Pivot);
        else
            Compute();
        Apply();
    }

    protected override void LateUpdate()
    {
        if (FitterToMatch is not null || _parentRectTransform is null || _parentRectTransform.Rect == _previousFitRect)
            return;
        Compute();
        Apply();
    }

    private void Compute()
    {
        var shape = _skeletonGraphic.Shape;
        if (_parentRectTransform is null || shape.Width < Flat || shape.Height < Flat)
        {
            (Pivot, Scale) = (Vector2.One, 1f);
            return;
        }
        var room = _parentRectTransform.Size;
        Pivot = new Vector2(ForceCenterX ? 0.5f : -shape.X / shape.Width, -shape.Y / shape.Height);
        Scale = shape.Width / shape.Height > room.X / room.Y ? room.X / shape.Width : room.Y / shape.Height;
    }

    private void Apply()
    {
        var rect = _skeletonGraphic.RectTransform;
        rect.Pivot = Pivot;
        if (_parentRectTransform is not null)
        {
            _parentRectTransform.Pivot = Pivot;
            _previousFitRect = _parentRectTransform.Rect;
        }
        rect.SetAnchors(Pivot, Pivot);
        rect.Transform.LocalScale = new Vector3(Scale, Scale, 1f);
    }
}
