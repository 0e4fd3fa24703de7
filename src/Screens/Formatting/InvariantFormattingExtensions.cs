/*
 * Wraps ToString of value types with the invariant culture, so that 1.5 becomes "1.5" even where
 * the decimal separator is a comma.
 */
using System.Globalization;

namespace Screens.Formatting;

/// <summary>Formats numbers and times independently of the machine's culture.</summary>
public static class InvariantFormattingExtensions
{
    /// <summary>
    /// A null format selects the default format of the type.
    /// </summary>
    public static string ToStringInvariant<T>(this T value)
        where T : struct, IFormattable => value.ToString(null, CultureInfo.InvariantCulture);

    public static string ToStringInvariant<T>(this T value, string format)
        where T : struct, IFormattable => value.ToString(format, CultureInfo.InvariantCulture);
}
