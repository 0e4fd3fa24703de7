using System.Numerics;

namespace Engine;

/// <summary>Chance for what is only seen; matches draw from their own source, so that they can be repeated.</summary>
public static class RandomPoint
{
    /// <summary>Any point at most 1 away from the middle, all equally likely.</summary>
    public static Vector2 InUnitCircle()
    {
        var (sine, cosine) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        return new Vector2(cosine, sine) * MathF.Sqrt(Random.Shared.NextSingle());
    }
}
