using System.Numerics;
using Engine;

namespace KrobleView;

/// <summary>Between the vectors of the match and those of the scene.</summary>
public static class Extensions
{
    public static Quaternion DirectionToRotation(this Vector2 direction) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));

    public static Vector2 ToVellum(this Game.Common.Base.Vector2 vector) => new(vector.x, vector.y);

    public static Game.Common.Base.Vector2 FromVellum(this Vector2 vector) => new(vector.X, vector.Y);

    public static Game.Common.Base.Vector2 FromVellum(this Vector3 vector) => new(vector.X, vector.Y);

    public static Vector2 Position2d(this Transform transform) => new(transform.Position.X, transform.Position.Y);
}
