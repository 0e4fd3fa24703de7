/*
 * Provides the vector arithmetic that the shapes build on, with lower-case members and mutable
 * fields. Operators return new values, while Normalize and Scale change the vector in place.
 * Lengths go through Mathf.Sqrt, and Angle and Rotate combine these basics with the helpers in
 * Mathf and ExtensionVector2.
 */
namespace Game.Common.Base;

/// <summary>A point or direction in the plane, y up. <c>==</c> has a tolerance, <see cref="Equals(Vector2)"/> and the hash code are exact.</summary>
public struct Vector2 : IEquatable<Vector2>
{
    // The square of 0.00001 in single precision. The literal 1e-10f would be one step larger.
    private const float EqualityBound = 9.9999994e-11f;

    /// <summary>
    /// Vectors of this length or shorter count as having no direction.
    /// </summary>
    private const float NormalizationBound = 0.00001f;

    public float x;
    public float y;

    public Vector2(float x, float y)
    {
        this.x = x;
        this.y = y;
    }

    public static Vector2 zero => default;

    public static Vector2 one => new(1f, 1f);

    public static Vector2 up => new(0f, 1f);

    public static Vector2 down => new(0f, -1f);

    public static Vector2 left => new(-1f, 0f);

    public static Vector2 right => new(1f, 0f);

    public readonly float magnitude => Mathf.Sqrt(x * x + y * y);

    public readonly float sqrMagnitude => x * x + y * y;

    public readonly Vector2 normalized
    {
        get
        {
            // Normalize overwrites its target, so it works on a copy here.
            var copy = this;
            copy.Normalize();
            return copy;
        }
    }

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);

    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);

    public static Vector2 operator -(Vector2 a) => new(-a.x, -a.y);

    /// <summary>
    /// Multiplies by component; for the scalar product use Dot.
    /// </summary>
    public static Vector2 operator *(Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);

    public static Vector2 operator /(Vector2 a, Vector2 b) => new(a.x / b.x, a.y / b.y);

    public static Vector2 operator *(Vector2 a, float d) => new(a.x * d, a.y * d);

    public static Vector2 operator *(float d, Vector2 a) => new(a.x * d, a.y * d);

    public static Vector2 operator /(Vector2 a, float d) => new(a.x / d, a.y / d);

    /// <summary>
    /// Compares the squared distance, which saves a root. The tolerance makes this non-transitive:
    /// x values of 0, 0.000008 and 0.000016 are equal pairwise in sequence, yet the first and last
    /// differ.
    /// </summary>
    public static bool operator ==(Vector2 lhs, Vector2 rhs) => SqrMagnitude(lhs - rhs) < EqualityBound;

    public static bool operator !=(Vector2 lhs, Vector2 rhs) => !(lhs == rhs);

    public static float SqrMagnitude(Vector2 a) => a.x * a.x + a.y * a.y;

    public static float Dot(Vector2 lhs, Vector2 rhs) => lhs.x * rhs.x + lhs.y * rhs.y;

    public static float Distance(Vector2 a, Vector2 b) => (a - b).magnitude;

    /// <summary>Returns the unsigned angle in degrees, or 90 if one of the vectors is too short to have a direction.</summary>
    public static float Angle(Vector2 from, Vector2 to) =>
        Mathf.Acos(Mathf.Clamp(Dot(from.normalized, to.normalized), -1f, 1f)) * Mathf.Rad2Deg;

    /// <summary>Rotates counter-clockwise for positive angles.</summary>
    public static Vector2 Rotate(Vector2 vector2, float degrees) => vector2.RotateInRadians(degrees * Mathf.Deg2Rad);

    public readonly float SqrMagnitude() => x * x + y * y;

    public void Normalize()
    {
        var length = magnitude;
        // Avoids dividing by zero: (3, 4) has length 5 and becomes (0.6, 0.8), but a tiny vector
        // becomes zero. A NaN length fails the comparison and gives zero as well.
        this = length > NormalizationBound ? this / length : zero;
    }

    public void Scale(Vector2 scale)
    {
        x *= scale.x;
        y *= scale.y;
    }

    /// <summary>
    /// Unlike the operator, this treats NaN as equal to NaN, so such a vector can still be found as
    /// a dictionary key.
    /// </summary>
    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);

    public override readonly bool Equals(object? obj) => obj is Vector2 other && Equals(other);

    /// <summary>
    /// FloatHash gives both zeros the same hash, as Equals requires. Shifting y keeps equal
    /// components from cancelling out and makes (1, 2) and (2, 1) hash differently.
    /// </summary>
    public override readonly int GetHashCode() => FloatHash.Of(x) ^ (FloatHash.Of(y) << 2);

    public override readonly string ToString() => $"({x}, {y})";
}
