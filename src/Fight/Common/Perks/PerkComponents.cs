using Game.Common.Fight.Actors;

namespace Game.Common.Fight.PerkSystem;

public enum PerkComponentTypes
{
    None = 0,
    ReagrInPerkAreaOnly = 1,
    ReagrToPlayersInPerkArea = 2,
    ReagrByBait = 3,
    StatusEffect = 4,
    Teleport = 5,
    ObjectWall = 6,
    ObjectMagnet = 7,
    ObjectStealZone = 8,
    ObjectStealCloud = 9,
    ObjectTrap = 10,
    EnemySpawn = 11,
    AttributeBooster = 12,
    ResetAgroOnPlayer = 13,
}

/// <summary>The targets of a perk component. The values are single keys, not flags.</summary>
public enum PerkComponentTargetType
{
    NoTarget = 0,
    CustomTargetSearch = 2,
    Self = 4,
    Enemies = 8,
    Players = 16,
    EnemiesAndPlayers = 24,
    OneEnemy = 32,
    OnePlayer = 64,
    OnePlayerIncludeTeamMates = 128,
}

/// <summary>One effect of a perk.</summary>
public interface IPerkComponent
{
    PerkComponentTypes ComponentType { get; }

    PerkComponentTargetType TargetType { get; }
}

/// <summary>Finds a target position for a perk that was released without aiming.</summary>
public interface IPerkAutoAimFilter
{
    /// <summary>Tries to find a target position. May change the result even if it returns false.</summary>
    bool TryFindTargetPosition(IPerkOwner owner, ref Vector2 result);
}
