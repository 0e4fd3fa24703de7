namespace Game.Common.Fight.PvpCore;

// What a match calls on its entities and systems, each tick and in this order.

/// <summary>Advances the physics world by one step.</summary>
public interface ISharedPhysicSteppable : IEntity
{
    void SharedPhysicStep();
}

/// <summary>One system of a match that runs once per tick, through the provider that it was given to.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>A step of the entity's own in each authoritative tick.</summary>
public interface ISteppable : IEntity
{
    void Step();
}

/// <summary>Work that may be spread over ticks, after all steps.</summary>
public interface IScattered : IEntity
{
    void ScatteredUpdate();
}

/// <summary>An entity that its owner's client moves ahead of the authoritative side, which repeats the same on the same input.</summary>
public interface IPredictionDependent : IEntity
{
    byte NetPlayerOwnerNetId { get; }

    void SharedUpdate(bool isClient);

    void PhysicPredictionUpdate(bool isClient);
}

/// <summary>Turns the sticks into input, first in each tick of the client.</summary>
public interface IPredictionClientInput : IEntity
{
    void CalculateInput();
}

/// <summary>Updated by the client of its owner in each tick.</summary>
public interface IClientUpdatable : IEntity
{
    byte NetPlayerOwner { get; }

    void ClientUpdate();
}

/// <summary>Told on the client when its tick is over.</summary>
public interface IClientPostUpdatable : IEntity
{
    void ClientPostUpdate();
}
