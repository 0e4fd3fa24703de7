using Game.Common.Definitions.Models;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponSkinDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

/// <summary>What is drawn for a bullet of the server: it moves in every frame, not only when word of the real one arrives.</summary>
public abstract partial class BaseClientBullet : BaseBulletEntity
{
    // Seconds. An own shot that the server has not confirmed by then was never fired there.
    private const float LongestWait = 3f;

    private bool _isOver;
    private float? _age;
    private int _explosionsHere;
    private int _explosionsTold;
    private int _explosionsSeen;

    /// <summary>The last known position of the real bullet.</summary>
    public virtual Vector2 Position { get; set; }

    protected bool FliesThrough { get; private set; }

    public int ParentWeaponId { get; private set; }

    public float BulletGraphicsScale { get; private set; }

    public float BulletGraphicsExplosionScale { get; private set; }

    public string BulletGraphicsResourceId { get; private set; } = "";

    public string BulletGraphicsExplosionAnimationResourceId { get; private set; } = "";

    public CameraShakeType BulletExplosionCameraShake { get; private set; }

    /// <summary>With the point of the explosion.</summary>
    [Sync] public partial Signal<Vector2> Explode { get; private set; }

    /// <summary>An own shot: it flies by itself, since word of the real one comes a round trip later.</summary>
    public bool IsForeseen { get; private set; }

    /// <summary>A foreseen one has ended here. It is kept for what the server has yet to say of it.</summary>
    [Tracked] public partial bool IsLanded { get; private set; }

    /// <summary>The server has not told of the real one yet.</summary>
    public abstract bool IsAwaited { get; }

    public string GetBulletResourceId() => BulletGraphicsResourceId;

    /// <summary>Moves a foreseen one.</summary>
    /// <returns>False when it can be given back.</returns>
    public bool FlyAhead(float deltaTime)
    {
        // Its first frame shows it at the muzzle, however long that frame takes.
        var age = _age + deltaTime ?? 0f;
        _age = age;
        if (!IsLanded)
            MoveAhead(age);
        if (!IsLanded || (!_isOver && age < LongestWait))
            return true;
        IsActive = false;
        return false;
    }

    /// <param name="age">Seconds since it was fired.</param>
    protected abstract void MoveAhead(float age);

    protected void Land()
    {
        if (IsForeseen)
            IsLanded = true;
    }

    /// <summary>What explodes here is seen once, whoever says so first.</summary>
    protected void ExplodeHere(Vector2 point)
    {
        if (++_explosionsHere > _explosionsSeen)
            ShowExplosion(point);
    }

    protected void TakeOver(ClientBulletDescriptor descriptor)
    {
        _isOver = false;
        (_age, _explosionsHere, _explosionsTold, _explosionsSeen) = (null, 0, 0, 0);
        (IsForeseen, IsLanded) = (descriptor is OwnShotDescriptor, false);
        FliesThrough = descriptor is OwnShotDescriptor { FliesThrough: true };
        ParentWeaponId = descriptor.WeaponDefId;
        BulletGraphicsResourceId = descriptor.BulletGraphicsResourceId;
        BulletGraphicsExplosionAnimationResourceId = descriptor.BulletGraphicsExplosionResourceId;
        BulletGraphicsScale = descriptor.BulletGraphicsScale;
        BulletGraphicsExplosionScale = descriptor.BulletGraphicsExplosionScale;
        BulletExplosionCameraShake = descriptor.BulletExplosionCameraShake;
    }

    /// <summary>
    /// Follows the real bullet to its end and no further: it is soon fired again, while this flight is still being drawn.
    /// </summary>
    protected void Follow(bool isActive)
    {
        if (_isOver)
            return;
        IsActive = isActive;
        _isOver = !isActive;
    }

    protected void FollowExplosion(Vector2 point)
    {
        if (_isOver || (++_explosionsTold <= _explosionsSeen && IsForeseen))
            return;
        ShowExplosion(point);
        if (!FliesThrough)
            Land();
    }

    private void ShowExplosion(Vector2 point)
    {
        _explosionsSeen++;
        Explode.Call(point);
    }
}

public partial class ClientStraightforwardBullet : BaseClientBullet, IListener
{
    private const float AllowedInterpolationDelayTicks = 1.2f;
    private const float AllowedExtrapolationTicks = 1f;

    private readonly List<IUniversalImpactApi> _touched = [];
    private IShotTargets? _targets;
    private float _radius;
    private float _reach;
    private bool _hitsAnArea;

    [Tracked] public partial ServerStraightforwardBullet? ServerBullet { get; set; }

    public Vector2 StartPosition { get; private set; }

    /// <summary>Where the bullet is drawn.</summary>
    [Tracked] public partial Vector2 VisualPosition { get; set; }

    /// <summary>Units per second.</summary>
    public Vector2 Velocity { get; private set; }

    public float Speed { get; private set; }

    public float MaxDistance { get; private set; }

    /// <summary>Square of how far the drawing may lag behind.</summary>
    public float MaxSqrInterpolationDistanceDelay { get; private set; }

    /// <summary>Square of how far the drawing may run ahead.</summary>
    public float MaxSqrExtrapolateDistance { get; private set; }

    /// <summary>The drawing has nothing more to do.</summary>
    public bool IsReachFinish { get; set; }

    public override bool IsAwaited => IsForeseen && ServerBullet is null;

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (bulletDescriptor is OwnShotDescriptor shot)
        {
            Foresee(shot);
            return;
        }
        if (this.CastDescriptor<CommonClientBulletDescriptor<ServerStraightforwardBullet>>(bulletDescriptor) is not { } descriptor)
            return;
        var serverBullet = descriptor.ServerBullet;
        ServerBullet = serverBullet;
        TakeOver(descriptor);
        Position = serverBullet.Position;
        StartPosition = serverBullet.StartPosition;
        Velocity = serverBullet.Velocity;
        Speed = Velocity.magnitude;
        MaxDistance = serverBullet.MaxDistance;
        var perTick = Speed / GlobalConfiguration.Shared.ServerFps;
        MaxSqrExtrapolateDistance = perTick * AllowedExtrapolationTicks * perTick * AllowedExtrapolationTicks;
        MaxSqrInterpolationDistanceDelay = perTick * AllowedInterpolationDelayTicks * perTick * AllowedInterpolationDelayTicks;
        OwnerNetId = serverBullet.OwnerNetId;
    }

    public void Rules(ListenerContext context)
    {
        context.For(this).On(bullet => bullet.ServerBullet!.ServerExplode).Called(FollowExplosion);
        context.For(this).On(bullet => bullet.ServerBullet != null ? bullet.ServerBullet.IsActive : (bool?)null).BindToValue(isActive =>
        {
            if (isActive is { } value)
                Follow(value);
        });
        context.For(this).On(bullet => bullet.ServerBullet != null ? bullet.ServerBullet.Position : (Vector2?)null).BindToValue(position =>
        {
            if (position is { } value && IsActive)
                Position = value;
        });
    }

    public override void OnReturningToGame() => IsReachFinish = false;

    public override void OnReturningToPool() => ServerBullet = null;

    public override void Dispose()
    {
        base.Dispose();
        ServerBullet?.Dispose();
        ServerBullet = null;
    }

    protected override void MoveAhead(float age)
    {
        var direction = Velocity.normalized;
        var goal = StartPosition + direction * Math.Min(Speed * age, _reach);
        var way = goal - VisualPosition;
        while (_targets!.FindTouched(VisualPosition, way, _radius, _touched) is { } contact)
        {
            var point = VisualPosition + way * contact.Share;
            var isLast = !FliesThrough || _touched.Count >= ServerStraightFlyThrowBulletProcessor.MostHits;
            if (!FliesThrough || !isLast)
                ExplodeHere(point);
            _touched.Add(contact.Target);
            if (!isLast)
                continue;
            VisualPosition = point;
            Land();
            return;
        }
        VisualPosition = goal;
        if (Speed * age < _reach)
            return;
        // Stopped by what stands there, or at the end of its range.
        if (_reach < MaxDistance || _hitsAnArea)
            ExplodeHere(goal);
        Land();
    }

    private void Foresee(OwnShotDescriptor shot)
    {
        TakeOver(shot);
        _touched.Clear();
        (_targets, _radius, _hitsAnArea) = (shot.Targets, shot.Radius, shot.HitsAnArea);
        (MaxDistance, _reach) = shot.Distance;
        Position = VisualPosition = StartPosition = shot.StartPosition;
        (Velocity, Speed) = (shot.Velocity, shot.Velocity.magnitude);
        OwnerNetId = shot.OwnerNetId;
        IsActive = true;
    }
}

public sealed partial class ClientCumulativeBullet : ClientStraightforwardBullet
{
    /// <summary>The drawn way as a share of the range.</summary>
    [Tracked] public partial float CumulativeClientValue { get; set; }
}

public sealed partial class ClientBallisticBullet : BaseClientBullet, IListener
{
    private float _flyDuration;

    [Tracked] public partial ServerBallisticBullet? ServerBullet { get; set; }

    [Tracked] public partial Vector2 StartPosition { get; set; }

    [Tracked] public partial Vector2 TargetPosition { get; set; }

    /// <summary>The share of the flight that is over; the view places the bullet on its curve by it.</summary>
    [Tracked] public partial float OnCurvePosition { get; set; }

    /// <summary>Seconds.</summary>
    public float LiveTime { get; set; }

    public float FlyDuration => IsForeseen ? _flyDuration : ServerBullet?.FlyDuration ?? 0f;

    public override bool IsAwaited => IsForeseen && ServerBullet is null;

    public bool IsReachLiveTime => LiveTime >= FlyDuration;

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (bulletDescriptor is OwnShotDescriptor shot)
        {
            TakeOver(shot);
            (StartPosition, TargetPosition, _flyDuration) = (shot.StartPosition, shot.TargetPosition, shot.FlyDuration);
            OwnerNetId = shot.OwnerNetId;
            IsActive = true;
            return;
        }
        if (this.CastDescriptor<CommonClientBulletDescriptor<ServerBallisticBullet>>(bulletDescriptor) is not { } descriptor)
            return;
        ServerBullet = descriptor.ServerBullet;
        TakeOver(descriptor);
        StartPosition = ServerBullet.StartPosition;
        TargetPosition = ServerBullet.TargetPosition;
        OwnerNetId = ServerBullet.OwnerNetId;
    }

    public void Rules(ListenerContext context)
    {
        context.For(this).On(bullet => bullet.ServerBullet != null ? bullet.ServerBullet.IsActive : (bool?)null).BindToValue(isActive =>
        {
            if (isActive == false && IsActive)
                LiveTime = 0f;
            if (isActive is { } value)
                Follow(value);
        });
        context.For(this).On(bullet => bullet.ServerBullet!.ServerExplode).Called(FollowExplosion);
    }

    public override void OnReturningToGame()
    {
        LiveTime = 0f;
        OnCurvePosition = 0f;
    }

    public override void OnReturningToPool() => ServerBullet = null;

    public override void Dispose()
    {
        base.Dispose();
        ServerBullet?.Dispose();
        ServerBullet = null;
    }

    protected override void MoveAhead(float age)
    {
        LiveTime = age;
        OnCurvePosition = Math.Min(age / _flyDuration, 1f);
        if (age < _flyDuration)
            return;
        ExplodeHere(TargetPosition);
        Land();
    }
}
