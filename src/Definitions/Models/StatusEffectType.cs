/*
 * Identifies kinds of status effect by explicit numbers, so reordering the members changes no
 * value.
 */
namespace Game.Common.Definitions.Models;

public enum StatusEffectType
{
    Bait = 0,
    FlamethrowerBurning = 1,
    Boost = 2,
    Freeze = 3,
    Ink = 4,
    Shield = 5,
    ShieldAfterTeleport = 6,
    Stun = 7,
    Wall = 8,
    Mark = 9,
    Sleep = 10,
    NetTrap = 11,
    Weaknesses = 12,
    Vigour = 13,
    FlagOwner = 14,
}
