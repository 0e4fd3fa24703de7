using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>The corners of boxes and discs that are sharp at every size, for <see cref="Ink.Corner"/>.</summary>
public static class RoundBox
{
    /// <summary>Four quads.</summary>
    public const int VertexCount = 16;

    /// <summary>A part of the radius, as the ink wants it.</summary>
    public static byte Share(float share) => (byte)Math.Clamp(share * 255f + 0.5f, 1f, 255f);

    /// <param name="vertices">Gets four quarters, each seen from the circle in its corner.</param>
    /// <param name="area">The box.</param>
    /// <param name="radius">Of its corners; half of its size makes a disc.</param>
    /// <param name="bottom">The colour at the bottom.</param>
    /// <param name="top">The colour at the top.</param>
    /// <param name="parameters">For the ink: red makes it a ring, green blurs it.</param>
    /// <param name="margin">What is drawn around it, for soft edges.</param>
    public static void Write(
        Span<UiVertex> vertices, in Rect area, float radius, Color32 bottom, Color32 top, Color32 parameters = default, float margin = 1f)
    {
        var center = area.Center;
        var half = area.Size * 0.5f;
        var middle = new Color32(Mean(bottom.R, top.R), Mean(bottom.G, top.G), Mean(bottom.B, top.B), Mean(bottom.A, top.A));
        for (var quarter = 0; quarter < 4; quarter++)
        {
            var side = new Vector2(quarter is 0 or 1 ? -1f : 1f, quarter is 0 or 3 ? -1f : 1f);
            // From the middle of the box to beyond its corner.
            var far = center + side * (half + new Vector2(margin));
            var (min, max) = (Vector2.Min(center, far), Vector2.Max(center, far));
            var quad = vertices[(quarter * 4)..];
            quad[0] = At(min);
            quad[1] = At(new Vector2(min.X, max.Y));
            quad[2] = At(max);
            quad[3] = At(new Vector2(max.X, min.Y));

            UiVertex At(Vector2 position)
            {
                var inCorner = ((position - center) * side - (half - new Vector2(radius))) / radius;
                var color = position.Y == center.Y ? middle : position.Y < center.Y ? bottom : top;
                return new UiVertex(position, inCorner, color) { Dark = parameters };
            }
        }

        static byte Mean(byte a, byte b) => (byte)((a + b) / 2);
    }
}
