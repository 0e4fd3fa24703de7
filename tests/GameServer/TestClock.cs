namespace GameServer.Tests;

/// <summary>A clock that only changes when a test sets it.</summary>
internal sealed class TestClock : TimeProvider
{
    private long _ticks;

    /// <summary>The current time. Can be used on any thread.</summary>
    public DateTime Now
    {
        get => new(Interlocked.Read(ref _ticks), DateTimeKind.Utc);
        set => Interlocked.Exchange(ref _ticks, value.Ticks);
    }

    public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
}
