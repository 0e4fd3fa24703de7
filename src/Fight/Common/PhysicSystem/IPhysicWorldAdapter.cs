namespace Game.Common.Fight.PhysicSystem;

/// <summary>The physics world of one side of a match. Touches and rays report the owners of the bodies.</summary>
public interface IPhysicWorldAdapter : IDisposable
{
    /// <summary>Runs one step: moves all bodies except players and bullets, and then reports which bodies touch.</summary>
    void RecalculatePhysicWorldState();

    IPhysicBody CreateCirclePhysicBody(object owner, float circleRadius, Vector2 startPosition, LogicalBodyTypes bodyType);

    /// <param name="owner">The object that touches and rays report.</param>
    /// <param name="size">Half of the width and height.</param>
    /// <param name="rotation">The angle in degrees, counter-clockwise.</param>
    /// <param name="bodyType">The type, which determines how the body moves and what it can touch.</param>
    IPhysicBody CreateRectanglePhysicBody(object owner, Vector2 size, Vector2 centerPosition, float rotation, LogicalBodyTypes bodyType);

    IPhysicBody CreatePolygonPhysicBody(object owner, Polygon polygon, Vector2 startPosition, LogicalBodyTypes bodyType);

    IPhysicBody CreatePolygonPhysicBody(object owner, Vector2[] polygonVertexes, Vector2 startPosition, LogicalBodyTypes bodyType);

    /// <summary>Returns the owners of the enabled bodies on the line, nearest first. The list is reused by the next call.</summary>
    IReadOnlyList<object> Raycast(Vector2 from, Vector2 to);
}
