/*
 * Plays a list of tweens as a single one, driven by the done callbacks of its members instead of a
 * clock. The sequence passes PlayNext or PlayPrevious to the member it starts, and that callback
 * starts the neighbour. The parallel chain starts all members together and counts their callbacks
 * down. Members can be chains themselves.
 */
namespace Screens.Widgets.Tweens;

/// <summary>Plays tweens one after another.</summary>
internal sealed class SequenceTweenChain(List<ITween> tweens) : ITweenChain
{
    // In reverse, this is the tween before the current one.
    private int _nextTweenIndex;
    private Action? _onDone;
    private bool _isLoop;
    private bool _isPaused;

    public void Reset() => tweens.ForEach(static tween => tween.Reset());

    public void Play(Action? onDone = null, bool isLoop = false)
    {
        (_onDone, _isLoop) = (onDone, isLoop);
        if (!_isPaused)
            _nextTweenIndex = 0;
        PlayNext();
    }

    public void PlayReverse(Action? onDone = null, bool isLoop = false)
    {
        _onDone = onDone;
        _isLoop = isLoop;
        _nextTweenIndex = tweens.Count - 1;
        PlayPrevious();
    }

    public void Skip()
    {
        tweens.ForEach(static tween => tween.Skip());
        _onDone?.Invoke();
    }

    public void Stop()
    {
        // Members that haven't had their turn are stopped too, so their own done callbacks run. In
        // forward play, stopping the current member calls PlayNext, which starts the following one
        // just before the loop stops it.
        tweens.ForEach(static tween => tween.Stop());
        _onDone?.Invoke();
    }

    public void Pause()
    {
        _isPaused = true;
        tweens[_nextTweenIndex].Pause();
    }

    public void Kill() => tweens.ForEach(static tween => tween.Kill());

    public void Dispose()
    {
        tweens.ForEach(static tween => tween.Dispose());
        tweens.Clear();
        _nextTweenIndex = 0;
    }

    /// <summary>
    /// The index moves on before Play runs, because an empty sequence as a member calls back from
    /// inside Play. With three members it goes from 0 to 3, which means the end. An empty chain
    /// doesn't loop, as it would call itself endlessly.
    /// </summary>
    private void PlayNext()
    {
        if (_nextTweenIndex < tweens.Count)
            tweens[_nextTweenIndex++].Play(PlayNext);
        else if (_isLoop && tweens.Count > 0)
            Play(_onDone, isLoop: true);
        else
            _onDone?.Invoke();
    }

    /// <summary>
    /// With three members the index goes from 2 down to -1, which ends the round.
    /// </summary>
    private void PlayPrevious()
    {
        if (_nextTweenIndex >= 0 && _nextTweenIndex < tweens.Count)
            tweens[_nextTweenIndex--].PlayReverse(PlayPrevious);
        else if (_isLoop && tweens.Count > 0)
            PlayReverse(_onDone, isLoop: true);
        else
            _onDone?.Invoke();
    }
}

/// <summary>Plays tweens at the same time, and ends with the last of them.</summary>
internal sealed class ParallelTweenChain(List<ITween> tweens) : ITweenChain
{
    private Action? _onDone;
    private int _activeTweensCount = tweens.Count;
    private bool _isReverse;
    private bool _isLoop;

    public void Reset() => tweens.ForEach(static tween => tween.Reset());

    public void Play(Action? onDone = null, bool isLoop = false) => Play(onDone, isLoop, isReverse: false);

    public void PlayReverse(Action? onDone = null, bool isLoop = false) => Play(onDone, isLoop, isReverse: true);

    public void Skip()
    {
        tweens.ForEach(static tween => tween.Skip());
        _onDone?.Invoke();
    }

    public void Stop()
    {
        tweens.ForEach(static tween => tween.Stop());
        _onDone?.Invoke();
    }

    public void Pause() => tweens.ForEach(static tween => tween.Pause());

    public void Kill() => tweens.ForEach(static tween => tween.Kill());

    public void Dispose()
    {
        tweens.ForEach(static tween => tween.Dispose());
        tweens.Clear();
    }

    private void Play(Action? onDone, bool isLoop, bool isReverse)
    {
        _onDone = onDone;
        _isLoop = isLoop;
        _isReverse = isReverse;
        // Set before any member starts, because one that ends inside its own Play counts down at
        // once.
        _activeTweensCount = tweens.Count;
        foreach (var tween in tweens)
        {
            if (isReverse)
                tween.PlayReverse(OnTweenDone);
            else
                tween.Play(OnTweenDone);
        }
    }

    private void OnTweenDone()
    {
        // Further calls after the round has ended are ignored. With three members, the first two
        // calls leave 2 and 1 and return, and the third goes on.
        if (_activeTweensCount < 1 || --_activeTweensCount > 0)
            return;
        if (_isLoop)
            Play(_onDone, isLoop: true, _isReverse);
        else
            _onDone?.Invoke();
    }
}
