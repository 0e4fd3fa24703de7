/*
 * Tracks a position on a polyline by the distance travelled from its first point. The constructor
 * sums up the segment lengths once, and Shift uses them to turn a distance into a segment and a
 * position. Move stores that result, while GetShiftedFromCurrent only returns the position.
 */
namespace Game.Common.Fight.Helpers;

/// <summary>Moves a point along a path of line segments.</summary>
public sealed class LineSegmentPathTracker
{
    private readonly Vector2[] _points;

    // The distances of the points from the first one, along the path.
    private readonly float[] _dists;

    public LineSegmentPathTracker(Vector2[] points)
    {
        if (points is null or { Length: 0 })
            throw new ArgumentException("A path needs points", nameof(points));
        // The array isn't copied, so its points must not change later: the distances would no
        // longer match.
        _points = points;
        _dists = new float[points.Length];
        for (var i = 1; i < points.Length; i++)
            _dists[i] = _dists[i - 1] + (points[i] - points[i - 1]).magnitude;
        CurrentPosition = points[0];
    }

    public float TotalDistance => _dists[^1];

    public int CurrentSegment { get; private set; }

    public float CurrentDistance { get; private set; }

    public Vector2 CurrentPosition { get; private set; }

    /// <summary>
    /// A path without length reports 0 instead of dividing by 0.
    /// </summary>
    public float Progress => Mathf.Approximately(TotalDistance, 0f) ? 0f : CurrentDistance / TotalDistance;

    public Vector2 Move(float delta)
    {
        (CurrentDistance, CurrentSegment, CurrentPosition) = Shift(delta);
        return CurrentPosition;
    }

    /// <summary>Returns the position after a move, without moving the point.</summary>
    public Vector2 GetShiftedFromCurrent(float delta) => Shift(delta).Position;

    /// <summary>
    /// For points (0,0), (3,0), (3,4) the distances are 0, 3, 7. Moving 5 from the start passes 3,
    /// so segment 1 is chosen and the position is (3,2).
    /// </summary>
    private (float Distance, int Segment, Vector2 Position) Shift(float delta)
    {
        var distance = Mathf.Clamp(CurrentDistance + delta, 0f, TotalDistance);
        var segment = CurrentSegment;
        if (delta > 0f)
        {
            while (segment < _points.Length - 1 && distance > _dists[segment + 1])
                segment++;
        }
        else
        {
            while (segment > 0 && distance <= _dists[segment])
                segment--;
        }
        // A path of one point has no next point to interpolate towards.
        return (distance, segment, segment == _points.Length - 1
            ? _points[segment]
            : _points[segment] + (_points[segment + 1] - _points[segment]).normalized * (distance - _dists[segment]));
    }
}
