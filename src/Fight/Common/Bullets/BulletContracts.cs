namespace Game.Common.Fight.WeaponSystem.BulletSystem;

/// <summary>A bullet on either side.</summary>
public interface IBulletGameNode : IZaridoroGameNode, IDisposable
{
    byte OwnerNetId { get; }

    bool IsActive { get; }
}

/// <summary>Updates all bullets of one type in each tick.</summary>
public interface ITickableBulletProcessor
{
    void OnTick();
}

public interface IBulletProcessor<in TBullet> : ITickableBulletProcessor, IDisposable
    where TBullet : IBulletGameNode
{
    void AddBullet(TBullet newOwnBullet);
}

/// <summary>An object that is updated once per rendered frame, with the frame's duration in seconds.</summary>
public interface IUpdateable
{
    void OnUpdate(float deltaTime);
}

public interface IBulletProcessorsProvider : IDisposable
{
    /// <summary>Returns the processor for exactly this bullet type. If there is none, logs an error and returns null.</summary>
    IBulletProcessor<TBullet>? GetProcessor<TBullet>()
        where TBullet : IBulletGameNode;

    IReadOnlyList<ITickableBulletProcessor> GetAllProcessors();
}

public interface IClientBulletProcessorsProvider : IBulletProcessorsProvider
{
    IReadOnlyList<IUpdateable> GetAllUpdateableProcessors();
}

/// <summary>Passes each bullet to the processor for its type.</summary>
public interface IBulletSystem : ITickable, IDisposable
{
    void RegisterBullet<TBullet>(TBullet bullet)
        where TBullet : IBulletGameNode;
}

public interface IServerBulletSystem : IBulletSystem;

public interface IClientBulletSystem : IBulletSystem;
