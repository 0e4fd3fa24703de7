using Game.Common.Entities.Collections;

namespace Game.Common.Entities;

/// <summary>A replicated collection changed as a whole.</summary>
public sealed class CollectionSimpleNetEvent(int senderNodeId, CollectionEventType eventType) : NetEvent(senderNodeId)
{
    public CollectionEventType EventType { get; } = eventType;

    public override string ToString() => $"{base.ToString()}: [{EventType}]";
}

public interface ICollectionItemNetEvent : INetEvent
{
    ItemEventType EventType { get; }

    int Index { get; }

    /// <summary>Names the item on both sides.</summary>
    int JointId { get; }

    object? ItemObject { get; }

    object? KeyObject { get; }

    /// <summary>Makes the same change in the receiver's collection.</summary>
    void ApplyItemEvent(IEntity collection);
}

/// <summary>One item came to or left a replicated collection.</summary>
public sealed class CollectionItemNetEvent<TKey, TValue>(
    int senderNodeId, ItemEventType eventType, int index, int jointId, TValue item, TKey key)
    : NetEvent(senderNodeId), ICollectionItemNetEvent
{
    public TValue Item { get; } = item;

    public TKey Key { get; } = key;

    public ItemEventType EventType { get; } = eventType;

    public int Index { get; } = index;

    public int JointId { get; } = jointId;

    public object? ItemObject => Item;

    public object? KeyObject => Key;

    public void ApplyItemEvent(IEntity collection) => ((PrimitiveCollection)collection).ApplyItemEvent(this);

    public override string ToString() => $"{base.ToString()}: [{EventType}] {JointId}[{Index}] {{{Key}:{Item}}}";
}
