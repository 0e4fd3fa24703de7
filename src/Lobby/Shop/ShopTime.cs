using System.Globalization;
using Screens.Formatting;

namespace Lobby.Shop;

internal static class ShopTime
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;

    /// <summary>Nothing runs down in seconds before the last hour.</summary>
    /// <param name="localizer">Knows the words.</param>
    /// <param name="key">Of what is said about the time.</param>
    /// <param name="seconds">That are left.</param>
    public static string FormatShopTime(this ILocalizer localizer, string key, int seconds)
    {
        return Format(key, seconds switch
        {
            >= Hour and < Day => Format("TIMER_HOURS_AND_MINUTES", seconds / Hour, seconds % Hour / Minute),
            // As it is said everywhere else.
            _ => seconds.SecondsToUIFormat(localizer),
        });

        string Format(string key, params object[] values) => string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), values);
    }
}
