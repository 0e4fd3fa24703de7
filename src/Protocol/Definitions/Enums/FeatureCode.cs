/*
 * Numbers features in one byte, with 0 for none.
 */
namespace Game.Common.Definitions.Enums;

public enum FeatureCode : byte
{
    Undefined = 0,
    Quests = 1,
    Champs = 2,
    GameModeSlot = 3,
}
