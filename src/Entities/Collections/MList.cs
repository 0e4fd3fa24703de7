/*
 * Stores the items in one list and their joints in another, where equal indexes belong together.
 * Additions end in the private Insert and removals in RemoveAt; both change the two lists between
 * Node.ComplexSave and Node.ComplexCheck and then report the item with FireItem. Indexes shift as
 * the list changes, so ApplyItemEvent finds items of the other side by joint id and uses the sent
 * index only to insert. It is strict: an id that is added twice or removed while absent throws.
 */
using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>A replicated list.</summary>
public sealed class MList<T> : PrimitiveCollection, ISubEntity, IList<T>, IReadOnlyList<T>, IList
{
    private readonly List<T> _items = [];
    /// <summary>
    /// The joint at an index belongs to the item at that index in _items, so both lists must be
    /// changed together.
    /// </summary>
    private readonly List<DynamicJointInfo> _joints = [];

    public override int Count => _items.Count;

    public bool IsReadOnly => false;

    public override IEnumerable<DynamicJointInfo> Joints => _joints;

    bool IList.IsFixedSize => false;

    public T this[int index]
    {
        get => _items[index];
        set => Set(index, value);
    }

    object? IList.this[int index]
    {
        get => this[index];
        set => this[index] = Cast(value);
    }

    public void Add(T item) => Insert(Count, item);

    public void AddRange(IEnumerable<T> items)
    {
        // The copy lets the source be this list itself: adding [1, 2] to itself gives [1, 2, 1,
        // 2], whereas enumerating it directly would throw after the first Add.
        foreach (var item in items.ToArray())
            Add(item);
    }

    public void Insert(int index, T item) => Insert(index, Node.CreateDynamicJoint(typeof(T)), item);

    /// <summary>Inserts an item with a joint id that the other side has sent.</summary>
    public void InsertWithJointId(int index, int jointId, T item) =>
        Insert(index, Node.CreateDynamicJoint(typeof(T), jointId), item);

    /// <summary>Replaces the item at an index. Does nothing if the new item equals it.</summary>
    public void Set(int index, T item)
    {
        // An equal item leaves the old instance and its joint in place and raises no event. An
        // invalid index throws here, before anything changes.
        if (EqualityComparer<T>.Default.Equals(_items[index], item))
            return;
        // The new item gets a joint of its own, and the old one is destroyed if the list owns it.
        RemoveAt(index);
        Insert(index, item);
    }

    /// <summary>Makes the list equal to the source. Only items that differ are changed.</summary>
    public void Refill(IEnumerable<T> source)
    {
        var items = source.ToArray();
        // Cuts the surplus first. Refilling [1, 2, 3, 4] with [1, 5] calls RemoveAt(2) twice,
        // which removes 3 and then 4; Set then skips the equal 1 and replaces 2 with 5.
        while (Count > items.Length)
            RemoveAt(items.Length);
        // Kept in a variable because Count grows with each Add in the last loop, which must start
        // where the common part ends.
        var commonCount = Count;
        for (var i = 0; i < commonCount; i++)
            Set(i, items[i]);
        for (var i = commonCount; i < items.Length; i++)
            Add(items[i]);
    }

    public bool Remove(T item)
    {
        // Removes only the first item that is equal; later duplicates stay.
        var index = IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public void RemoveAll(Predicate<T> predicate) => RemoveAll(predicate, static (predicate, item) => predicate(item));

    public void RemoveAt(int index)
    {
        // Both are read before the removal, since unlinking, the event and the destruction still
        // need them. An invalid index throws here, before ComplexSave.
        var (item, joint) = (_items[index], _joints[index]);
        Node.ComplexSave();
        _items.RemoveAt(index);
        _joints.RemoveAt(index);
        ItemMarkers.Write<ItemIdAttribute, int>(item, 0);
        // Only the removed item is marked. Items behind it move up but keep the index at which
        // they were added: one added at 2 still holds 2 after index 0 is removed.
        ItemMarkers.Write<IndexAttribute, int>(item, 0);
        Unlink(joint, item);
        Node.ComplexCheck();
        FireItem(ItemEventType.Removed, joint, item, index);
        DestroyOwned(item);
    }

    public override void Clear()
    {
        // Removing from the end shifts no other items. Each removal raises its own event before
        // the final Cleared event.
        while (Count > 0)
            RemoveAt(Count - 1);
        FireCleared();
    }

    public bool Contains(T item) => _items.Contains(item);

    public int IndexOf(T item) => _items.IndexOf(item);

    /// <summary>Returns the index of the item with the joint id, or -1 if there is none.</summary>
    public int IndexOfJointId(int jointId)
    {
        for (var i = 0; i < _joints.Count; i++)
        {
            if (_joints[i].Id == jointId)
                return i;
        }
        return -1;
    }

    public DynamicJointInfo GetJoint(int index) => _joints[index];

    public void CopyTo(T[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public List<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    /// <summary>
    /// An unknown joint gives index -1, for which the indexer throws ArgumentOutOfRangeException.
    /// </summary>
    public override object? GetByJoint(DynamicJointInfo joint) => _items[_joints.IndexOf(joint)];

    /// <summary>
    /// If the value differs, the item gets a new joint, so the one passed in is no longer in the
    /// list.
    /// </summary>
    public override void SetByJoint(DynamicJointInfo joint, object? value) => Set(_joints.IndexOf(joint), Cast(value));

    public override ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint) =>
        new(ruleName, ruleNode, joint, this) { Item = GetByJoint(joint) };

    public override void ApplyItemEvent(ICollectionItemNetEvent itemEvent)
    {
        // Needed for both event types: an added id must not exist yet, and a removed one is found
        // by id even if its index differs between the two sides.
        var index = IndexOfJointId(itemEvent.JointId);
        switch (itemEvent.EventType)
        {
            case ItemEventType.Added when index >= 0:
                throw new InvalidOperationException($"{ShortName}. Element with jointId={itemEvent.JointId} already exists.");
            case ItemEventType.Added:
                InsertWithJointId(
                    itemEvent.Index,
                    itemEvent.JointId,
                    itemEvent is CollectionItemNetEvent<T, T> typed ? typed.Item : (T)itemEvent.ItemObject!);
                break;
            case ItemEventType.Removed when index < 0:
                throw new InvalidOperationException($"{ShortName}. Element with jointId={itemEvent.JointId} was not found.");
            case ItemEventType.Removed:
                RemoveAt(index);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(itemEvent));
        }
    }

    public override void EntityDestroyed(IEntity entity) =>
        RemoveAll(entity, static (entity, item) => ReferenceEquals(item, entity));

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    int IList.Add(object? value)
    {
        Add(Cast(value));
        return Count - 1;
    }

    /// <summary>
    /// A value of another type gives false here and -1 in IndexOf, instead of a failed cast.
    /// </summary>
    bool IList.Contains(object? value) => value is T item && Contains(item);

    int IList.IndexOf(object? value) => value is T item ? IndexOf(item) : -1;

    void IList.Insert(int index, object? value) => Insert(index, Cast(value));

    void IList.Remove(object? value) => Remove(Cast(value));

    private protected override IEnumerator EnumerateItems() => GetEnumerator();

    // Null stands for the default value, even of value types.
    private static T Cast(object? value) => value is null ? default! : (T)value;

    private void RemoveAll<TState>(TState state, Func<TState, T, bool> isMatch)
    {
        // Loops over a list from the pool, because an enumerator of _items would throw once Remove
        // has changed it.
        var items = Node.Container.Pool.GetList(_items);
        foreach (var item in items)
        {
            if (isMatch(state, item))
                Remove(item);
        }
        Node.Container.Pool.Return(items);
    }

    private string ShortName => TypeNameFormatter.GetTypeShortName(GetType());

    private void Insert(int index, DynamicJointInfo joint, T item)
    {
        // The cast turns negative indexes into huge numbers, -1 into 4294967295, so one comparison
        // covers both ends. An index equal to Count passes and appends.
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)index, (uint)Count, nameof(index));
        Node.ComplexSave();
        _items.Insert(index, item);
        _joints.Insert(index, joint);
        // Lists notify the rules before the new item is linked, dictionaries afterwards. The events that the rules cause depend on this order.
        Node.ComplexCheck();
        // Rules notified by FireItem below find the item marked and linked; those notified by
        // ComplexCheck above don't yet.
        ItemMarkers.Write<ItemIdAttribute, int>(item, joint.Id);
        ItemMarkers.Write<IndexAttribute, int>(item, index);
        Link(joint, item);
        FireItem(ItemEventType.Added, joint, item, index);
    }
}
