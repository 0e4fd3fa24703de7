using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Game.Client.Widgets;

/// <summary>Places something on the border of its rectangle, in a direction from the middle.</summary>
public sealed class BorderedPositionWidget : UITankoBase
{
    public RectTransform? Target { get; set; }

    /// <summary>How much larger the border is than the rectangle, on both sides together.</summary>
    public float Offset { get; set; }

    /// <summary>Size of what stands in the lower left corner, which is passed on the inner side.</summary>
    public Vector2 LowerLeft { get; set; }

    /// <summary>The same on the right.</summary>
    public Vector2 LowerRight { get; set; }

    [Authored(false)]
    public Vector2 NormalizedPosition
    {
        get;
        set
        {
            field = value;
            Place(value.Length() > 0f ? Vector2.Normalize(value) : value);
        }
    }

    private void Place(Vector2 direction)
    {
        if (Target is null)
            return;
        var half = (RectTransform.Size + new Vector2(Offset)) * 0.5f;
        var distance = Math.Min(
            direction.X == 0f ? half.Y : half.X / Math.Abs(direction.X),
            direction.Y == 0f ? half.X : half.Y / Math.Abs(direction.Y));
        if (direction.Y < 0f && direction.X != 0f)
        {
            var corner = half - (direction.X < 0f ? LowerLeft : LowerRight);
            distance = Math.Min(distance, Math.Max(corner.X / Math.Abs(direction.X), corner.Y / -direction.Y));
        }
        Target.AnchoredPosition = direction * distance;
    }
}
