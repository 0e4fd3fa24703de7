namespace Game.Common.Fight.PhysicSystem;

/// <summary>One body of the match's physics world.</summary>
public interface IPhysicBody : IDisposable
{
    Vector2 Position { get; }

    Vector2 Velocity { get; set; }

    bool IsEnabled { get; set; }

    bool IsAllowMultiCollisions { get; }

    /// <summary>Raised with the owner of each body touched, again in every step in which it is touched.</summary>
    event Action<object>? OnTouch;

    event Action<CollisionInfo>? OnStaticObjectCollision;

    /// <summary>Moves this body alone by one step. Players and bullets move in no other way.</summary>
    void ForceSeparateBodyUpdate();

    void ForceSetPosition(Vector2 position);

    void ForceSetContinuousCollision(bool isSensor);

    /// <summary>Lets a body that touches each other body only once touch them all again.</summary>
    void ResetMultiCollisionIgnoreMask();
}
