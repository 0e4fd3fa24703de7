namespace Game.Common.Entities;

/// <summary>An entity of which a match has only one instance. It is injected into all properties of its type.</summary>
public interface ISingleton : IEntity;

/// <summary>A singleton that the container creates when the first entity needs it.</summary>
public interface ILazySingleton : ISingleton;

/// <summary>An entity in a property of its owner, with which it is created, replicated and destroyed.</summary>
public interface ISubEntity : IEntity;

/// <summary>An entity that subscribes to events in <see cref="Rules"/>, which is called each time it joins the match.</summary>
public interface IListener : IEntity
{
    void Rules(ListenerContext context);
}

/// <summary>An entity that is pooled instead of destroyed, and activated again later.</summary>
public interface IPoolableEntity : IEntity
{
    bool IsNeedActivate { get; set; }
}

/// <summary>An entity that is notified when an entity linked to its node leaves the match.</summary>
public interface IDestroyListener : IEntity
{
    void EntityDestroyed(IEntity entity);
}

/// <summary>An entity that is told whether it owns what it contains.</summary>
public interface IPossibleOwner
{
    void SetOwnership(bool isOwning);
}

/// <summary>An entity with a player's input, which the client writes and sends to the server.</summary>
public interface INetController : IEntity
{
    /// <summary>The net player whose input it is.</summary>
    byte OwnerId { get; }
}

/// <summary>Callbacks for start and finish. Replicas only receive them if their class exists only on clients.</summary>
public interface IManagedLifetime
{
    void OnStart();

    void OnFinish();
}

/// <summary>Callbacks for start and finish of a replica on the client.</summary>
public interface IClientManagedLifetime
{
    void OnStartClient();

    void OnFinishClient();
}

/// <summary>A reference type that never changes and is replicated as a value.</summary>
public interface IImmutable;
