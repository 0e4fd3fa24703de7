using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;

namespace Game.Server.Fight.Actors;

/// <summary>A solid part of the level.</summary>
[ServerSyncedEntity(EntityTypeCode.Obstacle)]
public sealed partial class Obstacle : Actor, IManagedLifetime, IObstacle
{
    private IPhysicBody? _physicBody;

    [Sync] public partial int ObstacleDefId { get; set; }

    [Sync] public partial Vector2 Scale { get; set; }

    /// <summary>Degrees, counter-clockwise.</summary>
    [Sync] public partial float Rotation { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    /// <summary>The outline around <see cref="Actor.Position"/>.</summary>
    public Polygon Polygon => new(GeneratePointsToObstacle());

    public void OnStart() => _physicBody = PhysicWorldAdapter.CreatePolygonPhysicBody(this, Polygon, Position, LogicalBodyTypes.Obstacle);

    public void OnFinish()
    {
        _physicBody?.Dispose();
        _physicBody = null;
    }

    private Vector2[] GeneratePointsToObstacle()
    {
        var points = Array.ConvertAll(
            BaseDataFacade.Instance.ObstacleDefs[ObstacleDefId].Polygon.Points, point => (point * Scale).Rotate(Rotation));
        // A mirrored outline would run the other way round.
        if (Scale.x * Scale.y < 0f)
            Array.Reverse(points);
        return points;
    }
}
