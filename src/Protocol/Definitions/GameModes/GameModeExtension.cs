/*
 * Sorts game modes into groups and answers membership questions about them. Groups of GameModeCode
 * ignore the configuration, while OnboardModes holds GameModeIdent values and so depends on the
 * slot too. The extension methods only look into these collections, so a new mode belongs to no
 * group until it is added here.
 */
namespace Game.Common.Definitions.Models.GameModes;

/// <summary>Fixed groups of game modes.</summary>
public static class GameModeExtension
{
    public static readonly IReadOnlySet<GameModeCode> TutorialModes =
        new HashSet<GameModeCode> { GameModeCode.Tutorial, GameModeCode.TutorialBattle };

    /// <summary>
    /// Must stay above OnboardModes: static fields are initialized in textual order, and Select
    /// would get null otherwise.
    /// </summary>
    public static readonly IReadOnlyList<GameModeCode> NewbieModes =
        [GameModeCode.BattleNewbieLocation0, GameModeCode.BattleNewbieLocation1, GameModeCode.BattleNewbieLocation2];

    /// <summary>The modes whose results are simplified for new players.</summary>
    public static readonly IReadOnlyList<GameModeIdent> OnboardModes =
    [
        .. NewbieModes.Select(GameModeIdent.DefaultFor),
        new(GameModeCode.CoopHotSpot, GameModeConfigSlot.C1),
        new(GameModeCode.CoopHotSpot, GameModeConfigSlot.C2),
        new(GameModeCode.CoopHotSpot, GameModeConfigSlot.C3),
        new(GameModeCode.CoopHotSpot, GameModeConfigSlot.C4),
    ];

    /// <summary>
    /// Includes FlagCapture but none of the newbie modes.
    /// </summary>
    public static readonly IReadOnlySet<GameModeCode> BattleForKrobleModes =
        new HashSet<GameModeCode> { GameModeCode.BattleForKrobles, GameModeCode.FlagCapture, GameModeCode.BattleForKroblesHardcore };

    public static readonly IReadOnlySet<GameModeCode> CoopModes =
        new HashSet<GameModeCode> { GameModeCode.CoopHotSpot, GameModeCode.CoopLama, GameModeCode.CoopTrain };

    public static bool IsTutorial(this GameModeCode code) => TutorialModes.Contains(code);

    public static bool IsNewbieMode(this GameModeCode code) => NewbieModes.Contains(code);

    /// <summary>
    /// Mode and slot must both match: CoopHotSpot:C1 is an onboard mode, CoopHotSpot:Default isn't.
    /// </summary>
    public static bool IsOnboardMode(this GameModeIdent ident) => OnboardModes.Contains(ident);

    /// <summary>
    /// The tutorial half ignores the slot, the onboard half doesn't.
    /// </summary>
    public static bool IsTutorialOrOnboardMode(this GameModeIdent ident) => ident.Mode.IsTutorial() || ident.IsOnboardMode();

    public static bool IsTutorialOrNewbieMode(this GameModeCode code) => code.IsTutorial() || code.IsNewbieMode();

    /// <summary>
    /// Drops the slot, so a newbie mode with slot C1 counts here although IsOnboardMode rejects it.
    /// </summary>
    public static bool IsTutorialOrNewbieMode(this GameModeIdent ident) => ident.Mode.IsTutorialOrNewbieMode();

    public static bool IsBattleForKroble(this GameModeCode code) => BattleForKrobleModes.Contains(code);

    public static bool IsCoop(this GameModeCode code) => CoopModes.Contains(code);
}
