using Game.Common.Definitions.Models.GameModes;

namespace Client.Features;

/// <summary>Builds the names of the texts and pictures for game modes.</summary>
public static class GameModeNames
{
    private const string Default = "default";

    /// <summary>Returns the word for a group of similar modes, which is part of all names.</summary>
    public static string ToTypeWord(this GameModeCode mode) => mode switch
    {
        _ when mode.IsTutorialOrNewbieMode() => "tutorial",
        GameModeCode.BattleForKrobles => "solo",
        GameModeCode.BattleForKroblesHardcore => "hard",
        GameModeCode.FlagCapture => "flag",
        GameModeCode.CoopHotSpot => "coop",
        GameModeCode.CoopLama => "lama",
        _ => Default,
    };

    public static string ToIcon(this GameModeCode mode) => mode.ToTypeWord() is var type and not Default ? $"mode_{type}" : "mode_solo";

    public static string ToArt(this GameModeCode mode) => $"art_mode_{mode.ToTypeWord()}";

    public static bool HasTexts(this GameModeCode mode) => mode.ToTypeWord() != Default;

    /// <summary>Returns the localization key for one of the mode's texts.</summary>
    public static string ToTextKey(this GameModeCode mode, string suffix) => $"GAMEMODE_{mode.ToTypeWord().ToUpperInvariant()}_{suffix}";

    /// <summary>Returns the localization key of a mode's name, or null for tutorials, the first matches of new players, and unknown modes.</summary>
    public static string? FindNameKey(int gameMode) =>
        (GameModeCode)gameMode is var mode && mode.HasTexts() && !mode.IsTutorialOrNewbieMode() ? mode.ToTextKey("NAME") : null;
}
