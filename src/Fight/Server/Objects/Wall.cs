using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors.InteractiveObjects;

/// <summary>A ring of obstacles, flattened as the arena is seen from above at an angle.</summary>
[ServerSyncedEntity(EntityTypeCode.Wall)]
public sealed partial class Wall : Actor, IManagedLifetime, ISteppable, IKillAssistance<Wall>, IWall, IInteractiveObject
{
    private const int ObstaclesCount = 10;
    private const float ObstacleWidth = 0.3f;
    private const float ObstacleOverlap = 0.15f;
    private const float IsometricCoefficient = 0.6f;
    private const float RingShare = 1.1f;

    private readonly List<Vector2[]> _polygons = new(ObstaclesCount);
    private readonly List<IPhysicBody> _physicBodies = new(ObstaclesCount);

    [Sync] public partial float Radius { get; set; }

    [Sync] public partial FightTickTimer TickTimer { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public byte CreatorProfileId { get; set; }

    /// <summary>Ticks.</summary>
    public int Lifetime { get; set; }

    /// <summary>The corners of each part.</summary>
    public IReadOnlyList<Vector2[]> Polygons => _polygons;

    public Wall KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => CreatorProfileId;

    /// <summary>Whether the point is walled in.</summary>
    public bool ContainsPoint(Vector2 point)
    {
        var way = (point - Position) / new Vector2(Radius, Radius * IsometricCoefficient);
        return way.SqrMagnitude() < 1f;
    }

    public void OnStart()
    {
        TickTimer.Start(Lifetime);
        for (var i = 1; i <= ObstaclesCount; i++)
        {
            var polygon = BuildPart(RingPoint(i), RingPoint(i - 1));
            _polygons.Add(polygon);
            _physicBodies.Add(PhysicWorldAdapter.CreatePolygonPhysicBody(this, polygon, Vector2.zero, LogicalBodyTypes.WallPart));
        }
    }

    public void OnFinish()
    {
        foreach (var body in _physicBodies)
            body.Dispose();
        _physicBodies.Clear();
    }

    public void Step()
    {
        if (TickTimer.IsFinished)
            this.DestroySelf();
    }

    private static Vector2[] BuildPart(Vector2 from, Vector2 to)
    {
        var forward = (to - from).normalized;
        var aside = forward.Rotate(90f) * ObstacleWidth;
        var near = from - forward * ObstacleOverlap;
        var far = to + forward * ObstacleOverlap;
        // The parts lie askew by a hair: bodies with edges exactly on each other would hold what runs along them.
        return [Lift(near - aside, 1), Lift(near + aside, 2), Lift(far + aside, 3), Lift(far - aside, 4)];
    }

    private static Vector2 Lift(Vector2 corner, int steps) => corner + new Vector2(0f, 0.01f * steps);

    private Vector2 RingPoint(int index)
    {
        var angle = index * 2f * MathF.PI / ObstaclesCount;
        return Position + new Vector2(MathF.Cos(angle), MathF.Sin(angle) * IsometricCoefficient) * (Radius * RingShare);
    }
}
