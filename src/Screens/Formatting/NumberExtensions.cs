using System.Globalization;
using Core.Client.UI;

namespace Screens.Formatting;

/// <summary>Times of countdowns.</summary>
public static class IntExtensions
{
    /// <param name="time">In seconds.</param>
    /// <param name="localizer">Knows how days are written.</param>
    public static string SecondsToUIFormat(this int time, ILocalizer localizer)
    {
        // What is over doesn't begin to count up.
        time = Math.Max(time, 0);
        var span = TimeSpan.FromSeconds(time);
        if (span.Days < 1)
            return time.SecondsToHumanFormat("hh\\:mm\\:ss");
        // An hour that has begun counts.
        span += TimeSpan.FromHours(1);
        return localizer.LocalizeAndFormat("TIMER_DAYS_AND_HOURS".ToLocalizedFormatString(span.Days, span.Hours));
    }

    /// <param name="time">In seconds.</param>
    /// <param name="format">One of time spans.</param>
    public static string SecondsToHumanFormat(this int time, string format) =>
        TimeSpan.FromSeconds(time).ToString(format, CultureInfo.InvariantCulture);
}

public static class DecimalSignExtensions
{
    /// <param name="localizer">Knows what stands between wholes and parts.</param>
    /// <param name="number">With a point.</param>
    public static string LocalizeNumber(this ILocalizer localizer, string number)
    {
        ArgumentNullException.ThrowIfNull(number);
        return number.Replace(".", localizer.Localize("DECIMAL_SIGN"), StringComparison.Ordinal);
    }
}

public static class RomanNumbersExtensions
{
    private static readonly string[] Numerals = ["I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"];

    /// <summary>Up to ten; others stay as they are.</summary>
    public static string ToRomanNumber(this int defaultNumber) =>
        defaultNumber is >= 1 and <= 10 ? Numerals[defaultNumber - 1] : defaultNumber.ToStringInvariant();
}

public static class FloatExtensions
{
    public const float Epsilon = 0.001f;

    public static bool Approximately(this float value0, float value1, float epsilon) => Math.Abs(value0 - value1) < epsilon;
}
