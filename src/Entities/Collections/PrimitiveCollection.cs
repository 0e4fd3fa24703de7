using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>
/// The base class of the replicated collections. A collection is an entity in a property of its owner, and is only replicated if the property
/// has the <see cref="SyncAttribute"/>. Each item has a joint, whose id identifies it on both sides of the match.
/// </summary>
public abstract class PrimitiveCollection : Entity, IPossibleOwner, IDestroyListener, ICollection
{
    public abstract int Count { get; }

    /// <summary>The joints of the items, in the collection's order.</summary>
    public abstract IEnumerable<DynamicJointInfo> Joints { get; }

    bool ICollection.IsSynchronized => false;

    object ICollection.SyncRoot => this;

    public abstract void Clear();

    public abstract object? GetByJoint(DynamicJointInfo joint);

    public abstract void SetByJoint(DynamicJointInfo joint, object? value);

    /// <summary>Returns an event that reports the item as added.</summary>
    public abstract ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint);

    /// <summary>Applies a change that the other side has sent.</summary>
    public abstract void ApplyItemEvent(ICollectionItemNetEvent itemEvent);

    /// <summary>Removes an entity that has left the match.</summary>
    public abstract void EntityDestroyed(IEntity entity);

    public virtual void SetOwnership(bool isOwning)
    {
    }

    void ICollection.CopyTo(Array array, int index)
    {
        foreach (var item in (IEnumerable)this)
            array.SetValue(item, index++);
    }

    IEnumerator IEnumerable.GetEnumerator() => EnumerateItems();

    private protected abstract IEnumerator EnumerateItems();

    private protected static bool HasJointId<TItem>(Dictionary<TItem, DynamicJointInfo> joints, int jointId)
        where TItem : notnull
    {
        foreach (var joint in joints.Values)
        {
            if (joint.Id == jointId)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Links an item's entity: rules that read the collection see its changes, and the collection is notified when the entity leaves the match.
    /// </summary>
    private protected void Link(DynamicJointInfo joint, object? item)
    {
        if (item is not IEntity entity)
            return;
        Node.AttachSource(joint, entity.Node);
        entity.Node.AddDestroyListener(Node);
    }

    private protected void Unlink(DynamicJointInfo joint, object? item)
    {
        if (item is not IEntity entity)
            return;
        entity.Node.RemoveDestroyListener(Node);
        Node.DetachSource(joint, entity.Node);
    }

    /// <summary>Destroys a removed item if the collection owns it, or if it is a sub-entity, which can't exist anywhere else.</summary>
    private protected void DestroyOwned(object? item)
    {
        if (item is ISubEntity || (item is IEntity && Node.IsOwning))
            Node.Container.Destroy(item);
    }

    /// <summary>Notifies the rules that read this collection, then the other side, which gets an empty key.</summary>
    private protected void FireItem<T>(ItemEventType eventType, DynamicJointInfo joint, T item, int index = 0) =>
        FireItem(eventType, joint, item, default(T), false, index);

    /// <summary>Notifies the rules that read this collection, then the other side. The rules get the key only in a dictionary.</summary>
    private protected void FireItem<TKey, TValue>(
        ItemEventType eventType, DynamicJointInfo joint, TValue item, TKey key, bool hasKey, int index = 0)
    {
        foreach (var container in Node.AllAffectedRules())
        {
            if (!container.HasSubscribersFor<ItemEvent>())
                continue;
            Node.Dispatch(new ItemEvent(container.Rule.Name, container.Node, joint, this)
            {
                EventType = eventType,
                Index = index,
                Item = item,
                Key = hasKey ? key : null,
            });
        }

        if (Node.CanSendNetEvents)
            Node.NetDispatch(new CollectionItemNetEvent<TKey, TValue>(Node.Id, eventType, index, joint.Id, item, key));
    }

    private protected void FireCleared()
    {
        foreach (var container in Node.AllAffectedRules())
        {
            if (!container.HasSubscribersFor<CollectionSimpleEvent>())
                continue;
            Node.Dispatch(new CollectionSimpleEvent(container.Rule.Name, container.Node, this)
            {
                EventType = CollectionEventType.Cleared,
            });
        }

        Node.NetDispatch(new CollectionSimpleNetEvent(Node.Id, CollectionEventType.Cleared));
    }
}
