using System.Numerics;
using KrobleView.Utils;

namespace KrobleView.MatchView;

/// <summary>The shape of a weapon's range, pointing right: a sector, or a strip for straight shots.</summary>
public sealed class AimCone : BaseShape
{
    private const float StripHalf = 0.15f;
    private const float FullCircle = 360f;

    private float _radius;
    private bool _isCone;
    private int[] _fan = [];

    /// <summary>The current range.</summary>
    public float Radius
    {
        get => _radius;
        set
        {
            if (Math.Abs(value - _radius) <= 0.000001f * Math.Max(1f, Math.Abs(value)))
                return;
            _radius = value;
            SetDirty();
        }
    }

    /// <summary>The maximum range.</summary>
    public float BasicRadius { get; private set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; private set; }

    public int CircleSegments { get; private set; } = 20;

    /// <summary>How far shots get at each corner, counter-clockwise. Strips use only the first one. Empty if obstacles don't stop shots.</summary>
    public float[] Reaches { get; private set; } = [];

    public void StopAt(float[] reaches)
    {
        Reaches = reaches;
        SetDirty();
    }

    public void Setup(float currentRadius, float baseRadius, float angle, bool isCone, int circleSegments)
    {
        _radius = currentRadius;
        BasicRadius = baseRadius;
        Angle = angle;
        _isCone = isCone;
        CircleSegments = circleSegments;
        SetDirty();
        CalculateShape();
        Calculate();
    }

    protected override ReadOnlySpan<int> GetTriangles(IReadOnlyList<Vector2> points)
    {
        if (!_isCone)
            return base.GetTriangles(points);
        var count = points.Count - 2;
        if (_fan.Length != count * 3)
            _fan = [.. Enumerable.Range(1, count).SelectMany(static i => new[] { 0, i, i + 1 })];
        return _fan;
    }

    protected override void CalculateShape()
    {
        if (Polygon is not { } points)
            return;
        points.Clear();
        if (!_isCone)
        {
            var length = Cut(0);
            points.AddRange([new(length, -StripHalf), new(length, StripHalf), new(0f, StripHalf), new(0f, -StripHalf)]);
            return;
        }
        // A full circle needs no lines to its middle.
        var isFull = Angle >= FullCircle;
        if (!isFull)
            points.Add(Vector2.Zero);
        for (var i = isFull ? 1 : 0; i <= CircleSegments; i++)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Angle * ((float)i / CircleSegments - 0.5f)));
            points.Add(new Vector2(cos, sin) * Cut(i));
        }
    }

    private float Cut(int corner) => corner < Reaches.Length ? Math.Min(_radius, Reaches[corner]) : _radius;
}
