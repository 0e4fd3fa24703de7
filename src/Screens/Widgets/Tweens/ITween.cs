namespace Screens.Widgets.Tweens;

/// <summary>An animation with a duration of its own.</summary>
public interface ITween : IDisposable
{
    void Reset();

    /// <param name="onDone">Called when the tween has ended. Stopping or skipping a chain may call it several times.</param>
    /// <param name="isLoop">Whether to start again instead of ending.</param>
    void Play(Action? onDone = null, bool isLoop = false);

    /// <summary>
    /// Plays from the end to the start. Even so, a tween of a <see cref="TweenBuilder"/> sets its first value when it starts, and its last one when
    /// it ends.
    /// </summary>
    void PlayReverse(Action? onDone = null, bool isLoop = false);

    /// <summary>Jumps to the end.</summary>
    void Skip();

    /// <summary>Ends the tween at once and calls its callbacks. A tween of a <see cref="TweenBuilder"/> also sets its last value.</summary>
    void Stop();

    void Pause();

    /// <summary>Stops and removes the tween. <c>Dispose</c> removes it without calling its callbacks.</summary>
    void Kill();
}

/// <summary>Several tweens that are played as one.</summary>
public interface ITweenChain : ITween;

public interface ITweenManager
{
    /// <summary>Creates a tween, which starts when it is played.</summary>
    /// <param name="duration">In seconds.</param>
    /// <param name="onUpdate">Receives the progress from 0 to 1 in each frame.</param>
    /// <param name="onDone">Called when the tween stops.</param>
    /// <param name="onStart">Called whenever the tween starts or is reset.</param>
    ITween SpawnTween(float duration, Action<float>? onUpdate, Action? onDone, Action? onStart);

    void KillTween(ITween? tween);
}

public static class TweenExtensions
{
    public static void Replay(this ITween tween, Action? onDone = null, bool isLoop = false)
    {
        tween.Stop();
        tween.Reset();
        tween.Play(onDone, isLoop);
    }

    public static void ReplayReverse(this ITween tween, Action? onDone = null, bool isLoop = false)
    {
        tween.Stop();
        tween.Reset();
        tween.PlayReverse(onDone, isLoop);
    }
}
