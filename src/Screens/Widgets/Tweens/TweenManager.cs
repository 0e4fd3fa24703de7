/*
 * Runs its tweens from one coroutine, which calls Advance again and again. A spawned tween waits
 * in _startedTweens, moves to _tweens in the next pass and stays there, playing or not, until it
 * is killed or the manager is reset. Each pass updates the list and then removes what KillTween
 * has queued, so callbacks can spawn and kill without changing the list during the loop. A tween
 * reports its end through two callbacks, one given at its creation and one passed to Play.
 */
using Core.Client.Utilities;
using Core.Coroutines;
using Core.Logging;
using Engine;
using Microsoft.Extensions.Logging;

namespace Screens.Widgets.Tweens;

/// <summary>Updates all tweens once per frame, in a coroutine.</summary>
public sealed class TweenManager : ITweenManager, IService, IDisposable
{
    private readonly List<Tween> _startedTweens = [];
    private readonly List<Tween> _tweens = [];
    private readonly List<Tween?> _killedTweens = [];
    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;
    private readonly ILogger _log;

    public TweenManager(ICoroutineManager coroutineManager, ILogger log)
    {
        (_coroutineManager, _log) = (coroutineManager, log);
        _coroutineTag = coroutineManager.NewCoroutineTag();
        Reset();
    }

    public ITween SpawnTween(float duration, Action<float>? onUpdate, Action? onDone, Action? onStart)
    {
        var tween = new Tween(this, duration, onUpdate, onDone, onStart);
        _startedTweens.Add(tween);
        return tween;
    }

    /// <summary>
    /// Only queues the tween, so one that is still playing may get another update; Kill and Dispose
    /// of the tween clear its flag first. Null removes nothing, and a chain fails the cast.
    /// </summary>
    public void KillTween(ITween? tween) => _killedTweens.Add((Tween?)tween);

    /// <summary>Drops all tweens.</summary>
    public void Reset()
    {
        // Otherwise the old coroutine would run beside the new one and advance the tweens twice as
        // fast.
        _coroutineManager.KillCoroutines(_coroutineTag);
        _startedTweens.Clear();
        _tweens.Clear();
        _killedTweens.Clear();
        _coroutineManager.RunCoroutine(Process(), _coroutineTag);
    }

    public void Dispose() => Reset();

    private IEnumerator<YieldData> Process()
    {
        while (true)
        {
            Advance(Time.DeltaTime);
            yield return 0f;
        }
    }

    private void Advance(float delta)
    {
        _tweens.AddRange(_startedTweens);
        _startedTweens.Clear();
        // By index, because a callback may reset the manager.
        for (var i = 0; i < _tweens.Count; i++)
        {
            // If a callback plays a tween further down the list, that one is still updated in this
            // pass, with the full delta. One further up waits for the next pass.
            var tween = _tweens[i];
            try
            {
                tween.Update(delta);
            }
            catch (Exception error)
            {
                // An exception in one tween must not stop the others.
                _log.Error(error.Message);
                KillTween(tween);
            }
        }
        foreach (var tween in _killedTweens)
            _tweens.Remove(tween!);
        _killedTweens.Clear();
    }

    private sealed class Tween(ITweenManager tweenManager, float duration, Action<float>? onUpdate, Action? onDone, Action? onStart) : ITween
    {
        private const float Tolerance = 0.001f;

        private Action? _internalOnDone;
        private float _currentTime;
        private bool _isPlayed;
        private bool _isReverse;
        private bool _isLoop;

        public void Reset()
        {
            _currentTime = 0f;
            onStart?.Invoke();
        }

        public void Play(Action? onDone = null, bool isLoop = false) => Play(onDone, isLoop, isReverse: false);

        public void PlayReverse(Action? onDone = null, bool isLoop = false) => Play(onDone, isLoop, isReverse: true);

        public void Skip()
        {
            onUpdate?.Invoke(_isReverse ? 0f : 1f);
            if (_isPlayed)
                Stop();
        }

        public void Stop()
        {
            // Cleared first, so that a callback that plays the tween again isn't undone. The
            // callbacks run even if the tween was idle.
            _isPlayed = false;
            onDone?.Invoke();
            // Cleared before the call, because the callback may play the tween again.
            var done = _internalOnDone;
            _internalOnDone = null;
            done?.Invoke();
        }

        public void Pause() => throw new NotImplementedException("Tweens can't be paused.");

        public void Kill()
        {
            Stop();
            tweenManager.KillTween(this);
        }

        public void Dispose()
        {
            _isPlayed = false;
            tweenManager.KillTween(this);
            _internalOnDone = null;
        }

        public void Update(float delta)
        {
            if (!_isPlayed)
                return;
            // Never goes past the duration: at 0.29 of 0.3 seconds, a frame of 0.016 adds just
            // 0.01.
            _currentTime += Math.Min(delta, duration - _currentTime);
            // A tween without a duration is at its end.
            var progress = duration > 0f ? Math.Clamp(_currentTime / duration, 0f, 1f) : 1f;
            onUpdate?.Invoke(_isReverse ? 1f - progress : progress);
            // A remainder below the tolerance counts as the end, so the last progress can be
            // slightly less than 1: 0.999 at 0.4995 of 0.5 seconds.
            if (MathF.Abs(_currentTime - duration) >= Tolerance)
                return;
            if (!_isLoop)
            {
                Stop();
                return;
            }
            // A lap ends without the done callbacks, and the rest of the frame's time is dropped.
            Reset();
        }

        private void Play(Action? done, bool isLoop, bool isReverse)
        {
            // Replaces the callback of an unfinished run without calling it.
            _internalOnDone = done;
            _currentTime = 0f;
            _isLoop = isLoop;
            _isPlayed = true;
            _isReverse = isReverse;
            onStart?.Invoke();
        }
    }
}
