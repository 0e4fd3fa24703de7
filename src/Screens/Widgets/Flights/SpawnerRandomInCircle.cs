/*
 * Spawns copies of a prefab at random points around a center, and lets view files configure this.
 * The config component finds the start point by its descriptor and passes its settings to the
 * injected factory, which builds the spawner. The base class then calls CreateInstance for each
 * copy, which positions it in world space or, under a root with a Rect, in the root's local space.
 */
using System.Numerics;
using Core.Client.Vellum;
using Core.Client.Vellum.Extensions;
using Core.Coroutines;
using Engine;
using Microsoft.Extensions.Logging;

namespace Screens.Widgets.Flights;

/// <summary>Creates spawners. The container provides the parameters that the caller doesn't.</summary>
public interface ISpawnerFactory
{
    /// <param name="parameters">The first arguments of the constructor.</param>
    T Create<T>(params object?[] parameters)
        where T : SpawnerBase;
}

/// <summary>The settings of a spawner, as a component for view files.</summary>
public abstract class SpawnerBaseConfig : TankoBaseWithInject
{
    public SceneObject? Prefab { get; set; }

    public Transform? SpawnRoot { get; set; }

    public int Count { get; set; }

    public float MinDelayBetweenSpawns { get; set; }

    public float MaxDelayBetweenSpawns { get; set; }

    protected ISpawnerFactory Factory { get; private set; } = null!;

    [TankoInject]
    public void Constructor(ISpawnerFactory factory) => Factory = factory;

    public abstract SpawnerBase CreateSpawner();
}

public sealed class SpawnerRandomInCircleConfig : SpawnerBaseConfig
{
    /// <summary>"Tag;Path/To/Part", as <see cref="TransformDescriptorProcessor"/> reads it.</summary>
    public string StartPointDescriptor { get; set; } = "";

    public Vector3 StartPointOffset { get; set; }

    public float Radius { get; set; }

    /// <summary>
    /// The arguments are matched by position, so their order has to follow the constructor of
    /// SpawnerRandomInCircle. The center is read once here: a spawner doesn't follow a start point
    /// that moves later, and a descriptor that finds nothing throws.
    /// </summary>
    public override SpawnerBase CreateSpawner() => Factory.Create<SpawnerRandomInCircle>(
        Prefab, SpawnRoot, Count, MinDelayBetweenSpawns, MaxDelayBetweenSpawns,
        TransformDescriptorProcessor.FindTransform(StartPointDescriptor).Position, StartPointOffset, Radius);
}

/// <summary>Creates copies at random points in a circle.</summary>
public sealed class SpawnerRandomInCircle(
    SceneObject? prefab, Transform? spawnRoot, int count, float minDelayBetweenSpawns, float maxDelayBetweenSpawns, Vector3 center, Vector3 centerOffset,
    float radius, ICoroutineManager coroutineManager, ILogger log)
    : SpawnerBase(prefab, spawnRoot, count, minDelayBetweenSpawns, maxDelayBetweenSpawns, coroutineManager, log)
{
    public override SpawnerType SpawnerType => SpawnerType.RandomInCircle;

    protected override SceneObject CreateInstance(int index)
    {
        // With a radius of 50, a random point (0.6, 0) and a center offset of (10, 0, 0), the
        // offset is (40, 0, 0).
        var offset = (RandomPoint.InUnitCircle() * radius).ToVector3() + centerOffset;
        if (SpawnRoot.Rect is null)
            return Activate(Prefab.Instantiate(center + offset, parent: SpawnRoot));
        var instance = Prefab.Instantiate(SpawnRoot);
        // Only the center is converted to the root's space. The offset is added afterwards, so the
        // radius and center offset count in the root's local units and scale with it. Z is set to
        // 0 to keep the copy in the root's plane.
        instance.Transform.LocalPosition = (SpawnRoot.InverseTransformPoint(center) + offset) with { Z = 0f };
        (instance.Transform.LocalRotation, instance.Transform.LocalScale) = (Quaternion.Identity, Vector3.One);
        return Activate(instance);
    }

    // Templates are inactive in view files.
    private static SceneObject Activate(SceneObject instance)
    {
        instance.SetActive(true);
        return instance;
    }
}
