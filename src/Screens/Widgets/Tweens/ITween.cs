namespace Screens.Widgets.Tweens;

/// <summary>Something that goes from its beginning to its end in a time of its own.</summary>
public interface ITween : IDisposable
{
    void Reset();

    /// <param name="onDone">Called once, when it has ended.</param>
    /// <param name="isLoop">Begins again instead of ending.</param>
    void Play(Action? onDone = null, bool isLoop = false);

    /// <summary>From the end to the beginning.</summary>
    void PlayReverse(Action? onDone = null, bool isLoop = false);

    /// <summary>Goes to the end at once.</summary>
    void Skip();

    /// <summary>Ends where it would have ended, and says so.</summary>
    void Stop();

    void Pause();

    /// <summary>Stops it for good. To end without a word, dispose it.</summary>
    void Kill();
}

/// <summary>Several tweens that are played as one.</summary>
public interface ITweenChain : ITween;

public interface ITweenManager
{
    /// <summary>A tween that waits to be played.</summary>
    /// <param name="duration">In seconds.</param>
    /// <param name="onUpdate">Gets the progress, from 0 to 1, in every frame.</param>
    /// <param name="onDone">Called when it stops.</param>
    /// <param name="onStart">Called whenever it begins.</param>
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
