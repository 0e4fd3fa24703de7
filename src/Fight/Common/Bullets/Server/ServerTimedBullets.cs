namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

/// <summary>A bullet without a physics body, which takes effect at its target position after a fixed time.</summary>
public abstract class ServerTimedBullet : BaseServerBulletEntity
{
    /// <summary>The time since the bullet was fired, in seconds.</summary>
    public float LiveTime { get; set; }

    /// <summary>The time until the bullet takes effect, in seconds.</summary>
    public abstract float Duration { get; }

    public abstract Vector2 TargetPosition { get; set; }

    public override void OnReturningToGame() => LiveTime = 0f;

    public override void OnReturningToPool() => IsActive = false;
}

/// <summary>A bullet that is thrown in an arc.</summary>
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
        ApplyDescriptor(descriptor);
        StartPosition = descriptor.StartPosition;
        TargetPosition = descriptor.TargetPosition;
        FlyDuration = descriptor.FlyDuration;
        IsActive = true;
    }
}

/// <summary>An attack on a position that takes effect after a delay.</summary>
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
        ApplyDescriptor(descriptor);
        TargetPosition = descriptor.TargetPosition;
        Delay = descriptor.Delay;
        IsActive = true;
    }
}
