using Game.Common.Fight.PhysicSystem;

namespace Game.Common.Fight.Actors;

/// <summary>A ring-shaped wall. It is flattened, because the camera looks at the arena from an angle.</summary>
public abstract partial class WallCommon : Actor, IManagedLifetime, IWall, IInteractiveObject
{
    private readonly List<IPhysicBody> _physicBodies = [];

    [Sync] public partial float Radius { get; set; }

    [Sync] public partial FightTickTimer TickTimer { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    /// <summary>The corners of each part of the wall.</summary>
    public IReadOnlyList<Vector2[]> Polygons { get; private set; } = [];

    public virtual void OnStart()
    {
        Polygons = ArenaOutlines.WallRing(Position, Radius);
        foreach (var polygon in Polygons)
            _physicBodies.Add(PhysicWorldAdapter.CreatePolygonPhysicBody(this, polygon, Vector2.zero, LogicalBodyTypes.WallPart));
    }

    public void OnFinish()
    {
        foreach (var body in _physicBodies)
            body.Dispose();
        _physicBodies.Clear();
    }
}
