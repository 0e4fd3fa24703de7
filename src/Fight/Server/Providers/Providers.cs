/*
 * Reuses path agents, status effect holders and enemy weapons instead of creating them each time.
 * Each provider keeps returned objects on a stack; a get method pops one or, if the stack is
 * empty, creates one. ProviderContainer bundles the three, and its Dispose ends the pools of
 * agents and weapons: from then on their get methods return null, and what comes back is no longer
 * kept.
 */
using Game.Common.Fight.Helpers;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;
using Game.Server.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.Providers;

// Pools for the parts of enemies, and for the path agents of bots. The part that was returned last is reused first.

public interface IPathAgentProvider : IPoolHolder
{
    /// <summary>Returns an agent, or null after the end of the match.</summary>
    PathAgent? GetPathAgent(Vector2 position);

    void ReturnPathAgent(PathAgent pathAgent);
}

public interface IStatusEffectHolderProvider
{
    StatusEffectHolder GetStatusEffectsHolder();

    void ReturnStatusEffectsSystem(StatusEffectHolder statusEffectHolder);
}

public interface IEnemyWeaponProvider : IPoolHolder
{
    /// <summary>Returns a weapon, or null after the end of the match.</summary>
    EnemyWeapon? GetEnemyWeapon();

    void ReturnEnemyWeapon(EnemyWeapon weapon);
}

public interface IProviderContainerEntity : IDisposable
{
    IPathAgentProvider PathAgentProvider { get; }

    IStatusEffectHolderProvider StatusEffectHolderProvider { get; }

    IEnemyWeaponProvider EnemyWeaponProvider { get; }
}

public sealed class PathAgentProvider(Container container) : IPathAgentProvider
{
    private readonly Stack<PathAgent> _cached = new();
    private bool _liveTimeEnded;

    /// <summary>
    /// Looked up on first use and then kept.
    /// </summary>
    private PathWorld PathWorld => field ??= container.GetSingleton<PathWorld>();

    public PathAgent? GetPathAgent(Vector2 position)
    {
        if (_liveTimeEnded)
            return null;
        // A new agent gets its position on creation, a reused one through Reset.
        if (!_cached.TryPop(out var pathAgent))
            return PathWorld.CreateAgent(position);
        pathAgent.Reset(position);
        return pathAgent;
    }

    public void ReturnPathAgent(PathAgent pathAgent)
    {
        // After the end of the match, a returned agent is simply dropped.
        if (!_liveTimeEnded)
            _cached.Push(pathAgent);
    }

    public void ReleasePools()
    {
        _cached.Clear();
        _liveTimeEnded = true;
    }
}

public sealed class StatusEffectHolderProvider(Container container) : IStatusEffectHolderProvider
{
    private readonly Stack<StatusEffectHolder> _cached = new();

    /// <summary>
    /// This pool has no end, so the result isn't nullable, unlike those of the other two providers.
    /// </summary>
    public StatusEffectHolder GetStatusEffectsHolder() => _cached.TryPop(out var holder) ? holder : container.Create<StatusEffectHolder>();

    public void ReturnStatusEffectsSystem(StatusEffectHolder statusEffectHolder)
    {
        ArgumentNullException.ThrowIfNull(statusEffectHolder);
        // A holder without a target goes back as it is. Otherwise the effects are cleared while
        // the target is still set, and then the link is cut on both sides. If the target kept its
        // reference, it would share the holder with the next user.
        if (statusEffectHolder.Target is { } target)
        {
            statusEffectHolder.ClearAllEffects();
            target.StatusEffectHolderBase = null;
            statusEffectHolder.Target = null;
            statusEffectHolder.AggrTarget = null;
        }
        _cached.Push(statusEffectHolder);
    }
}

public sealed class EnemyWeaponProvider(Container container) : IEnemyWeaponProvider
{
    private readonly Stack<EnemyWeapon> _cached = new();
    private bool _liveTimeEnded;

    public EnemyWeapon? GetEnemyWeapon()
    {
        if (_liveTimeEnded)
            return null;
        return _cached.TryPop(out var weapon) ? weapon : container.Create<EnemyWeapon>();
    }

    public void ReturnEnemyWeapon(EnemyWeapon weapon)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        // GetEnemyWeapon hands out pooled weapons without a reset, so it has to happen here.
        weapon.Reset();
        if (_liveTimeEnded)
            weapon.DestroySelf();
        else
            _cached.Push(weapon);
    }

    public void ReleasePools()
    {
        // Destroys only the idle weapons. Those still in use are destroyed when they are returned,
        // because of the flag set below.
        while (_cached.TryPop(out var weapon))
            weapon.DestroySelf();
        _liveTimeEnded = true;
    }
}

public sealed class ProviderContainer(
    IPathAgentProvider pathAgentProvider, IStatusEffectHolderProvider statusEffectHolderProvider, IEnemyWeaponProvider enemyWeaponProvider)
    : IProviderContainerEntity
{
    public IPathAgentProvider PathAgentProvider { get; } = pathAgentProvider;

    public IStatusEffectHolderProvider StatusEffectHolderProvider { get; } = statusEffectHolderProvider;

    public IEnemyWeaponProvider EnemyWeaponProvider { get; } = enemyWeaponProvider;

    /// <summary>
    /// The status effect holders are left out, since their provider has no ReleasePools.
    /// </summary>
    public void Dispose()
    {
        PathAgentProvider.ReleasePools();
        EnemyWeaponProvider.ReleasePools();
    }
}
