namespace Game.Common.Fight.PvpCore;

// Interfaces through which a match updates its entities and systems in each tick.

/// <summary>Advances the physics world by one step.</summary>
public interface ISharedPhysicSteppable : IEntity
{
    void SharedPhysicStep();
}

/// <summary>A system that an <see cref="ITickProvider"/> runs once per tick.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>An entity with its own step in each tick of the server.</summary>
public interface ISteppable : IEntity
{
    void Step();
}

/// <summary>An entity with work that it may spread over several ticks. Called after all steps.</summary>
public interface IScattered : IEntity
{
    void ScatteredUpdate();
}

/// <summary>An entity that its owner's client predicts. The server makes the same update with the same input.</summary>
public interface IPredictionDependent : IEntity
{
    byte NetPlayerOwnerNetId { get; }

    void SharedUpdate(bool isClient);

    void PhysicPredictionUpdate(bool isClient);
}

/// <summary>Converts stick positions into input in each client tick, before the player is moved.</summary>
public interface IPredictionClientInput : IEntity
{
    void CalculateInput();
}

/// <summary>An entity that is updated by its owner's client in each tick.</summary>
public interface IClientUpdatable : IEntity
{
    byte NetPlayerOwner { get; }

    void ClientUpdate();
}

/// <summary>An entity that is notified at the end of each client tick.</summary>
public interface IClientPostUpdatable : IEntity
{
    void ClientPostUpdate();
}
