namespace Client.Tests.Server;

/// <summary>A clock that only advances when the test tells it to.</summary>
internal sealed class TestClock : TimeProvider
{
    public TimeSpan Passed { get; set; }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Passed.Ticks;
}
