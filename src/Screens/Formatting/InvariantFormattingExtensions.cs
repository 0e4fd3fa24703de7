using System.Globalization;

namespace Screens.Formatting;

/// <summary>Numbers and times as they look on every machine.</summary>
public static class InvariantFormattingExtensions
{
    /// <summary>For all numbers, and for dates.</summary>
    public static string ToStringInvariant<T>(this T value)
        where T : struct, IFormattable => value.ToString(null, CultureInfo.InvariantCulture);

    public static string ToStringInvariant<T>(this T value, string format)
        where T : struct, IFormattable => value.ToString(format, CultureInfo.InvariantCulture);
}
