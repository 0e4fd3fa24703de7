/*
 * Runs groups of systems once per tick, each group in the order in which its systems were added.
 * Init fills a provider's list, PerformTick walks it, and finishing the entity disposes the
 * systems and empties it. The derived providers differ only in type, by which the session looks up
 * each group.
 */
namespace Game.Common.Fight.PvpCore;

/// <summary>An ordered list of systems that run together in each tick.</summary>
public interface ITickProvider : ISingleton, IManagedLifetime, IClientManagedLifetime
{
    /// <summary>Appends systems to the list.</summary>
    void Init(params ITickable[] tickables);

    void PerformTick();
}

public interface IWeaponTickProvider : ITickProvider;

public interface IPerkTickProvider : ITickProvider;

public interface IBoostSystemTickProvider : ITickProvider;

public abstract class ServerAndClientTickProvider : Entity, ITickProvider
{
    private readonly List<ITickable> _tickables = [];
    private readonly StepGuard _steps = new();

    public void Init(params ITickable[] tickables) => _tickables.AddRange(tickables);

    public void PerformTick()
    {
        // A system that throws stays in the list and runs again next tick. Tick must not call Init
        // on its own provider, since changing the list here breaks the enumeration outside the
        // guard.
        foreach (var tickable in _tickables)
            _steps.Run(tickable, static tickable => tickable.Tick());
    }

    public void OnStart()
    {
    }

    public void OnStartClient()
    {
    }

    public void OnFinish() => Release();

    public void OnFinishClient() => Release();

    private void Release()
    {
        foreach (var tickable in _tickables)
            (tickable as IDisposable)?.Dispose();
        // On a client both finish methods may run, so the emptied list keeps the second call from
        // disposing the systems again.
        _tickables.Clear();
    }
}

public sealed class ServerAndClientWeaponTickProvider : ServerAndClientTickProvider, IWeaponTickProvider;

public sealed class ServerAndClientPerkTickProvider : ServerAndClientTickProvider, IPerkTickProvider;

public sealed class BoostSystemTickProvider : ServerAndClientTickProvider, IBoostSystemTickProvider;

/// <summary>
/// Has no interface of its own, so the session looks it up by this class.
/// </summary>
public sealed class BattleEventSystemTickProvider : ServerAndClientTickProvider;
