namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>A bullet without a body: it takes effect at its target when its time is up.</summary>
public abstract class ServerTimedBullet : BaseServerBulletEntity
{
    /// <summary>Seconds since it was fired.</summary>
    public float LiveTime { get; set; }

    /// <summary>Seconds until it takes effect.</summary>
    public abstract float Duration { get; }

    public abstract Vector2 TargetPosition { get; set; }

    public override void OnReturningToGame() => LiveTime = 0f;

    public override void OnReturningToPool() => IsActive = false;
}

/// <summary>Thrown in a curve.</summary>
[ServerSyncedEntity(EntityTypeCode.ServerBallisticBullet)]
[ClientSyncedEntity(EntityTypeCode.ServerBallisticBullet)]
public sealed partial class ServerBallisticBullet : ServerTimedBullet
{
    [Sync] public partial Vector2 StartPosition { get; set; }

    [Sync] public override partial Vector2 TargetPosition { get; set; }

    [Sync] public partial float FlyDuration { get; set; }

    public override float Duration => FlyDuration;

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (this.CastDescriptor<ServerBallisticBulletDescriptor>(bulletDescriptor) is not { } descriptor)
            return;
        TakeOver(descriptor);
        StartPosition = descriptor.StartPosition;
        TargetPosition = descriptor.TargetPosition;
        FlyDuration = descriptor.FlyDuration;
        IsActive = true;
    }
}

/// <summary>Does nothing for a while.</summary>
[ServerSyncedEntity(EntityTypeCode.ServerDelayedEffectBullet)]
[ClientSyncedEntity(EntityTypeCode.ServerDelayedEffectBullet)]
public sealed partial class ServerDelayedEffectBullet : ServerTimedBullet
{
    [Sync] public override partial Vector2 TargetPosition { get; set; }

    [Sync] public partial float Delay { get; set; }

    public override float Duration => Delay;

    public override void Initialize(IGameNodeDescriptor? bulletDescriptor)
    {
        if (this.CastDescriptor<ServerDelayedEffectBulletDescriptor>(bulletDescriptor) is not { } descriptor)
            return;
        TakeOver(descriptor);
        TargetPosition = descriptor.TargetPosition;
        Delay = descriptor.Delay;
        IsActive = true;
    }
}
