using System.Collections;
using Game.Common.Entities;

namespace Tessivar.Common.Collections;

/// <summary>Items by type, with an up-to-date list for each type that was ever requested.</summary>
public sealed class TypeHashSet<T>
    where T : class
{
    private readonly Dictionary<Type, IList> _lists = [];

    // The lists that contain the items of a concrete type. Cleared when a list for another type is created.
    private readonly Dictionary<Type, List<IList>> _listsOf = [];

    public TypeHashSet() => Clear();

    public void Add(T item)
    {
        foreach (var list in ListsOf(item.GetType()))
            list.Add(item);
    }

    public void Remove(T item)
    {
        foreach (var list in ListsOf(item.GetType()))
            list.Remove(item);
    }

    /// <summary>Returns the items that are of the type, derive from it or implement it, as a live sequence.</summary>
    public IEnumerable<T> Get(Type type) => GetInternal(type).Cast<T>();

    public T? First(Type type) => GetInternal(type) is { Count: > 0 } items ? (T)items[0]! : null;

    public List<TType> Get<TType>() => (List<TType>)GetInternal(typeof(TType));

    public void Clear()
    {
        _lists.Clear();
        _listsOf.Clear();
        _lists[typeof(T)] = new List<T>();
    }

    private IList GetInternal(Type type)
    {
        if (_lists.TryGetValue(type, out var list))
            return list;
        list = type.IsGenericTypeDefinition
            ? new List<object>()
            : (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(type))!;
        foreach (var item in _lists[typeof(T)])
        {
            if (item!.GetType().IsDerivedFrom(type))
                list.Add(item);
        }
        _listsOf.Clear();
        return _lists[type] = list;
    }

    private List<IList> ListsOf(Type itemType)
    {
        if (_listsOf.TryGetValue(itemType, out var lists))
            return lists;
        lists = [];
        foreach (var (type, list) in _lists)
        {
            if (itemType.IsDerivedFrom(type))
                lists.Add(list);
        }
        return _listsOf[itemType] = lists;
    }
}
