using System.Diagnostics;

namespace GameServer.Connections;

/// <summary>
/// How many messages a client may send: sixty a second, and at once what a match has gathered while the network paused. It sends eleven a
/// second, and gives up after thirty seconds.
/// </summary>
internal sealed class MessageAllowance
{
    private const double PerSecond = 60;
    private const double Most = 10 * PerSecond;

    private double _left = Most;
    private long _usedAt = Stopwatch.GetTimestamp();

    public void Use()
    {
        var now = Stopwatch.GetTimestamp();
        _left = Math.Min(Most, _left + Stopwatch.GetElapsedTime(_usedAt, now).TotalSeconds * PerSecond) - 1;
        _usedAt = now;
        if (_left < 0)
            throw new InvalidDataException("Too many messages");
    }
}
