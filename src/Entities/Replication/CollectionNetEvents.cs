using Game.Common.Entities.Collections;

namespace Game.Common.Entities;

/// <summary>A change of a whole replicated collection.</summary>
public sealed class CollectionSimpleNetEvent(int senderNodeId, CollectionEventType eventType) : NetEvent(senderNodeId)
{
    public CollectionEventType EventType { get; } = eventType;

    public override string ToString() => $"{base.ToString()}: [{EventType}]";
}

public interface ICollectionItemNetEvent : INetEvent
{
    ItemEventType EventType { get; }

    int Index { get; }

    /// <summary>The id of the item, the same on both sides.</summary>
    int JointId { get; }

    object? ItemObject { get; }

    object? KeyObject { get; }

    /// <summary>Applies the change to the receiver's collection.</summary>
    void ApplyItemEvent(IEntity collection);
}

/// <summary>An item was added to a replicated collection or removed from it.</summary>
public sealed class CollectionItemNetEvent<TKey, TValue> : NetEvent, ICollectionItemNetEvent
{
    public CollectionItemNetEvent()
        : base(0)
    {
    }

    public CollectionItemNetEvent(int senderNodeId, ItemEventType eventType, int index, int jointId, TValue item, TKey key)
        : base(senderNodeId) => Set(senderNodeId, eventType, index, jointId, item, key);

    public TValue Item { get; private set; } = default!;

    public TKey Key { get; private set; } = default!;

    public ItemEventType EventType { get; private set; }

    public int Index { get; private set; }

    public int JointId { get; private set; }

    public object? ItemObject => Item;

    public object? KeyObject => Key;

    /// <summary>Reuses the object for another event.</summary>
    public void Set(int senderNodeId, ItemEventType eventType, int index, int jointId, TValue item, TKey key)
    {
        SenderNodeId = senderNodeId;
        EventType = eventType;
        Index = index;
        JointId = jointId;
        Item = item;
        Key = key;
    }

    public void ApplyItemEvent(IEntity collection) => ((PrimitiveCollection)collection).ApplyItemEvent(this);

    public override string ToString() => $"{base.ToString()}: [{EventType}] {JointId}[{Index}] {{{Key}:{Item}}}";
}
