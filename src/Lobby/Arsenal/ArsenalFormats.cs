/*
 * Joins localized numbers with localized units for the labels of the arsenal.
 */
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>Formats attributes of characters, weapons and perks in the player's language.</summary>
internal static class ArsenalFormats
{
    /// <summary>
    /// Rounds to one decimal, so 3.14 becomes 3.1, and leaves the unit to the overload for text.
    /// </summary>
    public static string FormatSeconds(this ILocalizer localizer, float seconds) => localizer.FormatSeconds($"{seconds:F1}");

    public static string FormatSeconds(this ILocalizer localizer, string seconds) =>
        $"{localizer.LocalizeNumber(seconds)} {localizer.Localize("SECONDS_SHORT_LABEL")}";

    /// <summary>
    /// Zero or less gives the "NO_LABEL" text, whereas FormatReach prints the number as it is.
    /// </summary>
    public static string FormatMeters(this ILocalizer localizer, float meters) =>
        meters > 0f ? $"{localizer.LocalizeNumber($"{meters}")} {localizer.Localize("METERS_LABEL")}" : localizer.Localize("NO_LABEL");

    public static string FormatReach(this ILocalizer localizer, float meters) =>
        $"{localizer.Localize("ARSENAL_ATTRIBUTE_WEAPON_DISTANCE")} {localizer.LocalizeNumber($"{meters}")} {localizer.Localize("METERS_LABEL")}";
}
