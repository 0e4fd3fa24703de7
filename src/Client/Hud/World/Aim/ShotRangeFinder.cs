using Game.Client.Fight.Actors;
using Game.Common.Entities;
using Vector2 = Game.Common.Base.Vector2;

namespace Client.Hud.World;

/// <summary>Measures how far bullets fly before an obstacle stops them.</summary>
internal sealed class ShotRangeFinder(IEntity viewer)
{
    private Vector2[][]? _outlines;

    /// <param name="from">The start, on the ground.</param>
    /// <param name="direction">The direction, with a length of 1.</param>
    /// <param name="length">The maximum distance.</param>
    public float Measure(Vector2 from, Vector2 direction, float length)
    {
        // Obstacles stay the same for the whole match, and exist before anybody can aim.
        _outlines ??= [.. viewer.GetAll<Obstacle>().Select(static obstacle => obstacle.Polygon.Transform(obstacle.Position).Points)];
        foreach (var outline in _outlines)
        {
            var previousCorner = outline[^1];
            foreach (var corner in outline)
            {
                var (edge, offset) = (corner - previousCorner, previousCorner - from);
                var slope = Cross(direction, edge);
                if (slope != 0f
                    && Cross(offset, direction) / slope is >= 0f and <= 1f
                    && Cross(offset, edge) / slope is >= 0f and var distance && distance < length)
                {
                    length = distance;
                }
                previousCorner = corner;
            }
        }
        return length;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.x * b.y - a.y * b.x;
}
