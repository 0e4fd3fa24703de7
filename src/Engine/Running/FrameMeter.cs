using System.Diagnostics;

namespace Engine.Running;

/// <summary>Measures the time and memory that frames cost, by component class. For benchmarks, because measuring takes time itself.</summary>
/// <example><code>
/// using var meter = new FrameMeter();
/// host.Step(0.016f);
/// var mostExpensive = meter.Costs.MaxBy(cost => cost.Time);
/// </code></example>
public sealed class FrameMeter : IDisposable
{
    // Large enough for all classes, so that measuring allocates nothing itself.
    private readonly Dictionary<(Type Component, FramePhase? Phase), (long Ticks, long Bytes)> _sums = new(256);
    private (long Ticks, long Bytes) _inner;

    private readonly Func<TimeSpan> _getTime;
    private TimeSpan _graphicsStart;
    private int _graphicsDepth;

    /// <param name="getTime">The clock for <see cref="Graphics"/>, such as the processor time of this thread. The default is real time.</param>
    public FrameMeter(Func<TimeSpan>? getTime = null)
    {
        _getTime = getTime ?? (static () => Stopwatch.GetElapsedTime(0));
        Current = this;
    }

    /// <summary>The time spent in the graphics library, which includes the drawing itself if there is no graphics card.</summary>
    public TimeSpan Graphics { get; private set; }

    /// <summary>The costs of each hook of each class, without the components that are called within it.</summary>
    public IEnumerable<(string Part, TimeSpan Time, long Bytes)> Costs => _sums.Select(static sum =>
        ($"{sum.Key.Component.Name}.{sum.Key.Phase?.ToString() ?? "Draw"}", Stopwatch.GetElapsedTime(0, sum.Value.Ticks), sum.Value.Bytes));

    internal static FrameMeter? Current { get; private set; }

    public void Dispose() => Current = null;

    internal void BeginGraphics()
    {
        if (_graphicsDepth++ == 0)
            _graphicsStart = _getTime();
    }

    internal void EndGraphics()
    {
        if (--_graphicsDepth == 0)
            Graphics += _getTime() - _graphicsStart;
    }

    internal Mark Begin()
    {
        var mark = new Mark(Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread(), _inner);
        _inner = default;
        return mark;
    }

    /// <param name="phase">The hook; null for drawing.</param>
    /// <param name="mark">The result of <see cref="Begin"/>.</param>
    internal void End(Component component, FramePhase? phase, in Mark mark)
    {
        var (ticks, bytes) = (Stopwatch.GetTimestamp() - mark.Ticks, GC.GetAllocatedBytesForCurrentThread() - mark.Bytes);
        var key = (component.GetType(), phase);
        var sum = _sums.GetValueOrDefault(key);
        _sums[key] = (sum.Ticks + ticks - _inner.Ticks, sum.Bytes + bytes - _inner.Bytes);
        _inner = (mark.Outer.Ticks + ticks, mark.Outer.Bytes + bytes);
    }

    internal readonly record struct Mark(long Ticks, long Bytes, (long Ticks, long Bytes) Outer);
}
