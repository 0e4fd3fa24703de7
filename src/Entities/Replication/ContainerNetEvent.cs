namespace Game.Common.Entities;

public enum ContainerEventType
{
    /// <summary>The entity is in the match under this node id; its properties follow as changes.</summary>
    Activate = 0,

    /// <summary>The entity has finished its start.</summary>
    Create = 1,

    /// <summary>Destroyed, or parked.</summary>
    Destroy = 2,

    /// <summary>A game node came into the match, new or from its pool.</summary>
    ActivatePoolable = 3,

    /// <summary>A game node went back to its pool.</summary>
    DestroyPoolable = 4,
}

/// <summary>A step in the life of a replicated entity.</summary>
public sealed class ContainerNetEvent(ContainerEventType eventType, int senderNodeId, Type type) : NetEvent(senderNodeId)
{
    public ContainerEventType EventType { get; } = eventType;

    public Type Type { get; } = type;

    /// <summary>A sub-entity travels inside its owner's state.</summary>
    public override bool ShouldBeSkipped => Type.IsDerivedFrom<ISubEntity>();

    public override string ToString() => $"{base.ToString()}: [{EventType}] {Type.GetReadableName()}[{SenderNodeId}]";
}
