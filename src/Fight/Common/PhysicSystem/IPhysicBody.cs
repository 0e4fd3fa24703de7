namespace Game.Common.Fight.PhysicSystem;

/// <summary>One body of the match's physics world.</summary>
public interface IPhysicBody : IDisposable
{
    Vector2 Position { get; }

    Vector2 Velocity { get; set; }

    bool IsEnabled { get; set; }

    bool IsAllowMultiCollisions { get; }

    /// <summary>
    /// Raised with the owner of each touched body, in every step in which the bodies touch. With <see cref="IsAllowMultiCollisions"/>, only once for
    /// each body.
    /// </summary>
    event Action<object>? OnTouch;

    event Action<CollisionInfo>? OnStaticObjectCollision;

    /// <summary>Moves only this body by one step. The step of the world doesn't move players and bullets.</summary>
    void ForceSeparateBodyUpdate();

    void ForceSetPosition(Vector2 position);

    /// <param name="isSensor">Whether the whole way of a step is checked, so that the body can't pass through others.</param>
    void ForceSetContinuousCollision(bool isSensor);

    /// <summary>Lets a body that can touch each other body only once touch them again.</summary>
    void ResetMultiCollisionIgnoreMask();
}
