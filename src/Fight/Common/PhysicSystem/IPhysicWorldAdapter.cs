namespace Game.Common.Fight.PhysicSystem;

/// <summary>The physics world of one match core. The owner of a body is what touches and rays report.</summary>
public interface IPhysicWorldAdapter : IDisposable
{
    /// <summary>One step: moves all bodies but players and bullets, then reports what touches.</summary>
    void RecalculatePhysicWorldState();

    IPhysicBody CreateCirclePhysicBody(object owner, float circleRadius, Vector2 startPosition, LogicalBodyTypes bodyType);

    /// <param name="owner">Whom touches report.</param>
    /// <param name="size">Half the extents.</param>
    /// <param name="centerPosition">Where the centre lies.</param>
    /// <param name="rotation">In degrees, counter-clockwise.</param>
    /// <param name="bodyType">What the body is to the match.</param>
    IPhysicBody CreateRectanglePhysicBody(object owner, Vector2 size, Vector2 centerPosition, float rotation, LogicalBodyTypes bodyType);

    IPhysicBody CreatePolygonPhysicBody(object owner, Polygon polygon, Vector2 startPosition, LogicalBodyTypes bodyType);

    IPhysicBody CreatePolygonPhysicBody(object owner, Vector2[] polygonVertexes, Vector2 startPosition, LogicalBodyTypes bodyType);

    /// <summary>The owners of the enabled bodies on the way, nearest first. The list is valid until the next call.</summary>
    IReadOnlyList<object> Raycast(Vector2 from, Vector2 to);
}
