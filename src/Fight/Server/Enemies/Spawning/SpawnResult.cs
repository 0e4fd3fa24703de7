using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.SpawnSystem;

public enum SpawnStates
{
    None = 0,
    Promised = 1,
    Alive = 2,
    Dead = 3,
}

/// <summary>
/// The result of a spawn request: first the promise of an enemy, and then the enemy. Results are pooled, so holders have to compare
/// <see cref="Use"/> to notice whether theirs was reused.
/// </summary>
public sealed class SpawnResult : IPoolableByInstanceId
{
    public uint InstanceId { get; set; }

    /// <summary>The number of requests for which this object was used.</summary>
    public int Use { get; set; }

    public SpawnStates State { get; set; }

    public int TicksFromPromised { get; set; }

    /// <summary>The ticks until the enemy is created.</summary>
    public int PromiseDuration { get; set; }

    public Vector2 Position { get; set; }

    public EnemySettingsInfo Descriptor { get; set; }

    public EnemyBehaviorTypes BehaviorType { get; set; }

    public Action<Enemy>? OnCreated { get; set; }

    public Enemy? Result { get; set; }
}

/// <summary>The initial values of an enemy. The spawn system reuses a single descriptor.</summary>
public sealed class ServerEnemyDescriptor : IGameNodeDescriptor
{
    public Vector2 Position { get; set; }

    public EnemySettingsInfo EnemyDescriptor { get; set; }

    public PathAgent? PathAgent { get; set; }

    public StatusEffectHolder? StatusEffectHolder { get; set; }

    public EnemyWeapon? EnemyMainWeapon { get; set; }

    public EnemyWeapon? EnemyCounterAttackWeapon { get; set; }
}
