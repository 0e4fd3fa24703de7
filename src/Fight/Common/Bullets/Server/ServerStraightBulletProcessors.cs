/*
 * Flies the server's straight bullets and decides what happens when they touch something or reach
 * their range. In each tick, Fly moves a bullet by one physics step, and touches come back through
 * the bullet's OnPhysicCollision event to OnTouched. If the bullet is still active afterwards, its
 * range is checked. The derived processors choose the damage, the explosion and the moment of
 * release, while the base class owns the list and the event subscription, which Release ends
 * together.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>Moves straight bullets by one physics step per tick.</summary>
public abstract class BaseServerStraightBulletProcessor<TBullet>(IAttackDescriptorResolver attackDescriptorResolver) : IBulletProcessor<TBullet>
    where TBullet : ServerStraightforwardBullet
{
    /// <summary>
    /// Ends the flight slightly before the exact range, so that float rounding does not cost
    /// another step.
    /// </summary>
    protected const float ReachDistanceFloatTolerance = 0.02f;

    private readonly List<TBullet> _activeBullets = [];
    private readonly StepGuard _steps = new();

    /// <summary>
    /// Created once per processor, so that the loop in OnTick does not allocate a delegate for each
    /// bullet.
    /// </summary>
    private Action<TBullet> Step => field ??= Fly;

    // Cached, so that all bullets share one delegate.
    private Action<ServerStraightforwardBullet, object> Touched => field ??= OnPhysicCollision;

    public void AddBullet(TBullet newOwnBullet)
    {
        _activeBullets.Add(newOwnBullet);
        newOwnBullet.OnPhysicCollision += Touched;
    }

    public void OnTick()
    {
        // Backwards, because bullets that end during the loop are removed from the list.
        for (var i = _activeBullets.Count - 1; i >= 0; i--)
        {
            var bullet = _activeBullets[i];
            // A bullet whose attack throws an exception is released: it must neither stop the other bullets nor fail again in every tick.
            if (!_steps.Run(bullet, Step) && bullet.IsActive)
                Release(bullet);
        }
    }

    public void Dispose()
    {
        foreach (var bullet in _activeBullets)
        {
            bullet.OnPhysicCollision -= Touched;
            bullet.ReleaseSelf();
            bullet.Dispose();
        }
        _activeBullets.Clear();
        GC.SuppressFinalize(this);
    }

    protected static float Travelled(TBullet bullet) => (bullet.Position - bullet.StartPosition).magnitude;

    /// <summary>Called at the point of contact. The bullet flies on unless the override releases it.</summary>
    protected abstract void OnTouched(TBullet bullet, object collidedObject);

    /// <summary>
    /// Overrides must release the bullet. Otherwise it stays in the list, and this is called again
    /// in the following ticks.
    /// </summary>
    protected abstract void OnRangeReached(TBullet bullet);

    /// <summary>
    /// Leaves the BaseDamageValue of the descriptors as it is. Without targets, the resolver gets
    /// an empty array.
    /// </summary>
    protected void Resolve(TBullet bullet, params object?[] suggestedTargets)
    {
        foreach (var descriptor in bullet.AttackDescriptors)
            attackDescriptorResolver.Resolve(descriptor, bullet.Position, suggestedTargets);
    }

    /// <summary>
    /// The damage must be passed as an int. A float would bind to the params overload, which would
    /// take the number for a target.
    /// </summary>
    protected void Resolve(TBullet bullet, int damage, object? collidedObject)
    {
        foreach (var descriptor in bullet.AttackDescriptors)
        {
            // Set right before each use, because the descriptors are shared by the weapon's
            // bullets and may still hold the damage of another hit.
            descriptor.BaseDamageValue = damage;
            attackDescriptorResolver.Resolve(descriptor, bullet.Position, [collidedObject]);
        }
    }

    protected void Release(TBullet bullet)
    {
        bullet.OnPhysicCollision -= Touched;
        _activeBullets.Remove(bullet);
        bullet.ReleaseSelf();
    }

    private void Fly(TBullet bullet)
    {
        bullet.PerformPhysicStep();
        // A touch during the step may have released the bullet. Its body is then parked far from
        // the flight, so syncing and checking the range would give a wrong position and a second
        // ending.
        if (!bullet.IsActive)
            return;
        bullet.SyncPosition();
        // With a range of 10 and a radius of 0.3, the range counts as reached once the centre has
        // travelled more than 9.68.
        if (bullet.MaxDistance - bullet.Size - Travelled(bullet) < ReachDistanceFloatTolerance)
            OnRangeReached(bullet);
    }

    private void OnPhysicCollision(ServerStraightforwardBullet touching, object collidedObject)
    {
        // One step can touch several bodies. If the first touch released the bullet, the later
        // ones are ignored here.
        if (touching is not TBullet { IsActive: true } bullet)
            return;
        // Attack and explosion use Position, which would otherwise still be that of the previous
        // tick.
        bullet.SyncPosition();
        OnTouched(bullet, collidedObject);
    }
}

public sealed class ServerStraightforwardBulletProcessor(IAttackDescriptorResolver attackDescriptorResolver)
    : BaseServerStraightBulletProcessor<ServerStraightforwardBullet>(attackDescriptorResolver)
{
    protected override void OnTouched(ServerStraightforwardBullet bullet, object collidedObject)
    {
        Resolve(bullet, collidedObject);
        // Must come before Release: a client bullet ignores explosions once it has seen its server
        // bullet inactive.
        bullet.ServerExplode.Call(bullet.Position);
        Release(bullet);
    }

    protected override void OnRangeReached(ServerStraightforwardBullet bullet)
    {
        Resolve(bullet);
        // Without a hit, only an area attack is shown as an explosion; other bullets just vanish
        // at the end of their range.
        if (bullet.HitsAnArea)
            bullet.ServerExplode.Call(bullet.Position);
        Release(bullet);
    }
}

public sealed class ServerStraightCumulativeBulletProcessor(IAttackDescriptorResolver attackDescriptorResolver)
    : BaseServerStraightBulletProcessor<ServerStraightCumulativeBullet>(attackDescriptorResolver)
{
    protected override void OnTouched(ServerStraightCumulativeBullet bullet, object collidedObject) => Finish(bullet, collidedObject);

    protected override void OnRangeReached(ServerStraightCumulativeBullet bullet) => Finish(bullet, null);

    private void Finish(ServerStraightCumulativeBullet bullet, object? collidedObject)
    {
        var share = Travelled(bullet) / bullet.MaxDistance;
        // A base damage of 100 and a multiplier of 0.5, after 6 of 12 units, give 100 + 0.5 * 0.5
        // * 100 = 125. The cast drops any fraction.
        Resolve(bullet, (int)(bullet.DefDamageValue + bullet.CumulativeDamageMultiplier * share * bullet.DefDamageValue), collidedObject);
        if (collidedObject is not null || bullet.HitsAnArea)
            bullet.ServerExplode.Call(bullet.Position);
        Release(bullet);
    }
}

public sealed class ServerStraightFlyThrowBulletProcessor(IAttackDescriptorResolver attackDescriptorResolver)
    : BaseServerStraightBulletProcessor<ServerStraightFlyThrowBullet>(attackDescriptorResolver)
{
    /// <summary>
    /// Indexed by the hit number minus one; the length is also the number of hits allowed. A damage
    /// of 80 gives 80, 40 and 20, and a fourth touch only releases the bullet.
    /// </summary>
    private static readonly float[] PerCollisionDamageMultiplier = [1f, 0.5f, 0.25f];

    protected override void OnTouched(ServerStraightFlyThrowBullet bullet, object collidedObject)
    {
        bullet.CollisionCount++;
        // Checked first, so that the index below stays within the table. A touch beyond the limit
        // causes neither damage nor an explosion, even on an obstacle.
        if (bullet.CollisionCount > PerCollisionDamageMultiplier.Length)
        {
            Release(bullet);
        }
        else if (collidedObject is IObstacle)
        {
            // An obstacle stops the bullet with an explosion, but no attack is resolved against
            // it.
            bullet.ServerExplode.Call(bullet.Position);
            Release(bullet);
        }
        else
        {
            Resolve(bullet, (int)(bullet.DefDamageValue * PerCollisionDamageMultiplier[bullet.CollisionCount - 1]), collidedObject);
            bullet.ServerExplode.Call(bullet.Position);
        }
    }

    protected override void OnRangeReached(ServerStraightFlyThrowBullet bullet) => Release(bullet);
}
