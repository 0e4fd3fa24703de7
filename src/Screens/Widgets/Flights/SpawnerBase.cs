/*
 * Creates a fixed number of copies over time, while a derived class decides in CreateInstance how
 * and where each one is made. Start is an iterator that records each copy before it passes it to
 * the caller's callback. The recorded list doubles as the started flag: Start refuses to run while
 * it exists, and Stop clears it.
 */
using Core.Coroutines;
using Core.Logging;
using Engine;
using Microsoft.Extensions.Logging;

namespace Screens.Widgets.Flights;

public enum SpawnerType
{
    None = 0,
    RandomInCircle = 1,
}

/// <summary>Creates copies of an object, one after another.</summary>
public abstract class SpawnerBase(
    SceneObject? prefab, Transform? spawnRoot, int count, float minDelayBetweenSpawns, float maxDelayBetweenSpawns, ICoroutineManager coroutineManager,
    ILogger log)
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private List<SceneObject>? _spawnedObjects;

    public IReadOnlyCollection<SceneObject> SpawnedObjects => _spawnedObjects ?? [];

    public abstract SpawnerType SpawnerType { get; }

    protected SceneObject Prefab => prefab!;

    protected Transform SpawnRoot => spawnRoot!;

    /// <summary>Returns a coroutine that creates the copies. The caller has to run it.</summary>
    public IEnumerator<YieldData> Start(Action<SceneObject> onObjectSpawned)
    {
        // An iterator's body runs only once it is advanced, so this check and its error come with
        // the first step of the coroutine, not with the call of Start.
        if (FindObstacle() is { } obstacle)
        {
            log.Error($"Unable to run spawner because {obstacle}");
            yield break;
        }
        var spawned = _spawnedObjects = new List<SceneObject>(count);
        for (var i = 0; i < count; i++)
        {
            if (CreateInstance(i) is not { } instance)
            {
                log.Error($"Unable to create instance #{i} of prefab: {Prefab.Name}");
                yield break;
            }
            spawned.Add(instance);
            onObjectSpawned(instance);
            // Pauses lie only between copies: a count of 3 gives two. Delays of 0.2 and 0.6 with a
            // random 0.5 give 0.4.
            if (i < count - 1)
                yield return float.Lerp(minDelayBetweenSpawns, maxDelayBetweenSpawns, Random.Shared.NextSingle());
        }
    }

    /// <summary>Destroys all copies. The caller has to stop the coroutine of <see cref="Start"/>.</summary>
    public void Stop()
    {
        foreach (var instance in _spawnedObjects ?? [])
            instance.Destroy();
        // Null, not an empty list, lets Start run again. A run that ended by itself still counts
        // as started until here.
        _spawnedObjects = null;
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    protected abstract SceneObject? CreateInstance(int index);

    private string? FindObstacle() => _spawnedObjects is not null ? "it's already started"
        : prefab is null ? "Prefab is NULL"
        : spawnRoot is null ? "SpawnRoot is NULL"
        : null;
}
