namespace Game.Common.Entities;

/// <summary>Every object that takes part in a match: game objects, logics, and scene components that show them.</summary>
public interface IEntity
{
    /// <summary>The entity's record in its match. Not there until the container has activated the entity.</summary>
    Node Node { get; set; }
}
