using Core.Coroutines;
using Screens.Formatting;

namespace Screens.Widgets;

/// <summary>Counts a number up for those who have no label of their own. In view files <see cref="CountingNumber"/> does it.</summary>
public sealed class NumberCounterAnimator(ICoroutineManager coroutineManager, Action<string> propSetter) : IDisposable
{
    private const float MinUpdateInterval = 0.03f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();

    /// <param name="fromValue">Shown at once.</param>
    /// <param name="toValue">Not less.</param>
    /// <param name="duration">In seconds.</param>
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
            // In no time at all it is there with the first step.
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
