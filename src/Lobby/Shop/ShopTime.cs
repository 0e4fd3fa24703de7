using System.Globalization;
using Screens.Formatting;

namespace Lobby.Shop;

internal static class ShopTime
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;

    /// <summary>Formats the time left. Seconds are only shown in the last hour.</summary>
    /// <param name="key">The localization key of the text that contains the time.</param>
    /// <param name="seconds">The seconds left.</param>
    public static string FormatShopTime(this ILocalizer localizer, string key, int seconds)
    {
        return Format(key, seconds switch
        {
            >= Hour and < Day => Format("TIMER_HOURS_AND_MINUTES", seconds / Hour, seconds % Hour / Minute),
            _ => seconds.SecondsToUIFormat(localizer),
        });

        string Format(string key, params object[] values) => string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), values);
    }
}
