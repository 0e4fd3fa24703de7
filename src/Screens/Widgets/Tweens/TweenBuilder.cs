/*
 * Builds typed tweens on top of a manager that knows only progress, and joins them into chains.
 * TweenBuilder turns a range, an easing and a setter into the callbacks of SpawnTween, by way of
 * Spawn. TweenChainBuilder creates its tweens with such a builder, collects them in call order and
 * hands them to a chain when Sequence or Parallel is called. No value is set until the returned
 * tween or chain is played, reset, skipped or stopped.
 */
using System.Numerics;
using Engine.Graphics;

namespace Screens.Widgets.Tweens;

public static class TweenManagerExtensions
{
    public static TweenBuilder BuildTween(this ITweenManager manager) => new(manager);

    /// <example><code>
    /// manager.BuildTweenChain()
    ///     .Float(0f, 1f, 0.3f, opacity => Opacity = opacity, Ease.EaseOutQuad)
    ///     .Wait(2f)
    ///     .TweenAction(Hide)
    ///     .Sequence()
    ///     .Play();
    /// </code></example>
    public static TweenChainBuilder BuildTweenChain(this ITweenManager manager) => new(manager);
}

/// <summary>Creates tweens that pass values to a setter, including exactly the first and the last one.</summary>
public sealed class TweenBuilder(ITweenManager manager)
{
    public ITween Float(float begin, float end, float duration, Action<float>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => a + (b - a) * t);

    /// <summary>
    /// The cast cuts off the fraction: from 0 to 3, an eased progress of 0.5 gives 1.5 and so 1.
    /// The done callback in Spawn passes the end itself, whatever the float arithmetic has lost.
    /// </summary>
    public ITween Int(int begin, int end, float duration, Action<int>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => (int)(a + (float)(b - a) * t));

    public ITween Vector2(
        Vector2 begin, Vector2 end, float duration, Action<Vector2>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => a + (b - a) * t);

    public ITween Vector3(
        Vector3 begin, Vector3 end, float duration, Action<Vector3>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => a + (b - a) * t);

    public ITween Color(Color begin, Color end, float duration, Action<Color>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => (Vector4)a + ((Vector4)b - (Vector4)a) * t);

    /// <summary>
    /// Blending the components changes the length of the quaternion, so it is normalized to remain
    /// a rotation.
    /// </summary>
    public ITween Quaternion(
        Quaternion begin, Quaternion end, float duration, Action<Quaternion>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Spawn(begin, end, duration, setter, easing, isPingPong, static (a, b, t) => System.Numerics.Quaternion.Normalize(a + (b - a) * t));

    public ITween Wait(float duration) => manager.SpawnTween(duration, null, null, null);

    /// <summary>
    /// The action is the done callback of a tween without a duration, so it runs when the manager
    /// updates the played tween, not inside Play. Stop runs it too, even if the tween was never
    /// played.
    /// </summary>
    public ITween TweenAction(Action action) => manager.SpawnTween(0f, null, action, null);

    private ITween Spawn<T>(
        T begin, T end, float duration, Action<T>? setter, Ease easing, bool isPingPong, Func<T, T, float, T> blend)
    {
        // The setter gets the exact begin on start and the exact resting value on stop, so
        // rounding can't decide where the value ends up. A ping-pong tween comes to rest at its
        // begin.
        return manager.SpawnTween(duration, Update, () => setter?.Invoke(isPingPong ? begin : end), () => setter?.Invoke(begin));

        void Update(float progress)
        {
            // Folds the progress before it is eased, so the way back retraces the way out: 0.25
            // and 0.75 both become 0.5, and 1 becomes 0.
            if (isPingPong)
                progress = progress <= 0.5f ? progress * 2f : 2f - progress * 2f;
            setter?.Invoke(blend(begin, end, Easing.Evaluate(easing, progress)));
        }
    }
}

/// <summary>Collects tweens, to play them one after another or all at once.</summary>
public sealed class TweenChainBuilder(ITweenManager manager)
{
    private readonly List<ITween> _tweens = [];
    /// <summary>
    /// Spawns a tween as soon as one of the methods below is called, so the manager already holds
    /// it before a chain is made.
    /// </summary>
    private readonly TweenBuilder _builder = new(manager);

    public TweenChainBuilder Float(
        float begin, float end, float duration, Action<float>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Float(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Int(int begin, int end, float duration, Action<int>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Int(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Vector2(
        Vector2 begin, Vector2 end, float duration, Action<Vector2>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Vector2(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Vector3(
        Vector3 begin, Vector3 end, float duration, Action<Vector3>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Vector3(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Color(
        Color begin, Color end, float duration, Action<Color>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Color(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Quaternion(
        Quaternion begin, Quaternion end, float duration, Action<Quaternion>? setter, Ease easing = Ease.Linear, bool isPingPong = false) =>
        Other(_builder.Quaternion(begin, end, duration, setter, easing, isPingPong));

    public TweenChainBuilder Wait(float duration) => Other(_builder.Wait(duration));

    public TweenChainBuilder TweenAction(Action action) => Other(_builder.TweenAction(action));

    public TweenChainBuilder EmptyTween() => Wait(0f);

    /// <summary>Adds a tween or a chain that was created elsewhere.</summary>
    public TweenChainBuilder Other(ITween tween)
    {
        _tweens.Add(tween);
        return this;
    }

    public ITweenChain Sequence() => new SequenceTweenChain(Take());

    public ITweenChain Parallel() => new ParallelTweenChain(Take());

    /// <summary>
    /// Gives the chain a list of its own, because a chain clears its list on Dispose, and empties
    /// the builder so that it can collect another chain.
    /// </summary>
    private List<ITween> Take()
    {
        var tweens = _tweens.ToList();
        _tweens.Clear();
        return tweens;
    }
}
