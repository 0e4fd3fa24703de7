using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;

namespace Game.Client.Widgets;

/// <summary>Places a target on the border of its rectangle, in a direction from the center.</summary>
public sealed class BorderedPositionWidget : UITankoBase
{
    /// <summary>The penalty factor for places off the border, where the target looks like a part of the picture.</summary>
    private const float InnerCost = 2f;

    // In seconds. Obstacles are checked regularly, because lists grow and texts change.
    private const float CheckInterval = 0.25f;

    private (Vector2 Target, Vector2 Own) _placedSizes;
    private float _nextCheck;

    public RectTransform? Target { get; set; }

    /// <summary>How much larger than the rectangle the border is, as the sum of both sides.</summary>
    public float Offset { get; set; }

    /// <summary>Whether the whole target stays within the border, not only its center.</summary>
    public bool IsInside { get; set; }

    /// <summary>
    /// Rectangles that the target must not cover; hidden ones are ignored. It moves along the border, or towards the center if that is much closer.
    /// </summary>
    public List<RectTransform> Obstacles { get; set; } = [];

    /// <summary>The minimum distance to the obstacles.</summary>
    public float Gap { get; set; }

    [Authored(false)]
    public Vector2 NormalizedPosition
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    /// <summary>Places the target again if it, the border or an obstacle may have changed, although the direction is the same.</summary>
    protected override void LateUpdate()
    {
        if (Target is { SceneObject.IsActive: true }
            && (_placedSizes != (Target.Size, RectTransform.Size) || (Obstacles.Count > 0 && Time.UnscaledNow >= _nextCheck)))
        {
            Place();
        }
    }

    private void Place()
    {
        if (Target is not { SceneObject.IsActive: true })
        {
            _placedSizes = default;
            return;
        }
        (_placedSizes, _nextCheck) = ((Target.Size, RectTransform.Size), Time.UnscaledNow + CheckInterval);
        var direction = NormalizedPosition.Length() > 0f ? Vector2.Normalize(NormalizedPosition) : NormalizedPosition;
        var half = (RectTransform.Size + new Vector2(Offset) - (IsInside ? Target.Size : default)) * 0.5f;
        var distance = Math.Min(
            direction.X == 0f ? half.Y : half.X / Math.Abs(direction.X),
            direction.Y == 0f ? half.X : half.Y / Math.Abs(direction.Y));
        Target.AnchoredPosition = Obstacles.Count == 0 ? direction * distance : FindFreePosition(direction * distance, half);
    }

    private Vector2 FindFreePosition(Vector2 wanted, Vector2 half)
    {
        var border = RectTransform.WorldArea;
        var unit = border.Width / RectTransform.Size.X;
        var room = Target!.Size * 0.5f + new Vector2(Gap);
        Span<Rect> taken = stackalloc Rect[Obstacles.Count];
        var count = 0;
        foreach (var obstacle in Obstacles)
        {
            if (!obstacle.SceneObject.IsActive || obstacle.Size is { X: <= 0f } or { Y: <= 0f })
                continue;
            var area = obstacle.WorldArea;
            taken[count++] = Rect.FromMinMax((area.Min - border.Center) / unit - room, (area.Max - border.Center) / unit + room);
        }
        taken = taken[..count];
        if (IsFree(wanted, taken))
            return wanted;
        // The closest free place touches one of the obstacles.
        var (best, least) = (wanted, float.MaxValue);
        foreach (var area in taken)
        {
            Try(wanted * GetEntry(wanted, area), taken, InnerCost);
            for (var side = -1; side <= 1; side += 2)
            {
                Try(new Vector2(area.Min.X, side * half.Y), taken);
                Try(new Vector2(area.Max.X, side * half.Y), taken);
                Try(new Vector2(side * half.X, area.Min.Y), taken);
                Try(new Vector2(side * half.X, area.Max.Y), taken);
            }
        }
        return best;

        void Try(Vector2 position, ReadOnlySpan<Rect> taken, float cost = 1f)
        {
            var distance = Vector2.Distance(position, wanted) * cost;
            if (distance < least && Math.Abs(position.X) <= half.X && Math.Abs(position.Y) <= half.Y && IsFree(position, taken))
                (best, least) = (position, distance);
        }
    }

    /// <summary>Returns how far from the center a movement enters the area, as a share of the whole movement from 0 to 1.</summary>
    private static float GetEntry(Vector2 displacement, Rect area) =>
        Math.Clamp(Math.Max(GetEntry(displacement.X, area.Min.X, area.Max.X), GetEntry(displacement.Y, area.Min.Y, area.Max.Y)), 0f, 1f);

    private static float GetEntry(float displacement, float min, float max) => displacement == 0f ? 0f : (displacement > 0f ? min : max) / displacement;

    private static bool IsFree(Vector2 position, ReadOnlySpan<Rect> taken)
    {
        // A position at the edge of an obstacle is free, despite rounding errors.
        const float Tolerance = 0.01f;
        foreach (var area in taken)
        {
            if (position.X > area.Min.X + Tolerance && position.X < area.Max.X - Tolerance
                && position.Y > area.Min.Y + Tolerance && position.Y < area.Max.Y - Tolerance)
            {
                return false;
            }
        }
        return true;
    }
}
