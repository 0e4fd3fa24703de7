namespace Client.Tests.Server;

/// <summary>Goes on only when it is told to.</summary>
internal sealed class TestClock : TimeProvider
{
    public TimeSpan Passed { get; set; }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Passed.Ticks;
}
