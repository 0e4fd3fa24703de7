using System.Numerics;
using Engine;

namespace KrobleView;

/// <summary>Converts vectors between the match and the scene, and turns transforms.</summary>
public static class Extensions
{
    public static Quaternion DirectionToRotation(this Vector2 direction) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));

    /// <summary>Turns an object that is drawn pointing right. When it points left, it is mirrored so that it isn't upside down.</summary>
    public static void PointTo(this Transform transform, Vector2 direction)
    {
        transform.LocalRotation = direction.DirectionToRotation();
        transform.LocalScale = new Vector3(1f, direction.X < 0f ? -1f : 1f, 1f);
    }

    public static Vector2 ToVellum(this Game.Common.Base.Vector2 vector) => new(vector.x, vector.y);

    public static Game.Common.Base.Vector2 FromVellum(this Vector2 vector) => new(vector.X, vector.Y);

    public static Game.Common.Base.Vector2 FromVellum(this Vector3 vector) => new(vector.X, vector.Y);

    public static Vector2 Position2d(this Transform transform) => new(transform.Position.X, transform.Position.Y);
}
