using System.Diagnostics;

namespace GameServer.Connections;

/// <summary>How many messages a client may send: sixty a second, and some more at once after a pause of the network.</summary>
internal sealed class MessageAllowance
{
    private const double PerSecond = 60;
    private const double Most = 5 * PerSecond;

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
