/*
 * Parses numbers, dates and time spans with the invariant culture, so that a machine's regional
 * settings don't change how a text is read. The Parse methods throw on a malformed text, while the
 * TryParse methods return false. The short overloads pass on to the longer ones with neutral
 * styles, and a single format becomes an array of one.
 */
using System.Globalization;
using System.Numerics;

namespace Screens.Formatting;

/// <summary>Parses values that <see cref="InvariantFormattingExtensions"/> has formatted.</summary>
public static class Invariant
{
    /// <summary>Parses a number of any type. Fractions are separated by a point.</summary>
    public static bool TryParse<T>(string? text, out T value)
        where T : struct, INumberBase<T>
    {
        // The type of the zero value decides which notation is accepted: "1,000" is 1000 as a
        // decimal but fails as a double, and "1e3" is 1000 as a double but fails as a decimal.
        var style = T.Zero switch
        {
            decimal => NumberStyles.Number,
            float or double => NumberStyles.Float,
            _ => NumberStyles.Integer,
        };
        return T.TryParse(text, style, CultureInfo.InvariantCulture, out value);
    }

    public static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// A text with a time zone offset is converted to the local time of the machine; without one,
    /// the kind stays unspecified.
    /// </summary>
    public static DateTime ParseDateTime(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    public static bool TryParse(string? text, out DateTime value) => TryParse(text, DateTimeStyles.None, out value);

    public static bool TryParse(string? text, DateTimeStyles styles, out DateTime value) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, styles, out value);

    public static bool TryParseExact(string? text, string format, out DateTime value) => TryParseExact(text, [format], DateTimeStyles.None, out value);

    public static bool TryParseExact(string? text, string[] formats, DateTimeStyles styles, out DateTime value) =>
        DateTime.TryParseExact(text, formats, CultureInfo.InvariantCulture, styles, out value);

    /// <summary>
    /// A plain "5" means five days, "5:00" five hours.
    /// </summary>
    public static TimeSpan ParseTimeSpan(string text) => TimeSpan.Parse(text, CultureInfo.InvariantCulture);

    public static bool TryParse(string? text, out TimeSpan value) => TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out value);

    public static bool TryParseExact(string? text, string format, out TimeSpan value) => TryParseExact(text, [format], TimeSpanStyles.None, out value);

    public static bool TryParseExact(string? text, string[] formats, TimeSpanStyles styles, out TimeSpan value) =>
        TimeSpan.TryParseExact(text, formats, CultureInfo.InvariantCulture, styles, out value);
}
