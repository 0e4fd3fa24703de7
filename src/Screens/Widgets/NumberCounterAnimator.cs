using Core.Coroutines;
using Screens.Formatting;

namespace Screens.Widgets;

/// <summary>Counts a number up for code that has no label. View files use <see cref="CountingNumber"/> instead.</summary>
public sealed class NumberCounterAnimator(ICoroutineManager coroutineManager, Action<string> propSetter) : IDisposable
{
    private const float MinUpdateInterval = 0.03f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    /// <param name="fromValue">The first number, which is shown at once.</param>
    /// <param name="toValue">The last number, which must not be smaller.</param>
    /// <param name="duration">The duration in seconds.</param>
    public void Start(int fromValue, int toValue, float duration)
    {
        if (toValue < fromValue)
            throw new ArgumentException("fromValue cannot be greater than toValue");
        coroutineManager.KillCoroutines(_coroutineTag);
        coroutineManager.RunCoroutine(Count(fromValue, toValue, duration), _coroutineTag);
    }

    public void Dispose() => coroutineManager.KillCoroutines(_coroutineTag);

    private IEnumerator<YieldData> Count(int from, int to, float duration)
    {
        propSetter(from.ToStringInvariant());
        if (to == from)
            yield break;
        var increment = 1L;
        var interval = duration / ((double)to - from);
        if (interval < MinUpdateInterval)
        {
            // Without a duration, the first step leads to the end.
            increment = interval > 0d ? (long)Math.Ceiling(MinUpdateInterval / interval) : (long)to - from;
            interval *= increment;
        }
        for (long current = from; current < to;)
        {
            yield return (float)interval;
            current = Math.Min(to, current + increment);
            propSetter(((int)current).ToStringInvariant());
        }
    }
}
