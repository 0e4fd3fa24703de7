namespace Game.Common.Entities;

public enum ContainerEventType
{
    /// <summary>The entity has joined the match with this node id. Its properties follow as changes.</summary>
    Activate = 0,

    /// <summary>The entity has finished its start.</summary>
    Create = 1,

    /// <summary>The entity was destroyed or released.</summary>
    Destroy = 2,

    /// <summary>A game node has joined the match, either new or from its pool.</summary>
    ActivatePoolable = 3,

    /// <summary>A game node was returned to its pool.</summary>
    DestroyPoolable = 4,
}

/// <summary>A step in the life of a replicated entity.</summary>
public sealed class ContainerNetEvent : NetEvent
{
    public ContainerNetEvent()
        : base(0)
    {
    }

    public ContainerNetEvent(ContainerEventType eventType, int senderNodeId, Type type)
        : base(senderNodeId) => Set(eventType, senderNodeId, type);

    public ContainerEventType EventType { get; private set; }

    public Type Type { get; private set; } = null!;

    /// <summary>Sub-entities are sent as part of their owner's state.</summary>
    public override bool ShouldBeSkipped => Type.IsDerivedFrom<ISubEntity>();

    /// <summary>Reuses the object for another event.</summary>
    public void Set(ContainerEventType eventType, int senderNodeId, Type type)
    {
        EventType = eventType;
        SenderNodeId = senderNodeId;
        Type = type;
    }

    public override string ToString() => $"{base.ToString()}: [{EventType}] {Type.GetReadableName()}[{SenderNodeId}]";

    internal static ContainerNetEvent Take(Pool pool, ContainerEventType eventType, int senderNodeId, Type type)
    {
        var netEvent = Take<ContainerNetEvent>(pool);
        netEvent.Set(eventType, senderNodeId, type);
        return netEvent;
    }

    private protected override void Return(Pool pool) => pool.Return(this);
}
