using System.Globalization;
using Core.Client.UI;

namespace Screens.Formatting;

/// <summary>Formats countdown times.</summary>
public static class IntExtensions
{
    /// <param name="time">The time in seconds.</param>
    public static string SecondsToUIFormat(this int time, ILocalizer localizer)
    {
        // An expired countdown stays at zero.
        time = Math.Max(time, 0);
        var span = TimeSpan.FromSeconds(time);
        if (span.Days < 1)
            return time.SecondsToHumanFormat("hh\\:mm\\:ss");
        // A started hour counts as a full one. Exactly 24 hours are already shown as "1d 1h".
        span += TimeSpan.FromHours(1);
        return localizer.LocalizeAndFormat("TIMER_DAYS_AND_HOURS".ToLocalizedFormatString(span.Days, span.Hours));
    }

    /// <param name="time">The time in seconds.</param>
    /// <param name="format">A <see cref="TimeSpan"/> format string.</param>
    public static string SecondsToHumanFormat(this int time, string format) =>
        TimeSpan.FromSeconds(time).ToString(format, CultureInfo.InvariantCulture);
}

public static class DecimalSignExtensions
{
    /// <summary>Replaces the decimal point of a number with the separator of the player's language.</summary>
    public static string LocalizeNumber(this ILocalizer localizer, string number)
    {
        ArgumentNullException.ThrowIfNull(number);
        return number.Replace(".", localizer.Localize("DECIMAL_SIGN"), StringComparison.Ordinal);
    }
}

public static class RomanNumbersExtensions
{
    private static readonly string[] Numerals = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"];

    /// <summary>Returns the Roman numeral for 1 to 10, and other numbers unchanged.</summary>
    public static string ToRomanNumber(this int defaultNumber) =>
        defaultNumber is >= 1 and <= 10 ? Numerals[defaultNumber - 1] : defaultNumber.ToStringInvariant();
}

public static class FloatExtensions
{
    public const float Epsilon = 0.001f;

    public static bool Approximately(this float value0, float value1, float epsilon) => Math.Abs(value0 - value1) < epsilon;
}
