namespace Game.Common.Entities;

/// <summary>A match holds one instance of such a class; empty properties of its type are filled with it.</summary>
public interface ISingleton : IEntity;

/// <summary>A singleton that the container creates when the first entity needs it.</summary>
public interface ILazySingleton : ISingleton;

/// <summary>Lives in a property of its owner: created, replicated and destroyed with it.</summary>
public interface ISubEntity : IEntity;

/// <summary>Declares all it reacts to in <see cref="Rules"/>, which is called each time it joins the match.</summary>
public interface IListener : IEntity
{
    void Rules(ListenerContext context);
}

/// <summary>Parked instead of destroyed, and activated again later.</summary>
public interface IPoolableEntity : IEntity
{
    bool IsNeedActivate { get; set; }
}

/// <summary>Hears when an entity that its node is linked with leaves the match.</summary>
public interface IDestroyListener : IEntity
{
    void EntityDestroyed(IEntity entity);
}

/// <summary>Hears whether it owns what it contains.</summary>
public interface IPossibleOwner
{
    void SetOwnership(bool isOwning);
}

/// <summary>An entity that a client writes and the authoritative side receives, as the player's input.</summary>
public interface INetController : IEntity
{
    /// <summary>The net player who writes it.</summary>
    byte OwnerId { get; }
}

/// <summary>Start and finish on the side that owns the entity.</summary>
public interface IManagedLifetime
{
    void OnStart();

    void OnFinish();
}

/// <summary>Start and finish of a replica on the client, around its life there.</summary>
public interface IClientManagedLifetime
{
    void OnStartClient();

    void OnFinishClient();
}

/// <summary>A reference type that never changes and is replicated as a value.</summary>
public interface IImmutable;
