/*
 * Gives grid positions and offsets as an immutable pair of integers, with unit directions and
 * arithmetic that works on each component separately. Equality goes by value: the operators and
 * the object overload all end in the typed Equals.
 */
namespace Game.Common.Base;

public readonly struct Vector2Int(int x, int y) : IEquatable<Vector2Int>
{
    public readonly int x = x;
    public readonly int y = y;

    public static Vector2Int up => new(0, 1);

    public static Vector2Int down => new(0, -1);

    public static Vector2Int left => new(-1, 0);

    public static Vector2Int right => new(1, 0);

    public static implicit operator Vector2(Vector2Int v) => new(v.x, v.y);

    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);

    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.x - b.x, a.y - b.y);

    public static Vector2Int operator *(Vector2Int a, Vector2Int b) => new(a.x * b.x, a.y * b.y);

    public static Vector2Int operator *(Vector2Int a, int b) => new(a.x * b, a.y * b);

    public static bool operator ==(Vector2Int a, Vector2Int b) => a.Equals(b);

    public static bool operator !=(Vector2Int a, Vector2Int b) => !a.Equals(b);

    public bool Equals(Vector2Int other) => x == other.x && y == other.y;

    public override bool Equals(object? obj) => obj is Vector2Int other && Equals(other);

    /// <summary>
    /// Equal vectors get equal hashes, but different ones can collide: (4, 0) and (0, 1) both give
    /// 4, and Equals tells them apart.
    /// </summary>
    public override int GetHashCode() => x ^ (y << 2);

    public override string ToString() => $"({x}, {y})";
}
