using System.Globalization;
using System.Text.RegularExpressions;
using Core.Client.UI;

namespace Screens.Formatting;

/// <summary>Encodes a text key and its arguments as one string, which is translated later: "$QUEST_DONE$ #3# #5#".</summary>
public static partial class FormatLocaleStringExtension
{
    /// <param name="localeKey">The key of a format string.</param>
    /// <param name="args">Letters, digits and underscores only: an argument with other characters is lost, and formatting may throw.</param>
    public static string ToLocalizedFormatString(this string localeKey, params object[] args) =>
        $"${localeKey}$ {string.Join(' ', args.Select(static arg => $"#{Convert.ToString(arg, CultureInfo.InvariantCulture)}#"))}";

    /// <param name="keyAndValues">A plain key, or the result of <see cref="ToLocalizedFormatString"/>.</param>
    public static string LocalizeAndFormat(this ILocalizer localizer, string? keyAndValues)
    {
        ArgumentNullException.ThrowIfNull(localizer);
        if (string.IsNullOrEmpty(keyAndValues))
            return "";
        if (Key().Match(keyAndValues) is not { Success: true } key)
            return localizer.Localize(keyAndValues);
        var format = localizer.Localize(key.Groups[1].Value);
        object[] args = [.. Argument().Matches(keyAndValues).Select(static match => match.Groups[1].Value)];
        return args.Length == 0 ? format : string.Format(CultureInfo.InvariantCulture, format, args);
    }

    [GeneratedRegex(@"\$(\w+)\$")]
    private static partial Regex Key();

    [GeneratedRegex(@"\#(\w+)\#")]
    private static partial Regex Argument();
}
