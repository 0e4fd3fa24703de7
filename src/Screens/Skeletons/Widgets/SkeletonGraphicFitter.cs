using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Skeletons;
using Engine.Ui;

namespace Screens.Skeletons;

/// <summary>Makes a figure as large as the rectangle around it allows.</summary>
public sealed class SkeletonGraphicFitter : Component
{
    private const float Flat = 1e-5f;

    private SkeletonGraphic _skeletonGraphic = null!;
    private RectTransform? _parentRectTransform;
    private Rect _previousFitRect;

    /// <summary>Lets the figure stand in the middle, however uneven it is.</summary>
    public bool ForceCenterX { get; set; }

    /// <summary>Another one whose result counts here too.</summary>
    public SkeletonGraphicFitter? FitterToMatch { get; set; }

    /// <summary>Where the figure's origin lies in its shape.</summary>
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
        var own = _skeletonGraphic.RectTransform;
        own.Pivot = Pivot;
        if (_parentRectTransform is not null)
        {
            _parentRectTransform.Pivot = Pivot;
            _previousFitRect = _parentRectTransform.Rect;
        }
        own.SetAnchors(Pivot, Pivot);
        own.Transform.LocalScale = new Vector3(Scale, Scale, 1f);
    }
}
