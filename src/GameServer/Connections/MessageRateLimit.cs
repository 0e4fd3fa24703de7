using System.Diagnostics;

namespace GameServer.Connections;

/// <summary>
/// Limits a client to 60 messages per second, with bursts of 600. Clients send about 11 per second, and up to 30 s of them at once after the
/// network has paused.
/// </summary>
internal sealed class MessageRateLimit
{
    private const double MessagesPerSecond = 60;
    private const double MaxBurst = 10 * MessagesPerSecond;

    private double _left = MaxBurst;
    private long _usedAt = Stopwatch.GetTimestamp();

    public void Use()
    {
        var now = Stopwatch.GetTimestamp();
        _left = Math.Min(MaxBurst, _left + Stopwatch.GetElapsedTime(_usedAt, now).TotalSeconds * MessagesPerSecond) - 1;
        _usedAt = now;
        if (_left < 0)
            throw new InvalidDataException("Too many messages");
    }
}
