using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;

namespace Game.Common.Fight.Actors;

// Interfaces that the actors of both sides implement, so that physics, input and views work with either.

public enum EnemyState
{
    Walk = 0,
    Dying = 1,
    Appearing = 2,
    Throwing = 3,
}

public interface IEnemy : IActor
{
    EnemyState State { get; }
}

public interface IEnemyWithAim : IEnemy
{
    Vector2 Aim { get; }
}

public interface IEnemySpawnZone : IEntity
{
    Rect Area { get; }
}

/// <summary>A solid object of the level. Walls that perks create aren't included.</summary>
public interface IObstacle : IActor;

public interface IInteractiveObject : IActor;

public interface IPickup : IActor;

public interface IWall : IActor;

public interface IActivatableObject : IActor;

public interface ITrap : IActor
{
    TrapDef TrapDef { get; }
}

/// <summary>An actor that match rules find by its type and tags.</summary>
public interface IIdentityActor : IActor
{
    ActorType IdentityType { get; }

    IEnumerable<IdentityTag>? IdentityTags { get; }
}

public static class IIdentityActorExtensions
{
    public static bool ContainsTag(this IIdentityActor actor, IdentityTag tag) => actor.IdentityTags?.Contains(tag) == true;
}
