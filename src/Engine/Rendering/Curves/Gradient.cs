/*
 * Keeps colour keys sorted by time and blends the two keys around the requested time; outside the
 * keys the nearest one holds, and without keys the result is white.
 */
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Immutable colours over a time from 0 to 1, interpolated between the keys.</summary>
public sealed class Gradient
{
    private readonly (float Time, Color Color)[] _keys;

    public Gradient(params ReadOnlySpan<(float Time, Color Color)> keys)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    public Color Evaluate(float time)
    {
        if (_keys.Length == 0)
            return Color.White;
        var next = 0;
        // Passing keys of equal time leaves from.Time below to.Time, so the division below can't
        // be by zero. With keys at 0.2 and 0.6, time 0.3 blends a quarter of the way.
        while (next < _keys.Length && _keys[next].Time <= time)
            next++;
        if (next == 0)
            return _keys[0].Color;
        if (next == _keys.Length)
            return _keys[^1].Color;
        var (from, to) = (_keys[next - 1], _keys[next]);
        return Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
    }
}
