namespace Game.Common.Entities;

/// <summary>An object that takes part in a match: a game object, a piece of logic, or a scene component that shows one.</summary>
public interface IEntity
{
    /// <summary>What the match knows about the entity. Null until the container activates the entity.</summary>
    Node Node { get; set; }
}
