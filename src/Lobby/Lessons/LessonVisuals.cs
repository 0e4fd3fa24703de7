using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;
using Engine.Views;

namespace Lobby.Lessons;

/// <summary>Fits its object around a control. When the object appears, it is larger than the window and shrinks.</summary>
public sealed class LessonHole : UITankoBase
{
    private const float ClosingTime = 0.3f;

    // Extra space around key hints and attention markers, so that the round corners of the hole don't cut them off.
    private static readonly Vector2 KeyHintMargin = new(20f, -8f);
    private static readonly Vector2 MarkMargin = new(20f, 4f);

    // How far the hole may extend above a button. Menu buttons are close together, and the next one must stay dark.
    private const float MaxAboveButton = 10f;

    // The width of the overlay that stays visible at the edges of the window, unless the control fills the window.
    private const float WindowMargin = 14f;

    // The names of attention markers. They hang over the control's upper right corner, but belong to its parent or grandparent.
    private static readonly string[] Marks = ["Marker", "Dot"];

    private float _time;

    /// <summary>In world coordinates.</summary>
    public Vector3 Position { get; set; }

    public Vector2 Size { get; set; }

    /// <summary>The name of the shape, which determines the corners and the padding.</summary>
    public string Shape { get; set; } = "";

    /// <summary>The extra size on each side.</summary>
    public float Growth { get; set; }

    /// <summary>The control inside the hole. The hole also includes the key hint below the control and the attention marker above it.</summary>
    public RectTransform? Control { get; set; }

    /// <summary>The position of objects without a target, outside the window.</summary>
    internal static Vector2 OutOfSight { get; } = new(0f, 1e5f);

    /// <summary>Whether something of this size fills the window.</summary>
    internal static bool IsWhole(Vector2 size, RectTransform around) => size.Y > around.Size.Y * 0.95f;

    protected override void OnEnable()
    {
        _time = 0f;
        RectTransform.SetAnchors(new Vector2(0.5f), new Vector2(0.5f));
    }

    protected override void LateUpdate()
    {
        _time += Time.UnscaledDeltaTime;
        var around = RectTransform.Parent!;
        var (radius, padding) = Shape switch
        {
            "FakeCircleMask" => (130f, Vector2.Zero),
            "FakeButtonMask" => (64f, new Vector2(-10f, 6f)),
            "FakeArsenalBoardMask" => (64f, new Vector2(-46f, -8f)),
            _ => (64f, Vector2.Zero),
        };
        // A control that fills the window is shown completely.
        var whole = around.Size * 1.5f;
        var local = around.Transform.InverseTransformPoint(Position);
        var middle = new Vector2(local.X, local.Y) - around.Rect.Center;
        var size = Vector2.Zero;
        if (Shape.Length > 0 && IsWhole(Size, around))
        {
            size = whole;
        }
        else if (Shape.Length > 0)
        {
            size = Vector2.Max(Size + padding * 2f, Vector2.Zero);
            var (low, high) = (middle - size / 2f, middle + size / 2f);
            if (Control.IsAlive())
            {
                if (Shape == "FakeButtonMask")
                    high.Y = Math.Min(high.Y, GetLocalPosition(around, Control.WorldArea.Max).Y + MaxAboveButton);
                if (Control.Transform.Find(ViewLibrary.KeyHint)?.Rect is { WorldArea: var keyHint })
                {
                    var end = GetLocalPosition(around, new(keyHint.Max.X, keyHint.Min.Y)) + KeyHintMargin;
                    (low.Y, high.X) = (Math.Min(low.Y, end.Y), Math.Max(high.X, end.X));
                }
                if (FindMark(Control) is { } mark)
                    high = Vector2.Max(high, GetLocalPosition(around, mark.WorldArea.Max) + MarkMargin);
            }
            var window = around.Size / 2f - new Vector2(WindowMargin);
            // What a circle loses at the left edge, it also loses on the right, so that the control stays in the middle.
            if (Shape == "FakeCircleMask")
                high.X -= Math.Max(0f, -window.X - low.X);
            (low, high) = (Vector2.Clamp(low, -window, window), Vector2.Clamp(high, -window, window));
            size = high - low + new Vector2(Growth) * 2f;
            middle = (low + high) / 2f;
        }
        // Slows down towards the end.
        var open = MathF.Pow(1f - Math.Clamp(_time / ClosingTime, 0f, 1f), 2f);
        RectTransform.SizeDelta = Vector2.Lerp(size, whole, open);
        RectTransform.AnchoredPosition = Vector2.Lerp(middle, Vector2.Zero, open);
        SceneObject.GetComponent<Panel>()?.Radius = radius + Growth;
    }

    private static Vector2 GetLocalPosition(RectTransform around, Vector2 world)
    {
        var local = around.Transform.InverseTransformPoint(new Vector3(world, 0f));
        return new Vector2(local.X, local.Y) - around.Rect.Center;
    }

    private static RectTransform? FindMark(RectTransform control)
    {
        var ancestor = control.Transform.Parent;
        for (var level = 0; level < 2 && ancestor is not null; level++, ancestor = ancestor.Parent)
        {
            foreach (var name in Marks)
            {
                if (ancestor.Find(name) is { SceneObject.IsActive: true } mark)
                    return mark.Rect;
            }
        }
        return null;
    }
}

/// <summary>Keeps the character who explains a step inside the window, on the side of the control that has more room.</summary>
public sealed class LessonSpeaker : UITankoBase
{
    private const float Margin = 46f;
    private const float Gap = 60f;

    // A smaller margin, to leave as much room as possible for the rewards or the character in the middle.
    private const float AsideMargin = 16f;

    // The corner with the button that skips the tutorial, which the text must not cover.
    private static readonly Vector2 SkipCorner = new(370f, 144f);

    /// <summary>The preferred position in world coordinates.</summary>
    public Vector3 Position { get; set; }

    public RectTransform? Target { get; set; }

    /// <summary>Whether to move as far to the side as possible, since more than the control is highlighted.</summary>
    public bool IsAside { get; set; }

    protected override void OnEnable() => RectTransform.AnchoredPosition = LessonHole.OutOfSight;

    protected override void LateUpdate()
    {
        if (!Target.IsAlive())
        {
            RectTransform.AnchoredPosition = LessonHole.OutOfSight;
            return;
        }
        var around = RectTransform.Parent!;
        var half = RectTransform.Size / 2f;
        var window = around.Size / 2f - new Vector2(Margin) - half;
        var wanted = ToLocal(Position);
        var target = Target.WorldArea;
        var (left, right) = (ToLocal(new Vector3(target.Min, 0f)).X, ToLocal(new Vector3(target.Max, 0f)).X);
        var isRight = Math.Abs(left + right) < 1f ? wanted.X > 0f : left + right < 0f;
        var x = isRight ? Math.Max(wanted.X, right + Gap + half.X) : Math.Min(wanted.X, left - Gap - half.X);
        if (IsAside || LessonHole.IsWhole(Target.Size, around))
            x = isRight ? window.X + Margin - AsideMargin : AsideMargin - Margin - window.X;
        else
            x = Keep(x, window.X);
        var highest = x + half.X > around.Size.X / 2f - SkipCorner.X ? window.Y + Margin - SkipCorner.Y : window.Y;
        RectTransform.AnchoredPosition = new Vector2(x, Math.Min(Keep(wanted.Y, window.Y), highest));

        Vector2 ToLocal(Vector3 point)
        {
            var local = around.Transform.InverseTransformPoint(point);
            return new Vector2(local.X, local.Y) - around.Rect.Center;
        }
    }

    private static float Keep(float coordinate, float limit) => Math.Clamp(coordinate, -Math.Max(0f, limit), Math.Max(0f, limit));
}

/// <summary>Moves its object to the lower edge of a control, as close as possible to a position in world coordinates.</summary>
public sealed class LessonHand : UITankoBase
{
    // The size of the finger, to the side and downwards.
    private const float Reach = 130f;

    // On screens that can be clicked anywhere, the finger points at their button: at the end of the key hint, which is this far from the middle of
    // the window, and this far above its lower edge.
    private const float CaptionEnd = 320f;
    private const float ButtonHeight = 140f;

    public Vector3 Position { get; set; }

    public RectTransform? Target { get; set; }

    protected override void OnEnable() => RectTransform.AnchoredPosition = LessonHole.OutOfSight;

    protected override void LateUpdate()
    {
        if (!Target.IsAlive())
        {
            RectTransform.AnchoredPosition = LessonHole.OutOfSight;
            return;
        }
        var around = RectTransform.Parent!;
        // At the lower edge, so that the finger doesn't cover the text of the control.
        var control = Target.WorldArea;
        var worldPosition = new Vector3(Math.Clamp(Position.X, control.Min.X, control.Max.X), control.Min.Y, Position.Z);
        var local = around.Transform.InverseTransformPoint(worldPosition);
        var half = around.Size / 2f - new Vector2(Reach);
        RectTransform.AnchoredPosition = LessonHole.IsWhole(Target.Size, around)
            ? new Vector2(CaptionEnd, ButtonHeight - around.Size.Y / 2f)
            : Vector2.Clamp(new Vector2(local.X, local.Y) - around.Rect.Center, -half, half);
    }
}
