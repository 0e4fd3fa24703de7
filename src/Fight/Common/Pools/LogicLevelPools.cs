/*
 * Keeps objects for reuse in two kinds of pool, neither of which creates any: when a pool has
 * nothing free, the caller has to supply the object. The first kind sorts free objects by type id
 * and forgets them once they are handed out. The second kind also tracks objects in use, in
 * separate steps: TryGetInstance takes a free one, AddToActive registers it, and ReleaseInstance
 * makes it free again. Both reuse the object returned last first.
 */
namespace Game.Common.Fight.Helpers;

/// <summary>An object with pools that have to be emptied at the end of the match.</summary>
public interface IPoolHolder
{
    void ReleasePools();
}

public interface IPoolableByTypeInstance
{
    int InstanceTypeId { get; }
}

public interface ILogicLevelPool<TInstance>
    where TInstance : class, IPoolableByTypeInstance
{
    TInstance? GetInstance(int instanceTypeId);

    bool TryGetInstance(int instanceTypeId, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TInstance? instance);

    bool IsAnyInstance(int instanceTypeId);

    void PutInstance(TInstance instance);
}

/// <summary>A pool of objects, grouped by the id of their type.</summary>
public sealed class LogicLevelPool<TInstance> : ILogicLevelPool<TInstance>
    where TInstance : class, IPoolableByTypeInstance
{
    private readonly Dictionary<int, Stack<TInstance>> _cache = [];

    private static ILogger Log => field ??= LogManager.GetLogger<LogicLevelPool<TInstance>>();

    /// <summary>
    /// Logs an error before returning null, so it suits callers that expect a free object.
    /// TryGetInstance reports the same case silently.
    /// </summary>
    public TInstance? GetInstance(int instanceTypeId)
    {
        if (!TryGetInstance(instanceTypeId, out var instance))
            Log.Error($"There are no instance of type {typeof(TInstance)} with id = {instanceTypeId}");
        return instance;
    }

    public bool TryGetInstance(int instanceTypeId, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TInstance? instance)
    {
        // An unknown type id skips TryPop, which would otherwise set the result.
        instance = null;
        return _cache.TryGetValue(instanceTypeId, out var free) && free.TryPop(out instance);
    }

    /// <summary>
    /// A stack stays in the dictionary after its last object is taken, so the count has to be
    /// checked too.
    /// </summary>
    public bool IsAnyInstance(int instanceTypeId) => _cache.TryGetValue(instanceTypeId, out var free) && free.Count > 0;

    public void PutInstance(TInstance instance)
    {
        if (!_cache.TryGetValue(instance.InstanceTypeId, out var free))
            _cache.Add(instance.InstanceTypeId, free = new Stack<TInstance>(1));
        free.Push(instance);
    }
}

public interface IPoolableByInstanceId
{
    /// <summary>The id of the object, 0 until a pool has assigned one.</summary>
    uint InstanceId { get; set; }
}

public interface ILogicLevelPoolWithActiveTracking<TInstance>
    where TInstance : class, IPoolableByInstanceId
{
    IReadOnlyCollection<TInstance> ActiveInstances { get; }

    bool TryGetInstance([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TInstance? instance);

    void AddToActive(TInstance instance);

    void ReleaseInstance(TInstance instance);
}

/// <summary>A pool that also knows the objects in use. Objects keep their id between two uses.</summary>
public sealed class LogicLevelPoolWithActiveTracking<TInstance> : ILogicLevelPoolWithActiveTracking<TInstance>
    where TInstance : class, IPoolableByInstanceId
{
    private readonly Stack<TInstance> _freeInstances = new();
    private readonly Dictionary<uint, TInstance> _activeInstances = [];
    private uint _nextInstanceId = 1;

    /// <summary>
    /// A live view, not a copy: calling AddToActive while looping over it makes the loop throw.
    /// </summary>
    public IReadOnlyCollection<TInstance> ActiveInstances => _activeInstances.Values;

    private static ILogger Log => field ??= LogManager.GetLogger<LogicLevelPoolWithActiveTracking<TInstance>>();

    public bool TryGetInstance([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TInstance? instance) =>
        _freeInstances.TryPop(out instance);

    public void AddToActive(TInstance instance)
    {
        // Only an object without an id gets a new one. The first gets 1, the second 2, and the
        // first is still 1 when it is reused. Counting starts at 1 because 0 means unassigned.
        if (instance.InstanceId == 0)
            instance.InstanceId = _nextInstanceId++;
        // Throws if the id is already active, so an object must be released before it is added
        // again.
        _activeInstances.Add(instance.InstanceId, instance);
    }

    public void ReleaseInstance(TInstance instance)
    {
        // An id of 0 means that the object never went through AddToActive. It is not pooled, and
        // is destroyed if it is an entity.
        if (instance.InstanceId == 0)
        {
            Log.Error("Cannot release instance with default ID");
            (instance as IEntity)?.DestroySelf();
            return;
        }
        _activeInstances.Remove(instance.InstanceId);
        _freeInstances.Push(instance);
    }
}
