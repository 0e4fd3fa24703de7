using System.Collections;

namespace Game.Common.Entities.Collections;

/// <summary>The replicated list.</summary>
public sealed class MList<T> : PrimitiveCollection, ISubEntity, IList<T>, IReadOnlyList<T>
{
    public T this[int index]
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    public void Add(T item) => throw new NotImplementedException();

    public void AddRange(IEnumerable<T> items) => throw new NotImplementedException();

    public bool Contains(T item) => throw new NotImplementedException();

    public void CopyTo(T[] array, int arrayIndex) => throw new NotImplementedException();

    public IEnumerator<T> GetEnumerator() => throw new NotImplementedException();

    public int IndexOf(T item) => throw new NotImplementedException();

    public void Insert(int index, T item) => throw new NotImplementedException();

    public bool Remove(T item) => throw new NotImplementedException();

    public void RemoveAll(Predicate<T> predicate) => throw new NotImplementedException();

    public void RemoveAt(int index) => throw new NotImplementedException();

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
