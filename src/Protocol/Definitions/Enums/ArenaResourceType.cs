namespace Game.Common.Definitions.Enums;

/// <summary>What a pickup in the arena gives.</summary>
public enum ArenaResourceType
{
    Krobles = 1,
    Health = 2,
    RageEnergy = 6,
    Flag = 7,
}
