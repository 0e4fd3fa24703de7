/*
 * Gives a level obstacle its collision body from OnStart to OnFinish. The body is built once from
 * the definition id, scale, rotation and position, so these and PhysicWorldAdapter must be set
 * before OnStart; later changes to them don't rebuild it here.
 */
using Game.Common.Fight.PhysicSystem;

namespace Game.Common.Fight.Actors;

/// <summary>A solid object of the level.</summary>
public abstract partial class ObstacleCommon : Actor, IManagedLifetime, IObstacle
{
    private IPhysicBody? _physicBody;

    [Sync] public partial int ObstacleDefId { get; set; }

    [Sync] public partial Vector2 Scale { get; set; }

    /// <summary>The angle in degrees, counter-clockwise.</summary>
    [Sync] public partial float Rotation { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    /// <summary>The outline, relative to <see cref="Actor.Position"/>.</summary>
    public Polygon Polygon => ArenaOutlines.Obstacle(ObstacleDefId, Scale, Rotation);

    public void OnStart() => _physicBody = PhysicWorldAdapter.CreatePolygonPhysicBody(this, Polygon, Position, LogicalBodyTypes.Obstacle);

    public void OnFinish()
    {
        _physicBody?.Dispose();
        // Cleared so that a second OnFinish doesn't dispose the same body again.
        _physicBody = null;
    }
}
