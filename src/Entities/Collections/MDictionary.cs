using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>The replicated dictionary.</summary>
public sealed class MDictionary<TKey, TValue> : PrimitiveCollection, ISubEntity, IDictionary<TKey, TValue>
    where TKey : notnull
{
    public TValue this[TKey key]
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    public ICollection<TKey> Keys => throw new NotImplementedException();

    public ICollection<TValue> Values => throw new NotImplementedException();

    public void Add(TKey key, TValue value) => throw new NotImplementedException();

    public void Add(KeyValuePair<TKey, TValue> item) => throw new NotImplementedException();

    public bool Contains(KeyValuePair<TKey, TValue> item) => throw new NotImplementedException();

    public bool ContainsKey(TKey key) => throw new NotImplementedException();

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) => throw new NotImplementedException();

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => throw new NotImplementedException();

    public bool Remove(TKey key) => throw new NotImplementedException();

    public bool Remove(KeyValuePair<TKey, TValue> item) => throw new NotImplementedException();

    public bool TryGetValue(TKey key, [System.Diagnostics.CodeAnalysis.MaybeNullWhen(false)] out TValue value) =>
        throw new NotImplementedException();

    public override int Count => throw new NotImplementedException();

    public bool IsReadOnly => false;

    public override IEnumerable<DynamicJointInfo> Joints => throw new NotImplementedException();

    public override void Clear() => throw new NotImplementedException();

    public override object? GetByJoint(DynamicJointInfo joint) => throw new NotImplementedException();

    public override void SetByJoint(DynamicJointInfo joint, object? value) => throw new NotImplementedException();

    public override ItemEvent GetItemEventByJoint(string ruleName, Node ruleNode, DynamicJointInfo joint) =>
        throw new NotImplementedException();

    public override void ApplyItemEvent(ICollectionItemNetEvent itemEvent) => throw new NotImplementedException();

    private protected override IEnumerator EnumerateItems() => GetEnumerator();
}
