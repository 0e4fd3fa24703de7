/*
 * Holds the state of one body and passes requests on to its world, which does the moving. The
 * world asks CanTouch and IsStoppedBy while it searches for contacts, moves the body with MoveTo
 * and reports through NotifyTouch. Dispose cuts the link to the world; from then on separate
 * updates do nothing.
 */
namespace Game.Common.Fight.PhysicSystem;

internal sealed class PelmarPhysicBodyAdapter : IPhysicBody
{
    /// <summary>
    /// Exists only for types that touch each body once; null means that no touches are remembered.
    /// </summary>
    private readonly HashSet<PelmarPhysicBodyAdapter>? _touchedOnce;
    private PelmarWorldAdapter? _world;

    public PelmarPhysicBodyAdapter(PelmarWorldAdapter world, object owner, BodyShape shape, Vector2 position, LogicalBodyTypes kind)
    {
        _world = world;
        Owner = owner;
        Shape = shape;
        Position = position;
        Kind = kind;
        Settings = PelmarBodySettingsProvider.GetSettingsForBodyType(kind);
        IsSwept = Settings.UseContinuousCollisions;
        if (Settings.IsAllowMultiCollisions)
            _touchedOnce = [];
    }

    public event Action<object>? OnTouch;

    public event Action<CollisionInfo>? OnStaticObjectCollision;

    public object Owner { get; }

    public BodyShape Shape { get; }

    public LogicalBodyTypes Kind { get; }

    public PelmarBodySettings Settings { get; }

    public Vector2 Position { get; private set; }

    public Vector2 Velocity { get; set; }

    public bool IsEnabled { get; set; } = true;

    public bool IsSwept { get; private set; }

    public bool IsAllowMultiCollisions => Settings.IsAllowMultiCollisions;

    public bool IsDisposed => _world is null;

    public bool HasListeners => OnTouch is not null || OnStaticObjectCollision is not null;

    /// <summary>The number of forced moves, from which a sweep sees whether a callback has moved its body.</summary>
    public int ForcedMoves { get; private set; }

    /// <summary>The number of the last grid query that has found this body, so that it is returned only once.</summary>
    public int Visit { get; set; }

    public void ForceSeparateBodyUpdate() => _world?.UpdateSeparately(this);

    /// <summary>
    /// Counts as a forced move even if the position stays the same, and ends a separate update
    /// whose callback calls it. A static body must also be registered again, because the grid finds
    /// it by its place.
    /// </summary>
    public void ForceSetPosition(Vector2 position)
    {
        Position = position;
        ForcedMoves++;
        if (Settings.IsStatic)
            _world?.Relocate(this);
    }

    public void ForceSetContinuousCollision(bool isSensor) => IsSwept = isSensor;

    public void ResetMultiCollisionIgnoreMask() => _touchedOnce?.Clear();

    public void Dispose()
    {
        _world?.Remove(this);
        _world = null;
        OnTouch = null;
        OnStaticObjectCollision = null;
    }

    public void MoveTo(Vector2 position) => Position = position;

    /// <summary>
    /// Both sides must accept each other. Only the other body's IsEnabled is checked, so callers
    /// check this one's.
    /// </summary>
    public bool CanTouch(PelmarPhysicBodyAdapter other) =>
        other.IsEnabled && Settings.Accepts(other.Kind) && other.Settings.Accepts(Kind) && _touchedOnce?.Contains(other) != true;

    public bool IsStoppedBy(PelmarPhysicBodyAdapter other) =>
        other.Settings.IsStatic && (Settings.CollisionMask & CollisionMasks.WithStatic) != 0;

    public void NotifyTouch(PelmarPhysicBodyAdapter other, Vector2 normal)
    {
        // Remembered before the callbacks, so that an update started by one of them doesn't report
        // the same body again.
        _touchedOnce?.Add(other);
        OnTouch?.Invoke(other.Owner);
        if (other.Settings.IsStatic)
            OnStaticObjectCollision?.Invoke(new CollisionInfo(other.Owner, normal));
    }
}
