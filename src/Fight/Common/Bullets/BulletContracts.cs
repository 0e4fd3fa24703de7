namespace Game.Common.Fight.WeaponSystem.BulletSystem;

/// <summary>A bullet, on either side.</summary>
public interface IBulletGameNode : IZaridoroGameNode, IDisposable
{
    byte OwnerNetId { get; }

    bool IsActive { get; }
}

/// <summary>Moves all bullets of one kind.</summary>
public interface ITickableBulletProcessor
{
    void OnTick();
}

public interface IBulletProcessor<in TBullet> : ITickableBulletProcessor, IDisposable
    where TBullet : IBulletGameNode
{
    void AddBullet(TBullet newOwnBullet);
}

/// <summary>Runs once per rendered frame, with its duration in seconds.</summary>
public interface IUpdateable
{
    void OnUpdate(float deltaTime);
}

public interface IBulletProcessorsProvider : IDisposable
{
    /// <summary>The processor for bullets of exactly this type; a missing one is logged.</summary>
    IBulletProcessor<TBullet>? GetProcessor<TBullet>()
        where TBullet : IBulletGameNode;

    IReadOnlyList<ITickableBulletProcessor> GetAllProcessors();
}

public interface IClientBulletProcessorsProvider : IBulletProcessorsProvider
{
    IReadOnlyList<IUpdateable> GetAllUpdateableProcessors();
}

/// <summary>Hands each bullet to the processor of its kind.</summary>
public interface IBulletSystem : ITickable, IDisposable
{
    void RegisterBullet<TBullet>(TBullet bullet)
        where TBullet : IBulletGameNode;
}

public interface IServerBulletSystem : IBulletSystem;

public interface IClientBulletSystem : IBulletSystem;
