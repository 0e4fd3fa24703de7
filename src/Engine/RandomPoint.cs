using System.Numerics;

namespace Engine;

/// <summary>Random points for visual effects only. Matches have their own random numbers, so that they can be repeated.</summary>
public static class RandomPoint
{
    /// <summary>Returns a random point in the unit circle, evenly distributed.</summary>
    public static Vector2 InUnitCircle()
    {
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        return new Vector2(cosine, sine) * MathF.Sqrt(Random.Shared.NextSingle());
    }
}
