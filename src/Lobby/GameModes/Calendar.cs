namespace Lobby.GameModes;

internal static class Calendar
{
    /// <summary>Whether the time is set. The lowest and the highest value both mean "never".</summary>
    public static bool IsSet(this DateTime time) => time > DateTime.MinValue && time < DateTime.MaxValue;
}
