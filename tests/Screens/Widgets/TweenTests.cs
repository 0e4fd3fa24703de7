/*
 * Checks that tweens and chains of tweens report the right values and call their callbacks in the
 * right order, also when they are killed, disposed, reset or fail. Callbacks write into one list,
 * and Step runs frames of a quarter of a second, then returns the list as a text and empties it.
 * Since Play already reports the start value, this value appears in the text of the first Step.
 */
using Core.Coroutines;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Screens.Widgets.Tweens;

namespace Screens.Tests.Widgets;

public sealed class TweenTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly TestLog _log = new();
    private readonly List<string> _seen = [];
    private readonly TweenManager _manager;

    public TweenTests()
    {
        ICoroutineManager coroutines = new VellumCoroutineManager(new SceneObject("Coroutines").Transform, 4, 4, _log);
        _manager = new TweenManager(coroutines, _log);
        // Drops the messages of earlier tests.
        TestLog.Shared.Take();
    }

    /// <summary>
    /// A tween of one second takes four frames. The start comes from Play, the frames give 2.5, 5,
    /// 7.5 and 10, and the end value is reported once more on completion. With ping-pong, the peak
    /// is reached after two frames.
    /// </summary>
    [Theory]
    [InlineData(false, 4, "0 2.5 5 7.5 10 10")]
    [InlineData(true, 4, "0 5 10 5 0 0")]
    public void TweensReachExactlyTheirEndValue(bool isPingPong, int frames, string expected)
    {
        _manager.BuildTween().Float(0, 10, 1, value => _seen.Add($"{value}"), Ease.Linear, isPingPong).Play();
        Assert.Equal(expected, Step(frames));
    }

    [Fact]
    public void KilledTweensCallTheirCallbacksAndDisposedOnesDoNot()
    {
        var tween = _manager.BuildTween().Int(0, -3, 1, value => _seen.Add($"{value}"));
        tween.Play(() => _seen.Add("done"));
        // Whole numbers are cut toward zero: linear progress gives -0.75 and -1.5, shown as 0 and
        // -1.
        Assert.Equal("0 0 -1", Step(2));
        tween.Kill();
        // Kill jumps to the end value and still calls the callback, whereas Dispose below leaves
        // only the 0 that Play reported.
        Assert.Equal("-3 done", Step(2));

        var other = _manager.BuildTween().Float(0, 1, 1, value => _seen.Add($"{value}"));
        other.Play(() => _seen.Add("done"));
        other.Dispose();
        Assert.Equal("0", Step(8));
    }

    [Theory]
    [InlineData(true, "a end b done")]
    [InlineData(false, "a b end done")]
    public void ChainsPlayInSequenceOrInParallel(bool isSequence, string expected)
    {
        var builder = _manager.BuildTweenChain()
            .TweenAction(() => _seen.Add("a"))
            .Float(0, 1, 0.5f, value => _seen.Add(value == 1 ? "end" : ""))
            .TweenAction(() => _seen.Add("b"));
        (isSequence ? builder.Sequence() : builder.Parallel()).Play(() => _seen.Add("done"));
        // The float tween adds empty texts until it reaches 1, and may report 1 more than once.
        // Dropping blanks and duplicates leaves just the order of events.
        Assert.Equal(expected, string.Join(' ', Step(8).Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct()));
    }

    [Fact]
    public void EmptyAndFailingChainsDoNotBlockOthers()
    {
        // An empty chain finishes at once, so it must call its callback a single time even when
        // looped, or it would never give way to the others.
        _manager.BuildTweenChain().Sequence().Play(() => _seen.Add("empty"), isLoop: true);
        _manager.BuildTweenChain().TweenAction(() => throw new InvalidOperationException("broken")).Sequence().Play();
        _manager.BuildTween().Wait(0.5f).Play(() => _seen.Add("other"));
        Assert.Equal("empty other", Step(4));
        // The exception ends only its own chain and reaches the log once.
        Assert.Equal(["broken"], _log.Take());
    }

    [Fact]
    public void TweenCallbackCanResetTheManager()
    {
        // Both waits are due in the same frame. The reset runs while the manager is updating, and
        // has to drop the second tween before its callback is called.
        _manager.BuildTween().Wait(0.25f).Play(_manager.Reset);
        _manager.BuildTween().Wait(0.25f).Play(() => _seen.Add("forgotten"));
        Step(2);
        _manager.BuildTween().Wait(0.25f).Play(() => _seen.Add("new"));
        Assert.Equal("new", Step(2));
        Assert.Empty(_log.Take());
        // Errors could also reach the shared log, which the constructor emptied so that only
        // messages from this test can appear here.
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void EasingsStartAtZeroAndEndAtOne()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0f, Easing.Evaluate(ease, 0f), 0.002f);
            Assert.Equal(1f, Easing.Evaluate(ease, 1f), 0.002f);
        }
        // This easing overshoots its target before it settles at 1.
        Assert.True(Easing.Evaluate(Ease.EaseOutBack, 0.6f) > 1f);
        // Half of the time gives 1 - (1 - 0.5)² = 0.75.
        Assert.Equal(0.75f, Easing.Evaluate(Ease.EaseOutQuad, 0.5f));
    }

    public void Dispose() => _host.Dispose();

    private string Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            _host.Step(0.25f);
        var seen = string.Join(' ', _seen);
        // Emptied here, so each call returns only what happened since the previous one.
        _seen.Clear();
        return seen;
    }
}
