/*
 * Grades rareness in a byte, with higher values for rarer grades.
 */
namespace Game.Common.Definitions.Enums;

public enum RarenessCode : byte
{
    None = 0,
    Regular = 1,
    Uncommon = 5,
    Rare = 10,
    VeryRare = 20,
    Legendary = 30,
}
