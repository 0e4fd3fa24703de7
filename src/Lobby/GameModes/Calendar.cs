namespace Lobby.GameModes;

internal static class Calendar
{
    /// <summary>Both ends of the calendar stand for never.</summary>
    public static bool IsSet(this DateTime time) => time > DateTime.MinValue && time < DateTime.MaxValue;
}
