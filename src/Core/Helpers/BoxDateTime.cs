using Core.Time;

namespace Game.Common.Helpers;

/// <summary>The server's clock: UTC plus an offset that the server sends when the client starts.</summary>
public static class BoxDateTime
{
    private static TimeSpan _boxTimeOffset;

    public static DateTime Now => UtcToBoxTime(PreciseDateTime.Now);

    public static void Initialize(TimeSpan boxTimeOffset) => _boxTimeOffset = boxTimeOffset;

    public static DateTime UtcToBoxTime(DateTime utcTime) => utcTime + _boxTimeOffset;
}
