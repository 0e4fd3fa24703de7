/*
 * Maps each bullet type to the one processor that handles it, and keeps the same processors in a
 * list for ticking. Registration fills both collections, and on the client also a third one for
 * updates per frame. The provider owns what is registered with it: disposing it disposes the
 * processors too.
 */
namespace Game.Common.Fight.WeaponSystem.BulletSystem;

/// <summary>The bullet processors of the server or of a client. They tick in the order of their registration.</summary>
public class BulletProcessorsProvider : IBulletProcessorsProvider
{
    private readonly Dictionary<Type, IDisposable> _storedProcessors = [];
    private readonly List<ITickableBulletProcessor> _storedTickable = [];

    private static ILogger Log => field ??= LogManager.GetLogger<BulletProcessorsProvider>();

    public virtual BulletProcessorsProvider RegisterProcessorsProvider<TBullet>(IBulletProcessor<TBullet> bulletProcessor)
        where TBullet : IBulletGameNode
    {
        // Throws on a second processor for the same bullet type, before the tick list changes, so
        // the two collections stay in step.
        _storedProcessors.Add(typeof(TBullet), bulletProcessor);
        _storedTickable.Add(bulletProcessor);
        return this;
    }

    public IBulletProcessor<TBullet>? GetProcessor<TBullet>()
        where TBullet : IBulletGameNode
    {
        // The key is the type argument, not the bullet's runtime type: a bullet held in a variable
        // of a base type doesn't find the processor of its concrete class.
        if (_storedProcessors.TryGetValue(typeof(TBullet), out var processor))
            return (IBulletProcessor<TBullet>)processor;
        Log.Error($"There are no implementation for bullet processor of bullets type {typeof(TBullet).Name}");
        return null;
    }

    public IReadOnlyList<ITickableBulletProcessor> GetAllProcessors() => _storedTickable;

    public virtual void Dispose()
    {
        foreach (var processor in _storedProcessors.Values)
            processor.Dispose();
        _storedProcessors.Clear();
        _storedTickable.Clear();
        GC.SuppressFinalize(this);
    }
}

/// <summary>The client's bullet processors, some of which are also updated in every rendered frame.</summary>
public sealed class ClientBulletProcessorsProvider : BulletProcessorsProvider, IClientBulletProcessorsProvider
{
    private readonly List<IUpdateable> _storedUpdateable = [];

    public override BulletProcessorsProvider RegisterProcessorsProvider<TBullet>(IBulletProcessor<TBullet> bulletProcessor)
    {
        base.RegisterProcessorsProvider(bulletProcessor);
        // Processors that don't implement IUpdateable are still ticked, but get no call per frame.
        if (bulletProcessor is IUpdateable updateable)
            _storedUpdateable.Add(updateable);
        return this;
    }

    public IReadOnlyList<IUpdateable> GetAllUpdateableProcessors() => _storedUpdateable;

    public override void Dispose()
    {
        base.Dispose();
        _storedUpdateable.Clear();
    }
}
