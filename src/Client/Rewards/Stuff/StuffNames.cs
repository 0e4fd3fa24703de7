using System.Text.RegularExpressions;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Definitions.Models.GameModes;
using Screens.Formatting;

namespace Client.Rewards;

internal static class CharacterNames
{
    public static string GetKey(int characterId) => $"CHARACTER_{characterId.ToStringInvariant()}_NAME";
}

internal static class GameModeNames
{
    public static string? FindKey(int gameMode) => (GameModeCode)gameMode switch
    {
        GameModeCode.BattleForKrobles => "GAMEMODE_SOLO_NAME",
        GameModeCode.BattleForKroblesHardcore => "GAMEMODE_HARD_NAME",
        GameModeCode.FlagCapture => "GAMEMODE_FLAG_NAME",
        GameModeCode.CoopHotSpot => "GAMEMODE_COOP_NAME",
        GameModeCode.CoopLama => "GAMEMODE_LAMA_NAME",
        _ => null,
    };
}

internal static partial class ChestNames
{
    /// <summary>"ChampionshipEpic" as "Championship_Epic", for texts and pictures.</summary>
    public static string ToWords(this ChestType type) => Words().Replace(type.ToString(), "_");

    public static string GetSpriteName(this ChestType type) => $"chest_{type.ToWords().ToLowerInvariant()}";

    [GeneratedRegex("(?<=[A-Z])(?=[A-Z][a-z])|(?<=[^A-Z])(?=[A-Z])|(?<=[A-Za-z])(?=[^A-Za-z])")]
    private static partial Regex Words();
}
