namespace Core.Time;

public static class ExtensionsDateTime
{
    /// <summary>Returns whole seconds since 1970. A time that isn't marked as UTC counts as local.</summary>
    public static long ToUnixSecondsUtc(this DateTime dateTime) =>
        (dateTime.ToUniversalTime() - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond;

    public static DateTime AsUnixSecondsUtc(this long timestamp) => DateTimeOffset.FromUnixTimeSeconds(timestamp).UtcDateTime;

    public static DateTime AsUnixSecondsUtc(this int timestamp) => ((long)timestamp).AsUnixSecondsUtc();

    public static DateTime AsUnixMillisecondsUtc(this long timestamp) => DateTimeOffset.FromUnixTimeMilliseconds(timestamp).UtcDateTime;

    public static DateTime AsUnixMillisecondsUtc(this string timestamp) => long.Parse(timestamp).AsUnixMillisecondsUtc();

    /// <summary>Returns the start of the Monday of the same week.</summary>
    public static DateTime StartOfWeek(this DateTime dateTime) => dateTime.Date.AddDays(-(((int)dateTime.DayOfWeek + 6) % 7));
}
