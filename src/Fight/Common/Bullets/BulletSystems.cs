/*
 * Routes new bullets to their processors and drives these at two rates: Tick advances all of them,
 * while on the client a coroutine also calls OnUpdate on those that support it. Disposing a system
 * also disposes the provider that it was given.
 */
using Core.Coroutines;

namespace Game.Common.Fight.WeaponSystem.BulletSystem;

public abstract class BulletSystemBase(IBulletProcessorsProvider processorsProvider) : IBulletSystem
{
    /// <summary>
    /// If TBullet has no processor, the provider logs the error and the bullet is skipped without
    /// an exception.
    /// </summary>
    public void RegisterBullet<TBullet>(TBullet bullet)
        where TBullet : IBulletGameNode => processorsProvider.GetProcessor<TBullet>()?.AddBullet(bullet);

    public void Tick()
    {
        var processors = processorsProvider.GetAllProcessors();
        for (var i = 0; i < processors.Count; i++)
            processors[i].OnTick();
    }

    public virtual void Dispose()
    {
        processorsProvider.Dispose();
        GC.SuppressFinalize(this);
    }
}

public sealed class ServerBulletSystem(IBulletProcessorsProvider processorsProvider)
    : BulletSystemBase(processorsProvider), IServerBulletSystem;

/// <summary>The client's bullet system, which also updates its bullets in every rendered frame.</summary>
public sealed class ClientBulletSystem : BulletSystemBase, IClientBulletSystem
{
    private readonly IClientBulletProcessorsProvider _processorsProvider;
    private readonly ICoroutineManager _coroutineManager;
    private readonly ulong _coroutineTag;

    public ClientBulletSystem(IClientBulletProcessorsProvider processorsProvider, ICoroutineManager coroutineManager)
        : base(processorsProvider)
    {
        _processorsProvider = processorsProvider;
        _coroutineManager = coroutineManager;
        _coroutineTag = coroutineManager.NewCoroutineTag();
        coroutineManager.RunCoroutine(UpdateEveryFrame(), _coroutineTag, null);
    }

    public override void Dispose()
    {
        // Stops the coroutine first, so that it can't update processors that the base class has
        // already disposed.
        _coroutineManager.KillCoroutines(_coroutineTag);
        base.Dispose();
    }

    private IEnumerator<YieldData> UpdateEveryFrame()
    {
        // The loop has no exit of its own; it runs until Dispose kills the coroutines with this
        // tag.
        while (true)
        {
            var processors = _processorsProvider.GetAllUpdateableProcessors();
            for (var i = 0; i < processors.Count; i++)
                processors[i].OnUpdate(_coroutineManager.LastDeltaTime);
            yield return default;
        }
    }
}
