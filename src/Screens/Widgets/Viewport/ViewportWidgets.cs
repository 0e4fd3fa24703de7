using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Viewport;

/// <summary>Covers the part of its parent that is visible in a scroll view, so that the title of a long section stays in view.</summary>
public sealed class FlexibleHeader : UITankoBase
{
    private RectTransform? _viewport;

    /// <summary>The minimum width. If less is visible, the header extends to the hidden side.</summary>
    public float MinWidth { get; set; }

    protected override void Awake() => _viewport = SceneObject.GetComponentInParent<ScrollView>()?.Viewport;

    protected override void LateUpdate()
    {
        if (!_viewport.IsAlive() || Transform.Parent?.Rect is not { } parent)
            return;
        LayoutGroup.SettleAll();
        var rect = RectTransform;
        var (parentArea, view) = (parent.WorldArea, _viewport.WorldArea);
        var (min, max) = (Offset(rect.AnchorMin), Offset(rect.AnchorMax));
        var missing = MinWidth - (parent.Size.X * (rect.AnchorMax.X - rect.AnchorMin.X) + max.X - min.X);
        if (missing > 0f && min.X != 0f)
            min.X -= missing;
        else if (missing > 0f)
            max.X += missing;
        if (min != rect.OffsetMin || max != rect.OffsetMax)
            rect.SetOffsets(min, max);

        Vector2 Offset(Vector2 anchor)
        {
            var point = parentArea.Min + parentArea.Size * anchor;
            var seen = Vector2.Clamp(Vector2.Clamp(point, view.Min, view.Max), parentArea.Min, parentArea.Max);
            return ToLocal(seen) - ToLocal(point);
        }

        Vector2 ToLocal(Vector2 point)
        {
            var localPoint = parent.Transform.InverseTransformPoint(new Vector3(point, 0f));
            return new Vector2(localPoint.X, localPoint.Y);
        }
    }
}

public enum DetectStrategy
{
    /// <summary>The lower left or the upper right corner is visible.</summary>
    AnyRectBorders = 0,

    /// <summary>The whole object is visible.</summary>
    FullRect = 1,

    /// <summary>Any part of the object is visible.</summary>
    RectOverlaps = 2,
}

/// <summary>Raises events when its object enters or leaves the visible part of a scroll view.</summary>
/// <example><code>
/// panel Offer …
///   + InViewportDetector Strategy=FullRect OnBecomeCompletelyVisible -> MarkAsSeen
/// </code></example>
public sealed class InViewportDetector : UITankoBase
{
    private const float Tolerance = 0.5f;

    private RectTransform? _viewport;

    public DetectStrategy Strategy { get; set; }

    public UiEvent OnBecomeCompletelyVisible { get; } = new();

    public UiEvent OnVisibilityChanged { get; } = new();

    /// <summary>Whether the object is visible according to <see cref="Strategy"/>, as last reported.</summary>
    [Authored(false)]
    [ChangeEvent(nameof(OnVisibilityChanged))]
    public bool CompletelyVisible { get; set; }

    protected override void Awake() => _viewport = SceneObject.GetComponentInParent<ScrollView>()?.Viewport;

    protected override void OnEnable() => CompletelyVisible = false;

    protected override void Update()
    {
        if (!_viewport.IsAlive())
            return;
        LayoutGroup.SettleAll();
        var (area, view) = (RectTransform.WorldArea, _viewport.WorldArea);
        var isVisible = Strategy switch
        {
            DetectStrategy.AnyRectBorders => view.Contains(area.Min) || view.Contains(area.Max),
            // With a tolerance, because rows are exactly as wide as the list.
            DetectStrategy.FullRect => area.X >= view.X - Tolerance && area.XMax <= view.XMax + Tolerance
                && area.Y >= view.Y - Tolerance && area.YMax <= view.YMax + Tolerance,
            _ => area.Overlaps(view),
        };
        if (isVisible == CompletelyVisible)
            return;
        if (isVisible)
            OnBecomeCompletelyVisible.Invoke();
        CompletelyVisible = isVisible;
        OnVisibilityChanged.Invoke();
    }
}
