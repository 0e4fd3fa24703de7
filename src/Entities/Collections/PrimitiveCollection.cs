using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>
/// Base of the replicated collections. A collection is an entity that lives in a property of its owner; each of its items has
/// a joint whose id names it on both sides of the match.
/// </summary>
public abstract class PrimitiveCollection : Entity, IPossibleOwner, IEnumerable
{
    public abstract int Count { get; }

    /// <summary>The slots of the items, in the collection's order.</summary>
    public abstract IEnumerable<DynamicJointInfo> Joints { get; }

    public abstract void Clear();

    public abstract object? GetByJoint(DynamicJointInfo joint);

    public abstract void SetByJoint(DynamicJointInfo joint, object? value);

    /// <summary>The item as an event that says it was added.</summary>
    public abstract ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint);

    /// <summary>Makes a change that the other side has sent.</summary>
    public abstract void ApplyItemEvent(ICollectionItemNetEvent itemEvent);

    public virtual void SetOwnership(bool isOwning)
    {
    }

    IEnumerator IEnumerable.GetEnumerator() => EnumerateItems();

    private protected abstract IEnumerator EnumerateItems();
}
