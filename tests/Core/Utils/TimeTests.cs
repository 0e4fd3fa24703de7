/*
 * Checks week starts, Unix time conversion and the pace of PreciseDateTime, using fixed dates
 * except in the clock test, which measures a real pause.
 */
using Core.Time;

namespace Core.Tests.Utils;

public class TimeTests
{
    /// <summary>
    /// Sunday 10 March goes back six days, not forward one; Friday 1 March crosses into February.
    /// </summary>
    [Theory]
    [InlineData("2024-03-10T18:30:00", "2024-03-04")] // a Sunday
    [InlineData("2024-03-04T00:00:00", "2024-03-04")]
    [InlineData("2024-03-01T09:00:00", "2024-02-26")]
    public void WeeksBeginOnMonday(string time, string expected)
    {
        var start = DateTime.SpecifyKind(DateTime.Parse(time), DateTimeKind.Utc).StartOfWeek();
        // DateTime equality ignores Kind, so Kind needs its own assertion.
        Assert.Equal(DateTime.Parse(expected), start);
        Assert.Equal(DateTimeKind.Utc, start.Kind);
    }

    [Fact]
    public void ConvertsUnixTime()
    {
        Assert.Equal(DateTime.UnixEpoch, 0.AsUnixSecondsUtc());
        // 1999 ms gives 1, so part of a second is cut off, not rounded.
        Assert.Equal(1, DateTime.UnixEpoch.AddMilliseconds(1999).ToUnixSecondsUtc());
        Assert.Equal(DateTime.UnixEpoch.AddMilliseconds(-1500), "-1500".AsUnixMillisecondsUtc());
        Assert.Throws<ArgumentOutOfRangeException>(() => long.MaxValue.AsUnixSecondsUtc());
    }

    [Fact]
    public void ClockRunsAsFastAsTheSystemClock()
    {
        var (systemStart, start) = (DateTime.UtcNow, PreciseDateTime.Now);
        Thread.Sleep(100);
        // The system clock is read first before the pause and last after it, so its interval
        // encloses the other one and can serve as the upper bound.
        var (end, systemEnd) = (PreciseDateTime.Now, DateTime.UtcNow);
        Assert.InRange((end - start).TotalMilliseconds, 90, (systemEnd - systemStart).TotalMilliseconds + 10);
    }
}
