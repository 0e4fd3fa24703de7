/*
 * Drives a coroutine manager by hand, without real time: the Update helper counts a frame and
 * passes half a second to the manager. The coroutines at the end of the class write to _log, and
 * the tests compare its entries and their order. Starting a coroutine runs it to its first yield
 * within the call, so many tests clear the log before the part they check. Only the thread
 * coroutines do work on other threads; their outcome is still collected by Update.
 */
using Core.Collections;
using Core.Coroutines;
using Microsoft.Extensions.Logging.Abstractions;

namespace Core.Tests.Coroutines;

public class CoroutineManagerTests
{
    private readonly CoroutineManagerBase _manager = new(4, 2, NullLogger.Instance);
    private readonly List<string> _log = [];
    /// <summary>
    /// Counts calls of the Update helper. Tests that call the manager's Update directly leave it
    /// unchanged.
    /// </summary>
    private int _frame;

    // Frame 0 is the call that starts the coroutine; each later frame lasts half a second.
    public static TheoryData<string, YieldData, int> Waits => new()
    {
        { "nothing", default, 1 },
        { "two seconds", 2f, 4 },
        { "a sequence", new YieldData(new List<float> { 0.5f, 1f }.GetEnumerator()), 3 },
        { "an empty sequence", new YieldData(new List<float>().GetEnumerator()), 1 },
        { "a coroutine that ends at once", YieldData.Join(Steps(0)), 1 },
        { "a coroutine of two steps", YieldData.Join(Steps(2)), 2 },
        { "a null process", (CoroutineProcess?)null, 1 },
    };

    [Theory]
    [MemberData(nameof(Waits))]
    public void CoroutineResumesWhenItsWaitIsOver(string _, YieldData wait, int expectedFrame)
    {
        _manager.RunCoroutine(Wait(wait));
        // Stops one frame early to show that the coroutine doesn't resume too soon. Two seconds
        // take 4 frames, and the sequence of 0.5 and 1 second takes 3. A joined coroutine of two
        // steps ends in frame 2, and the waiting one goes on in that same frame.
        Update(expectedFrame - 1);
        Assert.Equal(["started in 0"], _log);
        Update(1);
        Assert.Equal(["started in 0", $"went on in {expectedFrame}"], _log);
    }

    [Fact]
    public void KillingATagEndsOnlyItsCoroutines()
    {
        var tag = _manager.NewCoroutineTag();
        _manager.RunCoroutine(Forever("a"), tag, () => _log.Add("a killed"));
        _manager.RunCoroutine(Forever("b"), _manager.NewCoroutineTag());
        _log.Clear();
        _manager.KillCoroutines(tag);
        Update(1);
        Assert.Equal(["a killed", "b"], _log);
    }

    [Fact]
    public void KillingAFinishedCoroutineDoesNothing()
    {
        // Steps(0) ends within this call, so neither way of killing it may run the kill action.
        var process = _manager.RunCoroutine(Steps(0), 7, () => _log.Add("killed"));
        _manager.KillCoroutines(7);
        process.Kill();
        Assert.Empty(_log);
    }

    [Fact]
    public void AllCoroutinesAreKilledEvenIfAKillActionThrows()
    {
        var failing = _manager.RunCoroutine(Forever("a"), 7, static () => throw new InvalidOperationException());
        _manager.RunCoroutine(Forever("b"), 7, () => _log.Add("b killed"));
        _log.Clear();
        // The exception must reach the caller, but only after the other coroutines of the tag are
        // killed too.
        Assert.Throws<InvalidOperationException>(() => _manager.KillCoroutines(7));
        Update(2);
        Assert.True(failing.IsDone);
        Assert.Equal(["b killed"], _log);

        _manager.RunCoroutine(Forever("c"), 7, static () => throw new InvalidOperationException());
        Assert.Throws<InvalidOperationException>(_manager.Reset);
        Assert.False(_manager.IsPaused);
    }

    [Fact]
    public void AKillActionMayKillItsOwnTag()
    {
        // The action runs while its own tag is being killed. The nested call must not find this
        // coroutine again, or the action would repeat without end.
        _manager.RunCoroutine(Forever("a"), 7, () => { _log.Add("killed"); _manager.KillCoroutines(7); });
        _manager.KillCoroutines(7);
        Assert.Equal(["a", "killed"], _log);
    }

    [Fact]
    public void RunningCoroutineIsNotStartedAgain()
    {
        var routine = Forever("a");
        var process = _manager.RunCoroutine(routine, 7);
        // The same enumerator is already running, so the existing process is returned with its
        // first tag, and the routine doesn't advance.
        Assert.Same(process, _manager.RunCoroutine(routine, 8));
        Assert.Equal(7UL, process.Tag);
        Assert.Equal(["a"], _log);
    }

    [Fact]
    public void ADelayedActionNeverRunsWithinTheCall()
    {
        // Even a delay of zero waits for the next update, which is why the second action can still
        // be killed.
        _manager.ExecuteWithDelay(() => _log.Add("now"), 0f);
        _manager.ExecuteWithDelay(() => _log.Add("never"), 0f, 7);
        _manager.KillCoroutines(7);
        Assert.Empty(_log);
        Update(1);
        Assert.Equal(["now"], _log);
    }

    [Fact]
    public void IterateRunsACoroutineWithoutItsWaits()
    {
        Wait(1000f).Iterate(dispose: true);
        Assert.Equal(["started in 0", "went on in 0"], _log);
    }

    [Fact]
    public void NoTimePassesWhilePaused()
    {
        _manager.RunCoroutine(Wait(1f));
        _manager.IsPaused = true;
        // These five frames are counted but don't shorten the wait. One second needs two running
        // frames, which are the sixth and the seventh.
        Update(5);
        _manager.IsPaused = false;
        Update(1);
        Assert.Equal(["started in 0"], _log);
        Update(1);
        Assert.Equal(["started in 0", "went on in 7"], _log);
    }

    [Fact]
    public void UpdatingWaitingCoroutinesAllocatesNothing()
    {
        for (var i = 0; i < 10_000; i++)
            _manager.RunCoroutine(Endless());
        // The waits are 0, 1 and 2 seconds, so the coroutines resume in frames 1 and 3 and next in
        // frame 7. The measured frame is the fifth, in which they are all waiting.
        Update(4);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _manager.Update(0.5f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void CoroutineThatKillsItselfStaysKilled()
    {
        // The coroutine kills its tag while it is running itself. It still reaches its next yield,
        // but must not be resumed after that.
        var process = _manager.RunCoroutine(KillItself(7), 7);
        Update(1);
        Assert.True(process.IsDone);
        Update(2);
        Assert.Equal(["killing"], _log);
    }

    [Fact]
    public void OtherCoroutinesKeepRunningWhenOneThrows()
    {
        _manager.RunCoroutine(Forever("below"));
        var failing = _manager.RunCoroutine(Fail());
        _log.Clear();
        // The exception ends this update before "below" gets its turn, so the two entries come
        // from the two updates that follow.
        Assert.Throws<InvalidOperationException>(() => _manager.Update(0.5f));
        Update(2);
        Assert.True(failing.IsDone);
        Assert.Equal(["below", "below"], _log);
    }

    [Fact]
    public void WaitSequenceThatThrowsIsNotUsedAgain()
    {
        var waits = new List<float> { 0f, 0f };
        _manager.RunCoroutine(Forever("below"));
        _manager.RunCoroutine(Wait(new YieldData(waits.GetEnumerator())));
        // Changing the list makes its enumerator throw on the next step. The manager then gives up
        // the sequence, and the coroutine goes on in the next update instead of failing again.
        // That is frame 1, as the failing update isn't counted.
        waits.Clear();
        _log.Clear();
        Assert.Throws<InvalidOperationException>(() => _manager.Update(0.5f));
        Update(2);
        Assert.Equal(["went on in 1", "below", "below"], _log);
    }

    [Fact]
    public void ResetDuringAnUpdateKeepsNewCoroutines()
    {
        _manager.RunCoroutine(Forever("a"));
        _manager.RunCoroutine(ResetAll());
        _log.Clear();
        // In the first update Reset ends both old coroutines, and "fresh" logs once as it starts.
        // The second update gives its other entry, so it must survive the update in which it was
        // started.
        Update(2);
        Assert.Equal(["fresh", "fresh"], _log);
    }

    [Fact]
    public void CoroutinesCanRunOneAfterAnother()
    {
        _manager.RunCoroutinesOneByOne([Named("a"), Named("b")], onDone: () => _log.Add("done"));
        Update(6);
        Assert.Equal(["a", "a", "b", "b", "done"], _log);
    }

    [Fact]
    public void ThreadCoroutineDeliversResultsAndExceptions()
    {
        using var gate = new ManualResetEventSlim();
        // The gate holds the work back, so the first update is certain to find it unfinished.
        var process = _manager.RunThreadCoroutine(
            (input, _) => { gate.Wait(); return input * 2; }, 21, result => _log.Add($"{result}"), 0);
        Update(1);
        Assert.Empty(_log);
        gate.Set();
        // The work ends at an unknown moment, so updates are repeated until the manager has
        // noticed it and delivered the result.
        SpinWait.SpinUntil(() => { Update(1); return process.IsDone; });
        Assert.Equal(["42"], _log);

        var failing = _manager.RunThreadCoroutine<int, int>((_, _) => { gate.Wait(); throw new ArgumentException("work"); }, 0, null, 0);
        // The exception of the work is thrown by Update, on the thread that calls it.
        Assert.Throws<ArgumentException>(() => SpinWait.SpinUntil(() => { Update(1); return failing.IsDone; }));
    }

    [Fact]
    public void KilledThreadCoroutineCancelsItsWorkAndDropsTheResult()
    {
        using var cancelled = new ManualResetEventSlim();
        using var running = new ManualResetEventSlim();
        var work = new ThreadCoroutine<int, int>(
            _manager,
            7,
            1,
            (input, token) => { running.Set(); token.WaitHandle.WaitOne(); cancelled.Set(); return input; },
            _ => _log.Add("result"));
        work.Run();
        Assert.Equal("You cannot start ThreadCoroutine twice!", Assert.Throws<InvalidOperationException>(work.Run).Message);
        // The work must have begun before the kill, or it might never run and "cancelled" would
        // never be set.
        running.Wait(TestContext.Current.CancellationToken);
        _manager.KillCoroutines(7);
        cancelled.Wait(TestContext.Current.CancellationToken);
        Update(3);
        Assert.Empty(_log);
    }

    private static IEnumerator<YieldData> Endless()
    {
        // Yields 0, 1, 2 and again 0, as waits in seconds, and never ends.
        for (var i = 0; ; i++)
            yield return i % 3;
    }

    private static IEnumerator<YieldData> Steps(int count)
    {
        for (var i = 0; i < count; i++)
            yield return default;
    }

    private static IEnumerator<YieldData> Fail()
    {
        yield return default;
        throw new InvalidOperationException();
    }

    private void Update(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // Counts first, so that what a coroutine logs during the update carries the number of
            // that frame.
            _frame++;
            _manager.Update(0.5f);
        }
    }

    private IEnumerator<YieldData> Wait(YieldData wait)
    {
        _log.Add($"started in {_frame}");
        yield return wait;
        _log.Add($"went on in {_frame}");
    }

    private IEnumerator<YieldData> Named(string name)
    {
        _log.Add(name);
        yield return default;
        _log.Add(name);
    }

    private IEnumerator<YieldData> Forever(string name)
    {
        while (true)
        {
            _log.Add(name);
            yield return default;
        }
    }

    private IEnumerator<YieldData> KillItself(ulong tag)
    {
        yield return default;
        _log.Add("killing");
        _manager.KillCoroutines(tag);
        yield return default;
        // Reached only if a killed coroutine were resumed.
        _log.Add("still here");
    }

    private IEnumerator<YieldData> ResetAll()
    {
        yield return default;
        _manager.Reset();
        _manager.RunCoroutine(Forever("fresh"));
    }
}
