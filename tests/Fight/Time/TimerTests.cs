/*
 * Checks when timers count as running, finished or ended, by setting the clock of a TestCore by
 * hand instead of waiting. Each test starts a timer at a known tick and reads its state at later
 * ticks, so the results depend on tick numbers alone. Named timers are polled through Ticks, which
 * lists the ticks at which a condition was true.
 */
using Game.Common.Fight;
using Timer = Game.Common.Fight.Timer;

namespace Fight.Tests.Time;

public class TimerTests
{
    private readonly TestCore _core = new();

    /// <summary>Unlike a timer that counts time, a tick timer is still in progress in its last tick.</summary>
    [Theory]
    [InlineData(5, "++++++--")]
    [InlineData(0, "+-------")]
    public void TickTimersAreStillInProgressInTheirLastTick(int duration, string inProgress)
    {
        var timer = _core.Create<FightTickTimer>();
        _core.Clock.GameTickNow = 10;
        timer.Start(duration);
        var seen = "";
        // Started at tick 10 with duration 5, the timer is in progress from tick 10 to 15, which
        // gives six pluses. Remained isn't clamped here and falls to -2 at tick 17.
        for (var tick = 10; tick < 18; tick++)
        {
            _core.Clock.GameTickNow = tick;
            seen += timer.IsInProgress ? '+' : '-';
            Assert.Equal(!timer.IsInProgress, timer.IsFinished);
            Assert.Equal(10 + duration - tick, timer.Remained);
        }
        Assert.Equal(inProgress, seen);

        timer.Stop();
        Assert.True(timer is { IsEnded: true, IsFinished: false, Progress: 0f });
    }

    [Fact]
    public void TimersFinishWhenTheirDurationHasPassed()
    {
        var timer = _core.Create<Timer>();
        _core.Clock.GameTickNow = 10;
        // A tick lasts 100 ms, so 200 ms are half over at tick 11 and have passed at tick 12.
        timer.Start(TimeSpan.FromMilliseconds(200));
        Assert.True(timer is { IsInProgress: true, Progress: 0f });
        _core.Clock.GameTickNow = 11;
        Assert.Equal((0.5f, TimeSpan.FromMilliseconds(100)), (timer.Progress, timer.Elapsed));
        _core.Clock.GameTickNow = 12;
        Assert.True(timer is { IsInProgress: false, IsFinished: true });
        _core.Clock.GameTickNow = 13;
        // Progress grows past 1 after the end, while Remained stops at zero.
        Assert.Equal((1.5f, TimeSpan.Zero), (timer.Progress, timer.Remained));
    }

    [Fact]
    public void NamedTimersLimitHowOftenAnActionRuns()
    {
        var timers = _core.Create<NamedTickTimers>();
        // Cooldown is true at once and then blocks through tick 105, whereas Delay is only started
        // by its first call and is true at tick 106.
        Assert.Equal("100 106", Ticks(() => timers.Cooldown("cooldown", 5)));
        Assert.Equal("106", Ticks(() => timers.Delay("delay", 5)));
        Assert.True(timers.IsInProgress("delay"));
        timers.Reset("delay");
        Assert.False(timers.IsInProgress("delay") || timers.IsFinished("delay", 0));
        Assert.True(timers.IsFinished("cooldown", 1));
    }

    /// <summary>
    /// The filter moves the clock before each poll, from 100 to 111, and leaves it at 111 for the
    /// assertions that follow.
    /// </summary>
    private string Ticks(Func<bool> isTrue) => string.Join(' ', Enumerable.Range(100, 12).Where(tick =>
    {
        _core.Clock.GameTickNow = tick;
        return isTrue();
    }));
}
