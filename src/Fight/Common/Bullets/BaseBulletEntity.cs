namespace Game.Common.Fight.WeaponSystem.BulletSystem;

public abstract partial class BaseBulletEntity : Entity, IBulletGameNode
{
    /// <summary>Whose weapon fired it.</summary>
    [Sync] public partial byte OwnerNetId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    /// <summary>In flight. Set last when a bullet starts: whoever hears of it finds all other values in place.</summary>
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
