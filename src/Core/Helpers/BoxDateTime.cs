using Core.Time;

namespace Game.Common.Helpers;

/// <summary>The time of the server: UTC, shifted by what the program is told at its start.</summary>
public static class BoxDateTime
{
    private static TimeSpan _boxTimeOffset;

    public static DateTime Now => UtcToBoxTime(PreciseDateTime.Now);

    public static void Initialize(TimeSpan boxTimeOffset) => _boxTimeOffset = boxTimeOffset;

    public static DateTime UtcToBoxTime(DateTime utcTime) => utcTime + _boxTimeOffset;
}
