namespace Core.Rx.IoC;

/// <summary>A stream of the values that share a key.</summary>
public interface IGroupedObservable<out TKey, out TElement> : IObservable<TElement>
{
    TKey Key { get; }
}
