/*
 * Describes the parts of a perk as immutable data, without any behaviour. ServerPerksApplySystem
 * uses TargetType to pick the list of targets for a component, and PerkApplyProcessorFacade uses
 * ComponentType to find its processor and its place in the order. A component whose type has no
 * registered processor sorts last and is skipped with an error in the log.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.PerkSystem;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.PerkSystem;

/// <summary>
/// It gets the same target list as ReagrToPlayersInPerkAreaPerkComponent, so ComponentType alone
/// decides which processor handles it.
/// </summary>
public sealed record ReagrInPerkAreaOnlyPerkComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.ReagrInPerkAreaOnly;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.Players;
}

public sealed record ReagrToPlayersInPerkAreaPerkComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.ReagrToPlayersInPerkArea;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.Players;
}

public sealed record ReagrByBaitPerkComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.ReagrByBait;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.OnePlayer;
}

/// <summary>
/// The target group is a parameter here, so one effect type can be given to different groups.
/// </summary>
public sealed record StatusEffectPerkComponent(PerkComponentTargetType TargetType, StatusEffectType StatusEffectType) : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.StatusEffect;
}

/// <param name="BehaviorTypes">The enemy that is left behind.</param>
public sealed record TeleportPerkComponent(EnemyBehaviorTypes BehaviorTypes) : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.Teleport;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.OnePlayerIncludeTeamMates;
}

/// <summary>Places an object that needs no data except the perk's.</summary>
public sealed record ObjectPerkComponent(PerkComponentTypes ComponentType) : IPerkComponent
{
    /// <summary>
    /// The type comes from the constructor, so each kind of object needs its own registered
    /// processor that accepts this record.
    /// </summary>
    public PerkComponentTargetType TargetType => PerkComponentTargetType.NoTarget;
}

public sealed record ObjectTrapPerkComponent(string TrapDefName) : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.ObjectTrap;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.NoTarget;
}

public sealed record EnemySpawnPerkComponent(EnemyBehaviorTypes BehaviorTypes, int Quantity) : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.EnemySpawn;

    public PerkComponentTargetType TargetType => PerkComponentTargetType.Players;
}

/// <summary>
/// It holds no boost values. A processor can reach the perk through PerkApplication.
/// </summary>
public sealed record AttributeBoosterPerkComponent(PerkComponentTargetType TargetType) : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.AttributeBooster;
}

public sealed record ResetAgroOnPlayerPerkComponent : IPerkComponent
{
    public PerkComponentTypes ComponentType => PerkComponentTypes.ResetAgroOnPlayer;

    /// <summary>
    /// The targets are the enemies. The player who released the perk is the application's Owner.
    /// </summary>
    public PerkComponentTargetType TargetType => PerkComponentTargetType.Enemies;
}
