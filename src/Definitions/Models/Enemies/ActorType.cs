/*
 * Sorts actors into kinds; an unset value reads as None.
 */
namespace Game.Common.Definitions.Models.Enemies;

public enum ActorType
{
    None = 0,
    Player = 1,
    Enemy = 2,
    Activatable = 3,
}
