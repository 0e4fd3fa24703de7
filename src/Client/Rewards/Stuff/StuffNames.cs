/*
 * Derives localization keys and sprite names from character ids and chest types. Both chest names
 * start from ToWords and differ only in case and in the fixed parts around it.
 */
using System.Text.RegularExpressions;
using Game.Common.Definitions.Models.Chests;
using Screens.Formatting;

namespace Client.Rewards;

internal static class CharacterNames
{
    public static string GetKey(int characterId) => $"CHARACTER_{characterId.ToStringInvariant()}_NAME";
}

public static partial class ChestNames
{
    /// <summary>Converts "ChampionshipEpic" to "Championship_Epic", for the names of texts and pictures.</summary>
    public static string ToWords(this ChestType type) => Words().Replace(type.ToString(), "_");

    public static string GetNameKey(this ChestType type) => $"{type.ToWords().ToUpperInvariant()}_CHEST_NAME";

    public static string GetSpriteName(this ChestType type) => $"chest_{type.ToWords().ToLowerInvariant()}";

    /// <summary>
    /// A border lies before the last capital of a run, before a capital that follows anything else,
    /// and between a letter and a non-letter: "VIPChest2" becomes "VIP_Chest_2".
    /// </summary>
    [GeneratedRegex("(?<=[A-Z])(?=[A-Z][a-z])|(?<=[^A-Z])(?=[A-Z])|(?<=[A-Za-z])(?=[^A-Za-z])")]
    private static partial Regex Words();
}
