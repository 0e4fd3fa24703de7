namespace Game.Common.Fight.WeaponSystem.BulletSystem;

public abstract partial class BaseBulletEntity : Entity, IBulletGameNode
{
    /// <summary>The net id of the player whose weapon fired the bullet.</summary>
    [Sync] public partial byte OwnerNetId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>Whether the bullet is in flight. Set last at the start, so that subscribers find all other replicated values in place.</summary>
    [Sync] public partial bool IsActive { get; set; }

    public abstract void Initialize(IGameNodeDescriptor? bulletDescriptor);

    public abstract void OnReturningToPool();

    public abstract void OnReturningToGame();

    public virtual void Dispose()
    {
        IsActive = false;
        OwnerNetId = NetPlayerManager.UndefinedNetPlayerId;
        GC.SuppressFinalize(this);
    }
}
