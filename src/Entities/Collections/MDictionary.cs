/*
 * Stores each entry's value and its joint in two dictionaries with the same keys. Whatever public
 * method is called, the change ends in Remove or the private Add, which alter both dictionaries
 * between Node.ComplexSave and Node.ComplexCheck, mark and link the item, and then report it with
 * FireItem. Changes from the other side enter through ApplyItemEvent and take the same path, but
 * an added entry keeps the joint id that was sent.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Game.Common.Entities.Collections;

/// <summary>A replicated dictionary.</summary>
public sealed class MDictionary<TKey, TValue> : PrimitiveCollection, ISubEntity, IDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> _values = [];
    /// <summary>
    /// Has the same keys as _values, so a new way to change the entries must update both.
    /// </summary>
    private readonly Dictionary<TKey, DynamicJointInfo> _joints = [];

    public override int Count => _values.Count;

    public bool IsReadOnly => false;

    public Dictionary<TKey, TValue>.KeyCollection Keys => _values.Keys;

    public Dictionary<TKey, TValue>.ValueCollection Values => _values.Values;

    public override IEnumerable<DynamicJointInfo> Joints => _joints.Values;

    ICollection<TKey> IDictionary<TKey, TValue>.Keys => Keys;

    ICollection<TValue> IDictionary<TKey, TValue>.Values => Values;

    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => Keys;

    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => Values;

    public TValue this[TKey key]
    {
        get => _values.TryGetValue(key, out var value) ? value : throw new KeyNotFoundException($"Key {key} wasn't found in {this}");
        set
        {
            // An equal value raises no event. A missing key is never taken for equal, so setting 0
            // under a new key still adds an entry.
            if (_values.TryGetValue(key, out var current) && EqualityComparer<TValue>.Default.Equals(current, value))
                return;
            // A replacement is a removal and an addition: the entry gets a new joint, two events
            // are raised, and the old value is destroyed if it is owned.
            Remove(key);
            Add(key, value);
        }
    }

    public void Add(TKey key, TValue value) => Add(key, Node.CreateDynamicJoint(typeof(TValue)), value);

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    /// <summary>Adds an entry with a joint id that the other side has sent, unless the dictionary contains that id.</summary>
    public void AddByJointIdIfNotExist(int jointId, TKey key, TValue value)
    {
        // Only the id is checked here. A new id with a key that is already present still throws in
        // Add.
        if (!HasJointId(_joints, jointId))
            Add(key, Node.CreateDynamicJoint(typeof(TValue), jointId), value);
    }

    /// <summary>Sets all entries of the source and keeps the others.</summary>
    public void Refill(IEnumerable<KeyValuePair<TKey, TValue>> source)
    {
        foreach (var (key, value) in source)
            this[key] = value;
    }

    public bool Remove(TKey key)
    {
        // A missing key returns before ComplexSave, so it changes nothing and raises no event.
        if (!_values.TryGetValue(key, out var value) || !_joints.Remove(key, out var joint))
            return false;
        Node.ComplexSave();
        _values.Remove(key);
        ItemMarkers.Write<ItemIdAttribute, int>(value, 0);
        // The default depends on the key type: an int property gets 0, a string property null.
        ItemMarkers.Write<KeyAttribute, TKey?>(value, default);
        Unlink(joint, value);
        Node.ComplexCheck();
        FireItem(ItemEventType.Removed, joint, value, key, true);
        // Comes last, so that the Removed event is raised before the item is destroyed. Unlink has
        // already taken this collection off the entity's destroy listeners.
        DestroyOwned(value);
        return true;
    }

    /// <summary>Removes the entry with the key, even if its value differs.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public void RemoveAll(Predicate<TValue> predicate) => RemoveAll(predicate, static (predicate, value) => predicate(value));

    public override void Clear()
    {
        // Each entry raises its own Removed event, then a single Cleared event follows, even if
        // the dictionary was empty.
        RemoveAll(static _ => true);
        FireCleared();
    }

    /// <summary>
    /// Compares the value as well as the key, unlike Remove with a pair.
    /// </summary>
    public bool Contains(KeyValuePair<TKey, TValue> item) => _values.Contains(item);

    public bool ContainsKey(TKey key) => _values.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _values.TryGetValue(key, out value);

    /// <summary>Returns the joint of the key's entry, or null if there is none.</summary>
    public DynamicJointInfo? GetJoint(TKey key) => _joints.GetValueOrDefault(key);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_values).CopyTo(array, arrayIndex);

    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => _values.GetEnumerator();

    public override object? GetByJoint(DynamicJointInfo joint) => _values[KeyOf(joint)];

    /// <summary>
    /// If the value differs, the setter creates a new joint, so the one passed in no longer belongs
    /// to the dictionary.
    /// </summary>
    public override void SetByJoint(DynamicJointInfo joint, object? value) => this[KeyOf(joint)] = (TValue)value!;

    public override ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint)
    {
        var key = KeyOf(joint);
        return new ItemEvent(ruleName, ruleNode, joint, this) { Key = key, Item = _values[key] };
    }

    public override void ApplyItemEvent(ICollectionItemNetEvent itemEvent)
    {
        switch (itemEvent.EventType)
        {
            case ItemEventType.Added:
                AddByJointIdIfNotExist(itemEvent.JointId, KeyOf(itemEvent), (TValue)itemEvent.ItemObject!);
                break;
            case ItemEventType.Removed:
                // A removal whose id is no longer here is ignored, whereas a list throws in that
                // case.
                if (HasJointId(_joints, itemEvent.JointId))
                    Remove(KeyOf(itemEvent));
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(itemEvent));
        }
    }

    /// <summary>
    /// Compares references, not equality, and removes the entity under each key that holds it.
    /// </summary>
    public override void EntityDestroyed(IEntity entity) =>
        RemoveAll(entity, static (entity, value) => ReferenceEquals(value, entity));

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    private protected override IEnumerator EnumerateItems() => GetEnumerator();

    private static TKey KeyOf(ICollectionItemNetEvent itemEvent) =>
        itemEvent is CollectionItemNetEvent<TKey, TValue> typed ? typed.Key : (TKey)itemEvent.KeyObject!;

    private void RemoveAll<TState>(TState state, Func<TState, TValue, bool> isMatch)
    {
        // Loops over a list from the pool because Remove changes _values, and so may the rules
        // that it notifies. The state parameter lets callers pass static lambdas, which capture
        // nothing.
        var entries = Node.Container.Pool.GetList(_values);
        foreach (var (key, value) in entries)
        {
            if (isMatch(state, value))
                Remove(key);
        }
        Node.Container.Pool.Return(entries);
    }

    /// <summary>
    /// Searches all joints one by one, and throws InvalidOperationException if the joint isn't in
    /// the dictionary.
    /// </summary>
    private TKey KeyOf(DynamicJointInfo joint) => _joints.First(entry => entry.Value == joint).Key;

    private void Add(TKey key, DynamicJointInfo joint, TValue value)
    {
        // Checked before ComplexSave, so a duplicate key throws while both dictionaries are still
        // unchanged.
        if (_values.ContainsKey(key))
            throw new ArgumentException($"An item with the same key has already been added. Key: {key}");
        Node.ComplexSave();
        _values.Add(key, value);
        _joints.Add(key, joint);
        // The item is marked and linked before ComplexCheck, so rules that are notified there
        // already find its id and key set.
        ItemMarkers.Write<ItemIdAttribute, int>(value, joint.Id);
        ItemMarkers.Write<KeyAttribute, TKey>(value, key);
        Link(joint, value);
        Node.ComplexCheck();
        FireItem(ItemEventType.Added, joint, value, key, true);
    }
}
