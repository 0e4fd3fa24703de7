/*
 * Keeps the items in a hash set and maps each one to its joint. Bulk operations are broken down
 * into calls of Add and Remove, so each item that really changes gets its own joint handling and
 * event. Both methods change the two containers between Node.ComplexSave and Node.ComplexCheck and
 * then report the item with FireItem. ApplyItemEvent feeds in the other side's changes and ignores
 * additions already present and removals of unknown ids.
 */
using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>A replicated set. It never destroys its items.</summary>
public sealed class MSet<T> : PrimitiveCollection, ISubEntity, ISet<T>, IReadOnlySet<T>
    where T : notnull
{
    private readonly HashSet<T> _items = [];
    /// <summary>
    /// Its keys are exactly the items of _items, which Joints relies on when it looks up each one.
    /// </summary>
    private readonly Dictionary<T, DynamicJointInfo> _joints = [];

    public override int Count => _items.Count;

    public bool IsReadOnly => false;

    public override IEnumerable<DynamicJointInfo> Joints => _items.Select(item => _joints[item]);

    /// <summary>
    /// The membership test comes first, so adding an item twice creates no second joint, raises no
    /// event and returns false.
    /// </summary>
    public bool Add(T item) => !Contains(item) && Add(item, Node.CreateDynamicJoint(typeof(T)));

    /// <summary>Adds an item with a joint id that the other side has sent, unless the set contains the id or the item.</summary>
    public void AddByJointId(T item, int jointId)
    {
        // The id test skips a repeated event; the item test is needed because _joints.Add would
        // throw for an item that is present under another id.
        if (!HasJointId(_joints, jointId) && !Contains(item))
            Add(item, Node.CreateDynamicJoint(typeof(T), jointId));
    }

    public bool Remove(T item)
    {
        // Serves as the membership test and also yields the joint that Unlink and FireItem need.
        if (!_joints.Remove(item, out var joint))
            return false;
        Node.ComplexSave();
        _items.Remove(item);
        Unlink(joint, item);
        Node.ComplexCheck();
        FireItem(ItemEventType.Removed, joint, item);
        return true;
    }

    public void RemoveAll(Func<T, bool> predicate)
    {
        // The array is complete before the first removal, so the predicate sees the set unchanged.
        foreach (var item in _items.Where(predicate).ToArray())
            Remove(item);
    }

    public override void Clear()
    {
        RemoveAll(static _ => true);
        FireCleared();
    }

    public void UnionWith(IEnumerable<T> other)
    {
        // Copied first, so the source may be this set or a query over it.
        foreach (var item in other.ToArray())
            Add(item);
    }

    public void ExceptWith(IEnumerable<T> other) => RemoveAll(other.ToHashSet().Contains);

    public void IntersectWith(IEnumerable<T> other)
    {
        var otherItems = other.ToHashSet();
        RemoveAll(item => !otherItems.Contains(item));
    }

    public void SymmetricExceptWith(IEnumerable<T> other)
    {
        // Duplicates must go, because each occurrence toggles the item: for {1} and [1, 1], the
        // second 1 would add back what the first removed.
        foreach (var item in other.ToHashSet())
        {
            if (!Remove(item))
                Add(item);
        }
    }

    public bool Contains(T item) => _items.Contains(item);

    public bool IsSubsetOf(IEnumerable<T> other) => _items.IsSubsetOf(other);

    public bool IsSupersetOf(IEnumerable<T> other) => _items.IsSupersetOf(other);

    public bool IsProperSubsetOf(IEnumerable<T> other) => _items.IsProperSubsetOf(other);

    public bool IsProperSupersetOf(IEnumerable<T> other) => _items.IsProperSupersetOf(other);

    public bool Overlaps(IEnumerable<T> other) => _items.Overlaps(other);

    public bool SetEquals(IEnumerable<T> other) => _items.SetEquals(other);

    /// <summary>Returns the item's joint, or null if the set doesn't contain the item.</summary>
    public DynamicJointInfo? GetJoint(T item) => _joints.GetValueOrDefault(item);

    public void CopyTo(T[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public HashSet<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    /// <summary>
    /// Searches all joints one by one, and throws InvalidOperationException if the joint is
    /// unknown.
    /// </summary>
    public override object GetByJoint(DynamicJointInfo joint) => _joints.First(entry => entry.Value == joint).Key;

    public override void SetByJoint(DynamicJointInfo joint, object? value)
    {
        // The new value gets a new joint. If the set already contains it, Add does nothing and the
        // set shrinks: replacing 1 with 2 in {1, 2} leaves {2}.
        Remove((T)GetByJoint(joint));
        Add((T)value!);
    }

    public override ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint) =>
        new(ruleName, ruleNode, joint, this) { Item = GetByJoint(joint) };

    public override void ApplyItemEvent(ICollectionItemNetEvent itemEvent)
    {
        switch (itemEvent.EventType)
        {
            case ItemEventType.Added:
                AddByJointId((T)itemEvent.ItemObject!, itemEvent.JointId);
                break;
            case ItemEventType.Removed:
                if (HasJointId(_joints, itemEvent.JointId))
                    Remove((T)itemEvent.ItemObject!);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(itemEvent));
        }
    }

    public override void EntityDestroyed(IEntity entity)
    {
        // If T is a type that the entity doesn't have, the set can't contain it and nothing
        // happens.
        if (entity is T item)
            Remove(item);
    }

    void ICollection<T>.Add(T item) => Add(item);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    private protected override IEnumerator EnumerateItems() => GetEnumerator();

    /// <summary>
    /// Callers must have checked that the item is absent. The constant result lets the public Add
    /// be a single &amp;&amp; expression.
    /// </summary>
    private bool Add(T item, DynamicJointInfo joint)
    {
        Node.ComplexSave();
        _items.Add(item);
        _joints.Add(item, joint);
        Node.ComplexCheck();
        // As in lists, linking follows ComplexCheck. The event's index stays 0, since a set has no
        // positions.
        Link(joint, item);
        FireItem(ItemEventType.Added, joint, item);
        return true;
    }
}
