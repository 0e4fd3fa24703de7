using System.Collections.ObjectModel;
using Game.Common.Entities;

namespace KrobleView._Zaridoro.Facade.DI;

/// <summary>What the interface of a match sees of one fight entity.</summary>
public interface IRxEntity<TEntity, TSelf> : IReactiveObject<TSelf>, IListener, IDisposable
{
    TEntity? Entity { get; }
}

/// <summary>
/// An observable copy of some properties of a fight entity. It is itself an entity of the match, without a twin on the other side:
/// its rules push each change at once.
/// </summary>
public abstract class RxEntity<TEntity, TSelf>(TEntity? entity) : ReactiveObject<TSelf>, IRxEntity<TEntity, TSelf>
    where TEntity : class, IEntity
    where TSelf : class, IReactiveObject<TSelf>
{
    public TEntity? Entity { get; } = entity;

    public Node Node { get; set; } = null!;

    public void Dispose()
    {
        OnDispose();
        Node?.Container.Destroy(this);
        GC.SuppressFinalize(this);
    }

    public abstract void Rules(ListenerContext context);

    /// <summary>Applies an event of a collection in the fight to what is seen of it.</summary>
    private protected static void ConvertZaridoroCollection<TIn, TOut>(
        CollectionEvent collectionEvent, Func<TIn, TOut> factory, ObservableCollection<TOut> collection)
    {
        switch (collectionEvent)
        {
            case ItemEvent { Item: TIn item, EventType: ItemEventType.Added }:
                collection.Add(factory(item));
                break;
            case ItemEvent { Item: TIn, EventType: ItemEventType.Removed } removed:
                (collection[removed.Index] as IDisposable)?.Dispose();
                collection.RemoveAt(removed.Index);
                break;
            case ItemEvent { Item: TIn } other:
                throw new ArgumentOutOfRangeException(nameof(collectionEvent), other.EventType, null);
            case CollectionSimpleEvent { EventType: CollectionEventType.Cleared }:
                collection.Clear();
                break;
        }
    }

    /// <summary>Applies an event of a dictionary in the fight to what is seen of its keys.</summary>
    private protected static void ConvertZaridoroDictionaryToKeyCollection<TKey>(CollectionEvent collectionEvent, ObservableCollection<TKey> collection)
    {
        switch (collectionEvent)
        {
            case ItemEvent { Key: TKey key, EventType: ItemEventType.Added }:
                collection.Add(key);
                break;
            case ItemEvent { Key: TKey key, EventType: ItemEventType.Removed }:
                collection.Remove(key);
                break;
            case ItemEvent { Key: TKey } other:
                throw new ArgumentOutOfRangeException(nameof(collectionEvent), other.EventType, null);
            case CollectionSimpleEvent { EventType: CollectionEventType.Cleared }:
                collection.Clear();
                break;
        }
    }

    protected virtual void OnDispose()
    {
    }
}
