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
/// The promise of an enemy, and then the enemy. It is used again: holders compare <see cref="Use"/> to know whether it still is
/// theirs.
/// </summary>
public sealed class SpawnResult : IPoolableByInstanceId
{
    public uint InstanceId { get; set; }

    /// <summary>Counts the enemies that it has stood for.</summary>
    public int Use { get; set; }

    public SpawnStates State { get; set; }

    public int TicksFromPromised { get; set; }

    /// <summary>Ticks until the enemy is built.</summary>
    public int PromiseDuration { get; set; }

    public Vector2 Position { get; set; }

    public EnemySettingsInfo Descriptor { get; set; }

    public EnemyBehaviorTypes BehaviorType { get; set; }

    public Action<Enemy>? OnCreated { get; set; }

    public Enemy? Result { get; set; }
}

/// <summary>What an enemy is built from. The spawn system has one and fills it anew.</summary>
public sealed class ServerEnemyDescriptor : IGameNodeDescriptor
{
    public Vector2 Position { get; set; }

    public EnemySettingsInfo EnemyDescriptor { get; set; }

    public PathAgent? PathAgent { get; set; }

    public StatusEffectHolder? StatusEffectHolder { get; set; }

    public EnemyWeapon? EnemyMainWeapon { get; set; }

    public EnemyWeapon? EnemyCounterAttackWeapon { get; set; }
}
