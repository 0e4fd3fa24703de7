using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>
/// Converts a line of points to triangles with soft edges, for drawing with <see cref="Ink.Stroke"/>. The stroke determines how round its ends and
/// corners are. The segments overlap only in tight corners, so that transparent lines look even. An instance can be reused without allocating.
/// </summary>
public sealed class StrokeBuilder
{
    // The maximum length of pointed corners, in radii. Sharper corners are cut off.
    private const float MaxTipLength = 2f;

    private readonly List<Vertex> _vertices = [];
    private readonly List<ushort> _indices = [];
    private readonly List<Vector2> _points = [];
    private readonly List<float> _lengths = [];

    public ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<ushort> Indices => CollectionsMarshal.AsSpan(_indices);

    /// <param name="points">The points of the line. Consecutive duplicates are ignored.</param>
    /// <param name="pixelSize">The size of a pixel in the units of the points, for the soft edge.</param>
    public void Build(ReadOnlySpan<Vector2> points, in Stroke stroke, float pixelSize)
    {
        _vertices.Clear();
        _indices.Clear();
        var isLoop = Measure(points, stroke.IsLoop);
        if (_points.Count < 2)
            return;

        var pen = new Pen(stroke, pixelSize * 0.5f, _lengths[^1]);
        var segments = isLoop ? _points.Count : _points.Count - 1;
        var along = Vector2.Normalize(_points[1] - _points[0]);
        var start = isLoop ? AddSide(_points[0], along, pen.At(0f)) : AddCap(_points[0], along, pen.At(0f), stroke.CapVertices, isEnd: false);
        for (var i = 1; i <= segments; i++)
        {
            var at = _points[i % _points.Count];
            var nib = pen.At(_lengths[i]);
            if (i == segments && !isLoop)
            {
                Connect(start, AddCap(at, along, nib, stroke.CapVertices, isEnd: true));
                return;
            }

            var next = Vector2.Normalize(_points[(i + 1) % _points.Count] - at);
            var room = Math.Min(_lengths[i] - _lengths[i - 1], i < segments ? _lengths[i + 1] - _lengths[i] : _lengths[1]);
            var (end, nextStart) = AddCorner(at, along, next, nib, stroke.CornerVertices, room);
            Connect(start, end);
            (start, along) = (nextStart, next);
        }

        // The corner that closes the loop also determines the start of the first segment.
        for (var side = 0; side < 2; side++)
            _vertices[side] = _vertices[side] with { Position = _vertices[start + side].Position };
    }

    /// <summary>Stores the distinct points and their distances along the line. Returns whether the line is a loop.</summary>
    private bool Measure(ReadOnlySpan<Vector2> points, bool isLoop)
    {
        _points.Clear();
        _lengths.Clear();
        foreach (var point in points)
        {
            if (_points.Count > 0 && Vector2.DistanceSquared(point, _points[^1]) < 1e-10f)
                continue;
            _lengths.Add(_points.Count == 0 ? 0f : _lengths[^1] + Vector2.Distance(point, _points[^1]));
            _points.Add(point);
        }
        if (isLoop && _points.Count > 1 && Vector2.DistanceSquared(_points[0], _points[^1]) < 1e-10f)
        {
            _points.RemoveAt(_points.Count - 1);
            _lengths.RemoveAt(_lengths.Count - 1);
        }
        if (!isLoop || _points.Count < 3)
            return false;
        _lengths.Add(_lengths[^1] + Vector2.Distance(_points[0], _points[^1]));
        return true;
    }

    /// <summary>Adds the vertices of the right and the left edge at a point. Returns the index of the first one.</summary>
    private int AddSide(Vector2 at, Vector2 along, in Nib nib)
    {
        var left = new Vector2(-along.Y, along.X) * nib.Radius;
        Add(at - left, -1f, nib);
        Add(at + left, 1f, nib);
        return _vertices.Count - 2;
    }

    /// <summary>Adds a half circle and then the edges. It has its own edge vertices, because the edge value must be constant along its rim.</summary>
    private int AddCap(Vector2 at, Vector2 along, in Nib nib, int detail, bool isEnd)
    {
        if (detail > 0)
        {
            var outward = isEnd ? along : -along;
            var start = new Vector2(outward.Y, -outward.X);
            var center = Add(at, 0f, nib);
            var previous = Add(at + start * nib.Radius, 1f, nib);
            for (var i = 1; i <= detail + 1; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI * i / (detail + 1));
                var rim = Add(at + (start * cos + outward * sin) * nib.Radius, 1f, nib);
                AddTriangle(center, previous, rim);
                previous = rim;
            }
        }
        return AddSide(at, along, nib);
    }

    /// <summary>Adds a corner. Returns the edges where the previous segment ends and where the next one starts.</summary>
    private (int End, int Start) AddCorner(Vector2 at, Vector2 along, Vector2 next, in Nib nib, int detail, float room)
    {
        var turn = along.X * next.Y - along.Y * next.X;
        var straight = Vector2.Dot(along, next);
        var half = (along + next) * 0.5f;
        if (MathF.Abs(turn) < 0.001f && straight > 0f)
        {
            var side = AddSide(at, Vector2.Normalize(half), nib);
            return (side, side);
        }

        // In a left turn, the left edge is the inner one.
        var inward = turn > 0f ? 1f : -1f;
        var innerLength = nib.Radius / Math.Max(half.Length(), 0.0001f);
        var fits = innerLength < room;
        var bisector = half.LengthSquared() > 1e-8f ? Vector2.Normalize(half) : along;
        var inner = fits ? at + new Vector2(-bisector.Y, bisector.X) * innerLength * inward : at;

        var from = new Vector2(along.Y, -along.X) * inward;
        var to = new Vector2(next.Y, -next.X) * inward;
        var (end, start) = (0, 0);
        if (fits)
        {
            end = AddEdges(inner, at + from * nib.Radius, inward, nib);
            start = AddEdges(inner, at + to * nib.Radius, inward, nib);
        }
        else
        {
            // The corner is too tight for a shared inner point, so the segments overlap a little.
            end = AddSide(at, along, nib);
            start = AddSide(at, next, nib);
        }

        var (outerEnd, outerStart) = inward > 0f ? (end, start) : (end + 1, start + 1);
        var hub = Add(inner, fits ? inward : 0f, nib);
        var angle = MathF.Acos(Math.Clamp(straight, -1f, 1f));
        var previous = outerEnd;
        if (detail == 0 && fits && innerLength < nib.Radius * MaxTipLength)
        {
            var tip = Add(at + at - inner, -inward, nib);
            AddTriangle(hub, previous, tip);
            previous = tip;
        }
        for (var i = 1; i <= detail + 1; i++)
        {
            var rim = outerStart;
            if (i <= detail)
            {
                var (sin, cos) = MathF.SinCos(angle * i / (detail + 1));
                rim = Add(at + (from * cos + along * sin) * nib.Radius, -inward, nib);
            }
            AddTriangle(hub, previous, rim);
            previous = rim;
        }
        return (end, start);
    }

    private int AddEdges(Vector2 inner, Vector2 outer, float inward, in Nib nib)
    {
        Add(inward > 0f ? outer : inner, -1f, nib);
        Add(inward > 0f ? inner : outer, 1f, nib);
        return _vertices.Count - 2;
    }

    /// <param name="side">-1 on the right edge, 1 on the left one, 0 in the middle.</param>
    private int Add(Vector2 position, float side, in Nib nib)
    {
        _vertices.Add(new Vertex(position, new Vector2(nib.Radius, nib.Radius * side), nib.Color));
        return _vertices.Count - 1;
    }

    private void Connect(int from, int to)
    {
        AddTriangle(from, from + 1, to + 1);
        AddTriangle(from, to + 1, to);
    }

    private void AddTriangle(int a, int b, int c)
    {
        _indices.Add((ushort)a);
        _indices.Add((ushort)b);
        _indices.Add((ushort)c);
    }

    private readonly record struct Nib(float Radius, Color32 Color);

    private readonly record struct Pen(Stroke Stroke, float Softness, float Length)
    {
        public Nib At(float distance)
        {
            var t = distance / Length;
            var width = Stroke.StartWidth + (Stroke.EndWidth - Stroke.StartWidth) * t;
            return new Nib(width * 0.5f + Softness, (Color32)Color.Lerp(Stroke.StartColor, Stroke.EndColor, t));
        }
    }
}
