namespace Game.Common.Base;

public struct Circle(Vector2 center, float radius) : IEquatable<Circle>
{
    public Vector2 Center = center;
    public float Radius = radius;

    public static bool operator ==(Circle a, Circle b) => a.Equals(b);

    public static bool operator !=(Circle a, Circle b) => !a.Equals(b);

    /// <summary>Whether the circles overlap; touching isn't enough.</summary>
    public readonly bool IntersectsCircle(Circle otherCircle) =>
        Vector2.Distance(Center, otherCircle.Center) < Radius + otherCircle.Radius;

    /// <summary>Whether this circle overlaps a sector of the other one, which spans the angle in degrees around the direction.</summary>
    public readonly bool IntersectsSector(Circle sectorCircle, Vector2 direction, float angle)
    {
        if (!IntersectsCircle(sectorCircle))
            return false;
        var distance = Vector2.Distance(Center, sectorCircle.Center);
        if (distance < Radius)
            return true;
        var spread = Mathf.Asin(Radius / distance) * Mathf.Rad2Deg;
        return Vector2.Angle(Center - sectorCircle.Center, direction) < spread + angle * 0.5f;
    }

    /// <summary>Returns a random point. Points are denser near the centre, because their distance from it is distributed uniformly.</summary>
    public readonly Vector2 GetRndPointInside(Rnd rnd)
    {
        var point = new Vector2(Radius * rnd.Value, 0f);
        return Center + Vector2.Rotate(point, rnd.Value * 360f);
    }

    public readonly bool Equals(Circle other) => Center.Equals(other.Center) && Radius.Equals(other.Radius);

    public override readonly bool Equals(object? obj) => obj is Circle other && Equals(other);

    public override readonly int GetHashCode() => (Center.GetHashCode() * 397) ^ FloatHash.Of(Radius);

    public override readonly string ToString() => $"Circle({Center}, {Radius})";
}
