using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace KrobleView.MatchView;

/// <summary>Toys that are after the same player stand on each other. They are seen a little apart, so that none is hidden.</summary>
internal static class ToyCrowd
{
    /// <summary>Nobody aims at a toy that is further from where it is seen.</summary>
    internal const float Most = 0.35f;

    // Shares of a second: they make way at once, and go back slowly.
    private const float PushRate = 8f;
    private const float ReturnRate = 1f;

    // Lower ones cover the bodies of those behind them, but leave their faces free.
    private static readonly Vector2 Room = new(0.8f, 0.5f);

    private static readonly List<Vector2> Places = [];

    /// <summary>Once per drawn frame.</summary>
    public static void Spread(List<EnemyView> toys, float seconds)
    {
        Places.Clear();
        foreach (var toy in toys)
        {
            toy.Apart *= 1f - Math.Min(ReturnRate * seconds, 1f);
            Places.Add(toy.Model is { IsDead: false } ? toy.SeenAt : new Vector2(float.NaN));
        }
        var places = CollectionsMarshal.AsSpan(Places);
        var share = Math.Min(PushRate * seconds, 1f) * 0.5f;
        for (var i = 1; i < places.Length; i++)
        {
            for (var j = 0; j < i; j++)
            {
                var way = (places[i] - places[j]) / Room;
                var distance = way.Length();
                // Also false for those that aren't there.
                if (!(distance < 1f))
                    continue;
                var push = (distance > 0.01f ? way / distance : Vector2.UnitX) * (1f - distance) * share * Room;
                toys[i].Apart = Limit(toys[i].Apart + push);
                toys[j].Apart = Limit(toys[j].Apart - push);
            }
        }
    }

    private static Vector2 Limit(Vector2 way) => way.LengthSquared() > Most * Most ? Vector2.Normalize(way) * Most : way;
}
