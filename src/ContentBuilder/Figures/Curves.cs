/*
 * Turns keys into cubic curves: one for each span of positive length, and a constant one from the
 * last key on. Create picks the speeds at both ends of a span by the easing, then solves the cubic
 * from them. Flow derives a key's speed from the spans on both sides, so that neighbouring curves
 * meet without a kink.
 */
using System.Numerics;
using Formats.Skeletons;

namespace ContentBuilder.Figures;

/// <summary>Converts keys into cubic curves, so that the game needn't know about easing.</summary>
internal static class Curves
{
    public static CurveData[] Create(Key[] keys, Ease ease, TrackChannel channel, bool isLoop)
    {
        var curves = new List<CurveData>(keys.Length);
        for (var i = 0; i + 1 < keys.Length; i++)
        {
            var span = keys[i + 1].Time - keys[i].Time;
            // Keys at the same time would divide by zero. Without a curve between them, the value
            // jumps to the later key.
            if (span <= 0f)
                continue;
            var speed = (keys[i + 1].Value - keys[i].Value) / span;
            var (from, to) = ease switch
            {
                Ease.Linear => (speed, speed),
                Ease.Fall => Fall(speed, channel),
                Ease.Step => default,
                _ => (Flow(keys, i, isLoop), Flow(keys, i + 1, isLoop)),
            };
            // Solves value + from * t + bend * t² + twist * t³ to reach the next key with the
            // speed "to". Speed 10 with ends 0 and 20 gives bend 10 / span and twist 0, a
            // parabola.
            var (bend, twist) = ((3f * speed - 2f * from - to) / span, (from + to - 2f * speed) / (span * span));
            curves.Add(ease == Ease.Step ? Still(keys[i]) : new CurveData(keys[i].Time, keys[i].Value, from, bend, twist));
        }
        curves.Add(Still(keys[^1]));
        return [.. curves];
    }

    private static CurveData Still(Key key) => new(key.Time, key.Value, default, default, default);

    private static (Vector2 From, Vector2 To) Fall(Vector2 speed, TrackChannel channel)
    {
        if (channel != TrackChannel.Move)
            return (default, speed * 2f);
        var (still, fast) = (speed with { Y = 0f }, speed with { Y = speed.Y * 2f });
        return speed.Y < 0f ? (still, fast) : (fast, still);
    }

    /// <summary>Returns the speed at a key. It is 0 where the direction changes, and never so high that the movement would overshoot.</summary>
    private static Vector2 Flow(Key[] keys, int index, bool isLoop)
    {
        var last = keys.Length - 1;
        var isEdge = index == 0 || index == last;
        // Some loops end with another value than they start with, and jump.
        if (last < 2 || (isEdge && (!isLoop || keys[0].Value != keys[last].Value)))
            return default;
        // At the edge of a loop, the last and the first span are neighbours, so both ends get the
        // same speed.
        var before = isEdge ? Speed(keys[last - 1], keys[last]) : Speed(keys[index - 1], keys[index]);
        var after = isEdge ? Speed(keys[0], keys[1]) : Speed(keys[index], keys[index + 1]);
        return new Vector2(Mean(before.X, after.X), Mean(before.Y, after.Y));

        static Vector2 Speed(Key a, Key b) => b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : default;

        // The harmonic mean stays below twice the smaller speed: 2 and 6 give 3, while 2 and -6
        // give 0.
        static float Mean(float a, float b) => a * b <= 0f ? 0f : 2f * a * b / (a + b);
    }
}
