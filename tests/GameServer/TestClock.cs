namespace GameServer.Tests;

/// <summary>Stands still until a test moves it.</summary>
internal sealed class TestClock : TimeProvider
{
    private long _ticks;

    /// <summary>From any thread.</summary>
    public DateTime Now
    {
        get => new(Interlocked.Read(ref _ticks), DateTimeKind.Utc);
        set => Interlocked.Exchange(ref _ticks, value.Ticks);
    }

    public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
}
