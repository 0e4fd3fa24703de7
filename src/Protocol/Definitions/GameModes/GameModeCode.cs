/*
 * Numbers the game modes and their configuration slots, both as short so that GameModeIdent can
 * pack a pair into one int.
 */
namespace Game.Common.Definitions.Models.GameModes;

public enum GameModeCode : short
{
    Undefined = 0,
    Tutorial = 1,
    TutorialBattle = 2,
    BattleNewbieLocation0 = 10,
    BattleNewbieLocation1 = 11,
    BattleNewbieLocation2 = 12,
    BattleForKrobles = 20,
    BattleForKroblesHardcore = 22,
    FlagCapture = 40,
    /// <summary>
    /// Not in GameModeExtension.CoopModes, so IsCoop returns false for it.
    /// </summary>
    Coop = 100,
    CoopHotSpot = 101,
    CoopLama = 102,
    CoopTrain = 103,
    DevMode = 9999,
}

/// <summary>One of the configurations of a game mode.</summary>
public enum GameModeConfigSlot : short
{
    Default = 0,
    C1 = 1,
    C2 = 2,
    C3 = 3,
    C4 = 4,
}
