using System.Collections.ObjectModel;
using Game.Common.Entities;

namespace KrobleView._Zaridoro.Facade.DI;

/// <summary>A mirror: an observable copy of an entity of the match, for the HUD.</summary>
public interface IRxEntity<TEntity, TSelf> : IReactiveObject<TSelf>, IListener, IDisposable
{
    TEntity? Entity { get; }
}

/// <summary>
/// Base class of mirrors, which copy some properties of an entity and make them observable. A mirror is an entity of the match itself, but only
/// on this client. Its rules update it at once.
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

    /// <summary>Applies a change of a collection in the match to an observable collection.</summary>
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

    /// <summary>Applies a change of a dictionary in the match to an observable collection of its keys.</summary>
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
