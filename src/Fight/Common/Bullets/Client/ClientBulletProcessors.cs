/*
 * Moves client bullets in every frame, so that they do not wait for the next server position.
 * AddBullet puts a bullet into the processor's list, and OnUpdate works through that list; OnTick
 * does nothing here. Straight bullets chase the last known server position with Interpolate or run
 * ahead of it with Extrapolate, while ballistic ones only count time. During updates, a bullet
 * leaves the list only when it is inactive and its displayed flight is over.
 */
namespace Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

/// <summary>Moves the displayed straight bullets in every frame, slightly behind or ahead of the last known position.</summary>
public abstract class BaseClientStraightBulletProcessor<TStraightforwardBullet> : IBulletProcessor<TStraightforwardBullet>, IUpdateable
    where TStraightforwardBullet : ClientStraightforwardBullet
{
    protected List<TStraightforwardBullet> ActiveBullets { get; } = [];

    public virtual void AddBullet(TStraightforwardBullet newOwnBullet)
    {
        // A pooled bullet still has the drawn position of its last flight, and Initialize does not
        // reset it. StartPosition is read here, so the bullet must be initialized before it is
        // added.
        newOwnBullet.VisualPosition = newOwnBullet.StartPosition;
        ActiveBullets.Add(newOwnBullet);
    }

    public virtual void OnTick()
    {
    }

    public virtual void OnUpdate(float deltaTime)
    {
        for (var i = ActiveBullets.Count - 1; i >= 0; i--)
        {
            var bullet = ActiveBullets[i];
            if (bullet is { IsReachFinish: true, IsActive: false })
            {
                // Releases at most one bullet per frame. The remaining ones continue in the next frame.
                ActiveBullets.RemoveAt(i);
                bullet.ReleaseSelf();
                return;
            }
            if (bullet.IsReachFinish)
                continue;

            var toTarget = (bullet.Position - bullet.VisualPosition).SqrMagnitude();
            // Compares how far the drawn and the known position are from the start. Drawn at 3
            // with the known position at 5 gives 9 < 25, so the bullet catches up. Equal
            // distances, as at the start, count as running ahead.
            if ((bullet.StartPosition - bullet.VisualPosition).SqrMagnitude() < (bullet.Position - bullet.StartPosition).SqrMagnitude())
                Interpolate(bullet, toTarget, deltaTime);
            else
                Extrapolate(bullet, toTarget, deltaTime);
        }
    }

    public virtual void Dispose()
    {
        foreach (var bullet in ActiveBullets)
        {
            bullet.ReleaseSelf();
            bullet.Dispose();
        }
        ActiveBullets.Clear();
        GC.SuppressFinalize(this);
    }

    protected static void Interpolate(ClientStraightforwardBullet clientBullet, float toTargetSqrDistance, float deltaTime)
    {
        if (toTargetSqrDistance > clientBullet.MaxSqrInterpolationDistanceDelay)
        {
            // Limits the lag by a jump along the flight line. With a limit of 0.6 units (0.36
            // squared), a bullet 2 units behind is put 0.6 units behind the known position.
            clientBullet.VisualPosition = clientBullet.Position
                - clientBullet.Velocity.normalized * Mathf.Sqrt(clientBullet.MaxSqrInterpolationDistanceDelay);
            // The jump has changed the gap, and the comparison with the step below needs the new
            // one.
            toTargetSqrDistance = (clientBullet.Position - clientBullet.VisualPosition).SqrMagnitude();
        }

        var step = clientBullet.Speed * deltaTime;
        if (toTargetSqrDistance <= step * step)
        {
            if (clientBullet.IsActive)
            {
                Extrapolate(clientBullet, toTargetSqrDistance, deltaTime);
            }
            else
            {
                clientBullet.VisualPosition = clientBullet.Position;
                clientBullet.IsReachFinish = true;
            }
        }
        clientBullet.VisualPosition += clientBullet.Velocity * deltaTime;
    }

    protected static void Extrapolate(ClientStraightforwardBullet clientBullet, float sqrDistanceFromCurrent, float deltaTime)
    {
        // An inactive bullet gets no further positions, so there is nothing left to run ahead of.
        // It is only marked here; OnUpdate releases it in a later frame.
        if (!clientBullet.IsActive)
            clientBullet.IsReachFinish = true;
        else if (sqrDistanceFromCurrent < clientBullet.MaxSqrExtrapolateDistance)
            clientBullet.VisualPosition += clientBullet.Velocity * deltaTime;
    }
}

public sealed class ClientStraightforwardBulletProcessor : BaseClientStraightBulletProcessor<ClientStraightforwardBullet>;

public sealed class ClientCumulativeBulletProcessor : BaseClientStraightBulletProcessor<ClientCumulativeBullet>
{
    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        // Runs after the base update, because it needs the new drawn positions. A bullet drawn 3
        // units from its start with a range of 12 gets 0.25.
        foreach (var bullet in ActiveBullets)
            bullet.CumulativeClientValue = (bullet.VisualPosition - bullet.StartPosition).magnitude / bullet.MaxDistance;
    }
}

/// <summary>Updates the time of thrown bullets, from which views calculate their position on the curve.</summary>
public sealed class ClientBallisticBulletProcessor : IBulletProcessor<ClientBallisticBullet>, IUpdateable
{
    private readonly List<ClientBallisticBullet> _bullets = [];

    public void AddBullet(ClientBallisticBullet newOwnBullet) => _bullets.Add(newOwnBullet);

    public void OnTick()
    {
    }

    public void OnUpdate(float deltaTime)
    {
        for (var i = _bullets.Count - 1; i >= 0; i--)
        {
            var bullet = _bullets[i];
            // Time alone is not enough: while the server bullet is active, the bullet stays in the
            // list. When that one ends, LiveTime starts again at 0, so the release waits until it
            // has reached FlyDuration once more.
            if (bullet is { IsReachLiveTime: true, IsActive: false })
            {
                _bullets.RemoveAt(i);
                bullet.ReleaseSelf();
                continue;
            }
            bullet.LiveTime += deltaTime;
            // With a FlyDuration of 2 seconds, a LiveTime of 0.5 gives 0.25. The value passes 1 if
            // the server bullet outlasts its flight time.
            bullet.OnCurvePosition = bullet.LiveTime / bullet.FlyDuration;
        }
    }

    public void Dispose()
    {
        foreach (var bullet in _bullets)
        {
            bullet.ReleaseSelf();
            bullet.Dispose();
        }
        _bullets.Clear();
    }
}
