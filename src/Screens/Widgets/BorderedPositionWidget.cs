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

    /// <summary>What the target may not cover: it stays on their inner side. Those that are hidden don't count.</summary>
    public List<RectTransform> Obstacles { get; set; } = [];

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
        if (Obstacles.Count > 0)
            distance = Math.Min(distance, GetWayToObstacle(direction));
        Target.AnchoredPosition = direction * distance;
    }

    private float GetWayToObstacle(Vector2 direction)
    {
        var border = RectTransform.WorldArea;
        var unit = border.Width / RectTransform.Size.X;
        var (center, room) = (border.Center, Target!.Size * 0.5f * unit);
        var least = float.MaxValue;
        foreach (var obstacle in Obstacles)
        {
            if (!obstacle.SceneObject.IsActive)
                continue;
            var area = obstacle.WorldArea;
            var (near, far) = (area.Min - room - center, area.Max + room - center);
            var (entersX, leavesX) = Cross(near.X, far.X, direction.X);
            var (entersY, leavesY) = Cross(near.Y, far.Y, direction.Y);
            var enters = Math.Max(entersX, entersY);
            if (enters > 0f && enters < Math.Min(leavesX, leavesY))
                least = Math.Min(least, enters);
        }
        return least / unit;
    }

    /// <summary>Where a way from 0 is between two lines.</summary>
    private static (float Enters, float Leaves) Cross(float near, float far, float direction) => direction switch
    {
        0f => near < 0f && far > 0f ? (float.MinValue, float.MaxValue) : (float.MaxValue, float.MinValue),
        > 0f => (near / direction, far / direction),
        _ => (far / direction, near / direction),
    };
}
