/*
 * Launches the own player's bullets as soon as his weapon enters the shooting state, and later
 * pairs them with the server's. Rules watches the weapons and calls Fire, which fills the shared
 * descriptor with a start and a flight from the weapon's ShotPattern. Launch then creates the
 * bullet, registers it, puts it on the waiting list and announces it through Fired. When a bullet
 * of the server arrives, TryFollow looks for a waiting one to attach it to. The descriptor also
 * refers back to this entity, whose FindTouched tells what a moving bullet hits first.
 */
using Game.Client.Fight.Actors.Enemies;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Common.Fight.WeaponSystem.Weapons.Client;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Client.Fight.WeaponSystem;

/// <summary>
/// Lets the bullets of the own player leave when he shoots, and not one round trip later. They fly as the server's will, so that the server
/// only adds what could not be foreseen.
/// </summary>
public sealed partial class OwnShots : Entity, ISingleton, IListener, IShotTargets
{
    /// <summary>
    /// Keyed by the node id of the server's weapon, so that later shots of a weapon go on with the
    /// same pattern.
    /// </summary>
    private readonly Dictionary<int, ShotPattern> _patterns = [];
    /// <summary>
    /// Shapes lie around the origin and contain no position, so all enemies with the same outline
    /// can share one.
    /// </summary>
    private readonly Dictionary<Polygon, BodyShape> _outlines = [];
    private readonly Dictionary<float, BodyShape> _circles = [];
    /// <summary>
    /// In order of launch. TryFollow takes the first match, so the oldest waiting bullet gets the
    /// server's first one.
    /// </summary>
    private readonly List<BaseClientBullet> _awaited = [];
    /// <summary>
    /// Reused for every bullet, so each case in Fire has to set what it needs anew. Created on the
    /// first shot, because the definition holders are only set after construction.
    /// </summary>
    private OwnShotDescriptor? _descriptor;

    /// <summary>Carries the bullet to draw.</summary>
    [Tracked] public partial Signal<BaseClientBullet> Fired { get; private set; }

    public IGameNodeFactory GameNodeFactory { get; set; } = null!;

    public IClientBulletSystem ClientBulletSystem { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IBulletDefHolder BulletDefHolder { get; set; } = null!;

    public IWeaponDefHolder WeaponDefHolder { get; set; } = null!;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<ClientWeaponOwn>().On(weapon => weapon.CurrentServerState).BindToValueFrom((weapon, state) =>
        {
            if (state == WeaponServerStates.Shoot && weapon.IsActing)
                Fire(weapon);
        });
    }

    /// <summary>Tells whether a bullet of the server flies here already. It is followed to its end then, and nobody else needs to draw it.</summary>
    public bool TryFollow(BaseServerBulletEntity bullet)
    {
        ArgumentNullException.ThrowIfNull(bullet);
        ForgetEnded();
        // The server's bullet has no id that is known here, so owner and weapon definition have to
        // do.
        var shot = _awaited.Find(shot => shot.OwnerNetId == bullet.OwnerNetId && shot.ParentWeaponId == bullet.SourceWeaponDefId);
        switch (shot, bullet)
        {
            case (ClientStraightforwardBullet straight, ServerStraightforwardBullet real):
                straight.ServerBullet = real;
                return true;
            case (ClientBallisticBullet thrown, ServerBallisticBullet real):
                thrown.ServerBullet = real;
                return true;
            case (ClientBallisticBullet, ServerDelayedEffectBullet):
                // Nothing is attached to this bullet, so it has to leave the list here. Otherwise
                // it could be matched again by the next one.
                _awaited.Remove(shot);
                return true;
            default:
                // Nothing is waiting, or the kinds don't fit together. The caller has to draw the
                // bullet then.
                return false;
        }
    }

    (IUniversalImpactApi Target, float Share)? IShotTargets.FindTouched(
        Vector2 from, Vector2 way, float radius, List<IUniversalImpactApi> touched)
    {
        (IUniversalImpactApi, float Share)? first = null;
        foreach (var target in Node.Domain.Living<IUniversalImpactApi>())
        {
            // Targets in the touched list are passed over, so that a bullet that flies on doesn't
            // hit the same one twice.
            if (target.ActorType == ActorType.Player || !target.CanReceiveDamage || touched.Contains(target))
                continue;
            // The start is taken relative to the target, since shapes lie around the origin: from
            // (4, 0), a target at (10, 0) gives (-6, 0).
            var (shape, start) = (GetShape(target), from - target.Position);
            // Stays 0 if the bullet touches the target from the start, since the sweep is skipped
            // then. Such a target comes before those further along the way.
            var share = 0f;
            if (shape.Distance(start, out _) > radius && !shape.Sweep(start, way, radius, out share, out _))
                continue;
            if (first is null || share < first.Value.Share)
                first = (target, share);
        }
        return first;
    }

    private void Fire(ClientWeaponOwn weapon)
    {
        // Without a bullet it only strikes.
        if (weapon.ServerWeaponToWrap is not { WeaponDef.Bullet: not null, WeaponSkinDef.Bullet: not null } real
            || weapon.Player?.CurrentStateToView is not { } shooter)
        {
            return;
        }
        if (!_patterns.TryGetValue(real.Node.Id, out var pattern))
            _patterns.Add(real.Node.Id, pattern = new ShotPattern(real));
        var shot = _descriptor ??= new OwnShotDescriptor(BulletDefHolder, WeaponDefHolder) { Targets = this };
        // A burst of 5 without delay leaves at once, with places 0 to 4. With a delay, each call
        // launches one bullet, and the others need a shooting state of their own.
        var together = real.BurstDelay == 0 ? real.BurstCount : 1;
        for (var place = 0; place < together; place++)
        {
            // Other projectile types launch nothing here.
            switch (real.ProjectileType)
            {
                case ProjectileType.Bullet or ProjectileType.PenetratingBullet:
                    Aim(place);
                    Launch<ClientStraightforwardBullet>(shot);
                    break;
                case ProjectileType.CumulativeBullet:
                    Aim(place);
                    Launch<ClientCumulativeBullet>(shot);
                    break;
                case ProjectileType.BallisticProjectile:
                    shot.Describe(weapon);
                    shot.FlyDuration = pattern.GetFlightTime(real.ShootDistance);
                    (shot.StartPosition, shot.TargetPosition) = pattern.DrawThrow(
                        shooter.Position, weapon.AttackVector * real.ShootDistance, place, together);
                    Launch<ClientBallisticBullet>(shot);
                    break;
                case ProjectileType.DelayedEffect:
                    shot.Describe(weapon);
                    shot.FlyDuration = pattern.GetFlightTime(real.RangeOfAction);
                    // Start and target are the same, so the bullet stays where the shooter stood
                    // until its time is over. TryFollow pairs it with a ServerDelayedEffectBullet.
                    shot.StartPosition = shot.TargetPosition = shooter.Position;
                    Launch<ClientBallisticBullet>(shot);
                    break;
            }
        }

        void Aim(int place)
        {
            shot.Describe(weapon);
            (shot.StartPosition, shot.Velocity) = pattern.DrawStraight(shooter.Position, weapon.AttackVector, place, together);
            // Has to come last, since FindReach reads the start and velocity set above. The pair
            // holds the weapon's range and how much of it the arena leaves.
            shot.Distance = (real.ShootDistance, FindReach(shot, real.ShootDistance));
        }
    }

    /// <summary>
    /// Called before each search and each launch. A reused bullet would otherwise be in the list
    /// twice.
    /// </summary>
    private void ForgetEnded() => _awaited.RemoveAll(static shot => !shot.IsAwaited || !shot.IsActive);

    private void Launch<TBullet>(OwnShotDescriptor shot)
        where TBullet : BaseClientBullet
    {
        // Bullets that have ended may be used again by the next line.
        ForgetEnded();
        var bullet = GameNodeFactory.Create<TBullet>(shot)!;
        ClientBulletSystem.RegisterBullet(bullet);
        _awaited.Add(bullet);
        // Comes last, so that listeners get a bullet that is already registered and waiting.
        Fired.Call(bullet);
    }

    /// <summary>What stands in the arena doesn't move: one look tells how far a shot gets.</summary>
    private float FindReach(OwnShotDescriptor shot, float range)
    {
        // Rounded up to cover the whole range: with 100 ms per tick and a speed of 20, a range of
        // 11 takes 5.5 and so 6 ticks.
        var ticks = (int)MathF.Ceiling(range / (shot.Velocity.magnitude * GlobalConfiguration.Shared.TickDurationMs / 1000f));
        using var body = PhysicWorldAdapter.CreateCirclePhysicBody(this, shot.Radius, shot.StartPosition, LogicalBodyTypes.Bullet);
        body.Velocity = shot.Velocity;
        var stop = (Vector2?)null;
        // Only the first touch counts; later ones in the same update don't replace it.
        body.OnTouch += _ => stop ??= body.Position;
        for (var tick = 0; tick < ticks && stop is null; tick++)
            body.ForceSeparateBodyUpdate();
        // The bullet's edge and not its centre ends at the range. With range 10 and radius 0.5 the
        // reach is 9.5; a touch after 4 gives 4, one after 9.8 still 9.5.
        var reach = range - shot.Radius;
        return stop is { } point ? Math.Min((point - shot.StartPosition).magnitude, reach) : reach;
    }

    private BodyShape GetShape(IUniversalImpactApi target)
    {
        // Enemies without settings fall through to the circle, like all other targets.
        if (target is Enemy { SettingsData: { } settings })
        {
            var outline = settings.GetEnemyViewDef().Polygon;
            if (!_outlines.TryGetValue(outline, out var shape))
                _outlines.Add(outline, shape = new BodyShape(outline.Points));
            return shape;
        }
        if (!_circles.TryGetValue(target.Radius, out var circle))
            _circles.Add(target.Radius, circle = new BodyShape(target.Radius));
        return circle;
    }
}
