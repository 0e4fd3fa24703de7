/*
 * Holds the state of a straight server bullet and ties it to a physics body, which is the source
 * of its position. Initialize fills the bullet from a descriptor and builds or reuses the body;
 * the processor then drives it with PerformPhysicStep and SyncPosition. Touches of the body are
 * passed on through OnPhysicCollision. Returning to the pool parks and disables the body instead
 * of destroying it, so each flight must reset what the last one left behind. Replicas have no
 * body, which is why most body access is guarded.
 */
using Game.Common.Fight.PhysicSystem;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>A bullet that flies straight until it hits something or reaches its range.</summary>
[ServerSyncedEntity(EntityTypeCode.ServerStraightforwardBullet)]
[ClientSyncedEntity(EntityTypeCode.ServerStraightforwardBullet)]
public partial class ServerStraightforwardBullet : BaseServerBulletEntity
{
    /// <summary>Raised with the owner of each body that the bullet touches.</summary>
    public event Action<ServerStraightforwardBullet, object>? OnPhysicCollision;

    /// <summary>The physics body, which pooled bullets keep. Null for replicas.</summary>
    public IPhysicBody? PhysicBody { get; private set; }

    [Sync] public partial Vector2 Position { get; set; }

    [Sync(Always = true)] public partial Vector2 Velocity { get; set; }

    [Sync] public partial Vector2 StartPosition { get; set; }

    [Sync] public partial float MaxDistance { get; set; }

    /// <summary>The radius of the bullet.</summary>
    public float Size { get; private set; }

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (this.CastDescriptor<ServerStraightforwardBulletDescriptor>(bulletDescriptor) is { } descriptor)
            InitializeInternal(descriptor);
    }

    /// <summary>
    /// Undoes the disabling done on the return to the pool. A bullet that has not been initialized
    /// yet has no body to enable.
    /// </summary>
    public override void OnReturningToGame()
    {
        if (PhysicBody is { } body)
            body.IsEnabled = true;
    }

    public override void OnReturningToPool()
    {
        if (PhysicBody is { } body)
        {
            // Must run before the body is parked, so that Position keeps the point where the
            // flight ended and not the parking place.
            SyncPosition();
            body.IsEnabled = false;
            // Subscribers belong to one flight; a handler left here would also be called in the
            // next one.
            OnPhysicCollision = null;
            body.ForceSetPosition(PelmarWorldAdapter.ParkingPlace);
            // Also stops the body, through OnVelocityChanged.
            Velocity = Vector2.zero;
        }
        IsActive = false;
    }

    public void PerformPhysicStep() => PhysicBody?.ForceSeparateBodyUpdate();

    /// <summary>
    /// Needs a body and throws on a replica, whose Position comes from the server instead.
    /// </summary>
    public virtual void SyncPosition() => Position = PhysicBody!.Position;

    public override void Dispose()
    {
        base.Dispose();
        OnPhysicCollision = null;
        DropPhysicBody();
    }

    protected virtual void InitializeInternal(ServerStraightforwardBulletDescriptor descriptor)
    {
        ApplyDescriptor(descriptor);
        // Pooled bullets are shared by all weapons, so the body may have the wrong size.
        if (!Mathf.Approximately(Size, descriptor.BulletSize))
            DropPhysicBody();
        // Size and StartPosition must be set before the body is built, because BuildPhysicBody
        // reads them from the bullet and not from the descriptor.
        Size = descriptor.BulletSize;
        MaxDistance = descriptor.MaxDistance;
        StartPosition = descriptor.StartPosition;
        if (PhysicBody is null)
        {
            PhysicBody = BuildPhysicBody(descriptor);
            PhysicBody.OnTouch += OnTouch;
        }
        else
        {
            // A kept body is still at the parking place, whereas a new one is created at the start
            // position.
            PhysicBody.ForceSetPosition(StartPosition);
        }
        Position = StartPosition;
        // Must follow the creation of the body: OnVelocityChanged passes the value on only if
        // there is one.
        Velocity = descriptor.Velocity;
        // Comes after the values above, since the processor ignores touches of an inactive bullet.
        IsActive = true;
    }

    protected virtual IPhysicBody BuildPhysicBody(ServerStraightforwardBulletDescriptor descriptor) =>
        BuildPhysicBody(descriptor, LogicalBodyTypes.Bullet);

    protected IPhysicBody BuildPhysicBody(ServerStraightforwardBulletDescriptor descriptor, LogicalBodyTypes bodyType) =>
        descriptor.PhysicWorldAdapter.CreateCirclePhysicBody(this, Size, StartPosition, bodyType);

    /// <summary>
    /// Keeps the body's velocity equal to the synced one, so code sets only the bullet's Velocity.
    /// </summary>
    partial void OnVelocityChanged(Vector2 value)
    {
        if (PhysicBody is { } body)
            body.Velocity = value;
    }

    private void DropPhysicBody()
    {
        if (PhysicBody is not { } body)
            return;
        body.OnTouch -= OnTouch;
        body.Dispose();
        // Tells InitializeInternal to build a new body.
        PhysicBody = null;
    }

    /// <summary>
    /// Adds the bullet as sender, which lets a processor use one handler for all its bullets.
    /// </summary>
    private void OnTouch(object collidedObject) => OnPhysicCollision?.Invoke(this, collidedObject);
}

/// <summary>A bullet whose damage grows with the distance it has flown.</summary>
[ServerSyncedEntity(EntityTypeCode.ServerStraightCumulativeBullet)]
[ClientSyncedEntity(EntityTypeCode.ServerStraightCumulativeBullet)]
public sealed partial class ServerStraightCumulativeBullet : ServerStraightforwardBullet
{
    public int DefDamageValue { get; private set; }

    public float CumulativeDamageMultiplier { get; private set; }

    protected override void InitializeInternal(ServerStraightforwardBulletDescriptor descriptor)
    {
        base.InitializeInternal(descriptor);
        DefDamageValue = descriptor.DefDamageValue;
        CumulativeDamageMultiplier = descriptor.CumulativeDamageMultiplier;
    }
}

/// <summary>A bullet that flies through its targets, with less damage for each hit.</summary>
[ServerSyncedEntity(EntityTypeCode.ServerStraightFlyThrowBullet)]
[ClientSyncedEntity(EntityTypeCode.ServerStraightFlyThrowBullet)]
public sealed partial class ServerStraightFlyThrowBullet : ServerStraightforwardBullet
{
    /// <summary>The number of hits in the current flight.</summary>
    [Sync] public partial uint CollisionCount { get; set; }

    public float DefDamageValue { get; private set; }

    public override void OnReturningToPool()
    {
        base.OnReturningToPool();
        // The body is kept for the next flight, so what it ignored in this one must be cleared.
        PhysicBody?.ResetMultiCollisionIgnoreMask();
        // A count left at 3 would make the first touch of the next flight the fourth, which
        // releases the bullet without damage.
        CollisionCount = 0;
    }

    protected override void InitializeInternal(ServerStraightforwardBulletDescriptor descriptor)
    {
        base.InitializeInternal(descriptor);
        DefDamageValue = descriptor.DefDamageValue;
    }

    /// <summary>
    /// Called by the base only when no body exists, so the body type stays the same for as long as
    /// the body is kept.
    /// </summary>
    protected override IPhysicBody BuildPhysicBody(ServerStraightforwardBulletDescriptor descriptor) =>
        BuildPhysicBody(descriptor, LogicalBodyTypes.MultiCollisionBullet);
}
