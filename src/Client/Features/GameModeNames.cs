using Game.Common.Definitions.Models.GameModes;

namespace Client.Features;

/// <summary>What texts and pictures of a mode are called.</summary>
public static class GameModeNames
{
    private const string Default = "default";

    /// <summary>The family that a mode belongs to.</summary>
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

    /// <summary>The key of one of its texts.</summary>
    public static string ToTextKey(this GameModeCode mode, string what) => $"GAMEMODE_{mode.ToTypeWord().ToUpperInvariant()}_{what}";

    /// <summary>The key of its name, for modes that can be won or asked for.</summary>
    public static string? FindNameKey(int gameMode) =>
        (GameModeCode)gameMode is var mode && mode.HasTexts() && !mode.IsTutorialOrNewbieMode() ? mode.ToTextKey("NAME") : null;
}
