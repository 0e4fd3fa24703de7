/*
 * Runs server bullets that act after a set time instead of on contact. OnTick adds the tick length
 * to each bullet's LiveTime; once Duration is reached, TakeEffect calls OnTimeUp, resolves the
 * attacks at TargetPosition, and the bullet is released.
 */
using Game.Common.Fight.WeaponSystem.AttackDescriptors;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

public abstract class ServerTimedBulletProcessor<TBullet>(IAttackDescriptorResolver attackDescriptorResolver, int tickDurationMs)
    : IBulletProcessor<TBullet>
    where TBullet : ServerTimedBullet
{
    private readonly float _tickDurationS = tickDurationMs / 1000f;
    private readonly List<TBullet> _activeBullets = [];
    private readonly StepGuard _steps = new();

    public void AddBullet(TBullet newOwnBullet) => _activeBullets.Add(newOwnBullet);

    public void OnTick()
    {
        for (var i = _activeBullets.Count - 1; i >= 0; i--)
        {
            var bullet = _activeBullets[i];
            bullet.LiveTime += _tickDurationS;
            // With ticks of 50 ms and a duration of 0.12 seconds, the bullet acts in the third
            // tick, at 0.15.
            if (bullet.LiveTime < bullet.Duration)
                continue;
            // A bullet whose attack throws an exception is released like the others: it must neither stop them nor fail again in every tick.
            _steps.Run(bullet, TakeEffect);
            // Searches for the bullet instead of using the index, so it stays correct even if the
            // attack has changed the list.
            _activeBullets.Remove(bullet);
            bullet.ReleaseSelf();
        }
    }

    /// <summary>
    /// Bullets that are still waiting are released without taking effect.
    /// </summary>
    public void Dispose()
    {
        foreach (var bullet in _activeBullets)
        {
            bullet.ReleaseSelf();
            bullet.Dispose();
        }
        _activeBullets.Clear();
        GC.SuppressFinalize(this);
    }

    protected virtual void OnTimeUp(TBullet bullet)
    {
    }

    private void TakeEffect(TBullet bullet)
    {
        // Runs before the attacks, so a ballistic bullet has already signalled its explosion if
        // one of them throws.
        OnTimeUp(bullet);
        foreach (var descriptor in bullet.AttackDescriptors)
            attackDescriptorResolver.Resolve(descriptor, bullet.TargetPosition, []);
    }
}

public sealed class ServerBallisticBulletProcessor(IAttackDescriptorResolver attackDescriptorResolver, int tickDurationMs)
    : ServerTimedBulletProcessor<ServerBallisticBullet>(attackDescriptorResolver, tickDurationMs)
{
    protected override void OnTimeUp(ServerBallisticBullet bullet) => bullet.ServerExplode.Call(bullet.TargetPosition);
}

/// <summary>
/// Keeps the empty OnTimeUp, so its attacks are resolved without an explosion signal from here.
/// </summary>
public sealed class ServerDelayedEffectBulletProcessor(IAttackDescriptorResolver attackDescriptorResolver, int tickDurationMs)
    : ServerTimedBulletProcessor<ServerDelayedEffectBullet>(attackDescriptorResolver, tickDurationMs);
