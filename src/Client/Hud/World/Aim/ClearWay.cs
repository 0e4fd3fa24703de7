using Game.Client.Fight.Actors;
using Game.Common.Entities;
using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.World;

/// <summary>How far bullets get: what is solid stops them.</summary>
internal sealed class ClearWay(IEntity viewer)
{
    private Vector2[][]? _outlines;

    /// <param name="from">On the ground.</param>
    /// <param name="way">One unit long.</param>
    /// <param name="length">How far they could get.</param>
    public float Measure(Vector2 from, Vector2 way, float length)
    {
        // They stand for the whole match, and come before anybody can aim.
        _outlines ??= [.. viewer.GetAll<Obstacle>().Select(static obstacle => obstacle.Polygon.Transform(obstacle.Position).Points)];
        foreach (var outline in _outlines)
        {
            var before = outline[^1];
            foreach (var corner in outline)
            {
                var (edge, offset) = (corner - before, before - from);
                var slope = Cross(way, edge);
                if (slope != 0f && Cross(offset, way) / slope is >= 0f and <= 1f && Cross(offset, edge) / slope is >= 0f and var distance && distance < length)
                    length = distance;
                before = corner;
            }
        }
        return length;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.x * b.y - a.y * b.x;
}
