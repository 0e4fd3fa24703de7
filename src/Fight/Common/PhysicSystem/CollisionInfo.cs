namespace Game.Common.Fight.PhysicSystem;

/// <summary>A static object that a moving body ran into; the normal points from the object to the body.</summary>
public sealed class CollisionInfo(object collidedObject, Vector2 normal)
{
    public object CollidedObject { get; } = collidedObject;

    public Vector2 Normal { get; } = normal;
}
