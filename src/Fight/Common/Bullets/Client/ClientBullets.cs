using Game.Common.Definitions.Models;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponSkinDef;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ClientBullets;

/// <summary>The displayed counterpart of a server bullet. It moves in every frame, not just when an update arrives.</summary>
public abstract partial class BaseClientBullet : BaseBulletEntity
{
    private bool _isOver;

    /// <summary>The last known position of the server bullet.</summary>
    public virtual Vector2 Position { get; set; }

    public int ParentWeaponId { get; private set; }

    public float BulletGraphicsScale { get; private set; }

    public float BulletGraphicsExplosionScale { get; private set; }

    public string BulletGraphicsResourceId { get; private set; } = "";

    public string BulletGraphicsExplosionAnimationResourceId { get; private set; } = "";

    public CameraShakeType BulletExplosionCameraShake { get; private set; }

    /// <summary>Raised with the position of the explosion.</summary>
    [Sync] public partial Signal<Vector2> Explode { get; private set; }

    public string GetBulletResourceId() => BulletGraphicsResourceId;

    protected void ApplyDescriptor<TServerBullet>(CommonClientBulletDescriptor<TServerBullet> descriptor)
        where TServerBullet : BaseServerBulletEntity
    {
        _isOver = false;
        ParentWeaponId = descriptor.ServerBullet.SourceWeaponDefId;
        BulletGraphicsResourceId = descriptor.BulletGraphicsResourceId;
        BulletGraphicsExplosionAnimationResourceId = descriptor.BulletGraphicsExplosionResourceId;
        BulletGraphicsScale = descriptor.BulletGraphicsScale;
        BulletGraphicsExplosionScale = descriptor.BulletGraphicsExplosionScale;
        BulletExplosionCameraShake = descriptor.BulletExplosionCameraShake;
    }

    /// <summary>
    /// Copies the state of the server bullet until that one ends. Later changes are ignored: the server bullet is pooled, and may be fired again
    /// while this flight is still displayed.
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
        if (!_isOver)
            Explode.Call(point);
    }
}

public partial class ClientStraightforwardBullet : BaseClientBullet, IListener
{
    private const float AllowedInterpolationDelayTicks = 1.2f;
    private const float AllowedExtrapolationTicks = 1f;

    [Tracked] public partial ServerStraightforwardBullet? ServerBullet { get; set; }

    public Vector2 StartPosition { get; private set; }

    /// <summary>The position at which the bullet is drawn.</summary>
    [Tracked] public partial Vector2 VisualPosition { get; set; }

    /// <summary>The velocity in units per second.</summary>
    public Vector2 Velocity { get; private set; }

    public float Speed { get; private set; }

    public float MaxDistance { get; private set; }

    /// <summary>The square of the distance by which the displayed bullet may lag behind.</summary>
    public float MaxSqrInterpolationDistanceDelay { get; private set; }

    /// <summary>The square of the distance by which the displayed bullet may run ahead.</summary>
    public float MaxSqrExtrapolateDistance { get; private set; }

    /// <summary>Whether the displayed bullet has reached its end.</summary>
    public bool IsReachFinish { get; set; }

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (this.CastDescriptor<CommonClientBulletDescriptor<ServerStraightforwardBullet>>(bulletDescriptor) is not { } descriptor)
            return;
        var serverBullet = descriptor.ServerBullet;
        ServerBullet = serverBullet;
        ApplyDescriptor(descriptor);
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
}

public sealed partial class ClientCumulativeBullet : ClientStraightforwardBullet
{
    /// <summary>The displayed distance as a share of the bullet's range.</summary>
    [Tracked] public partial float CumulativeClientValue { get; set; }
}

public sealed partial class ClientBallisticBullet : BaseClientBullet, IListener
{
    [Tracked] public partial ServerBallisticBullet? ServerBullet { get; set; }

    [Tracked] public partial Vector2 StartPosition { get; set; }

    [Tracked] public partial Vector2 TargetPosition { get; set; }

    /// <summary>The elapsed share of the flight time. The view places the bullet on its curve accordingly.</summary>
    [Tracked] public partial float OnCurvePosition { get; set; }

    /// <summary>The time since the bullet was fired, in seconds. Starts again at 0 when the server's bullet ends.</summary>
    public float LiveTime { get; set; }

    public float FlyDuration => ServerBullet?.FlyDuration ?? 0f;

    public bool IsReachLiveTime => LiveTime >= FlyDuration;

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (this.CastDescriptor<CommonClientBulletDescriptor<ServerBallisticBullet>>(bulletDescriptor) is not { } descriptor)
            return;
        ServerBullet = descriptor.ServerBullet;
        ApplyDescriptor(descriptor);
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
}
