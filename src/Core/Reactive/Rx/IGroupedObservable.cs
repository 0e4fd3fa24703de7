namespace Core.Rx.IoC;

/// <summary>The values that share one key.</summary>
public interface IGroupedObservable<out TKey, out TElement> : IObservable<TElement>
{
    TKey Key { get; }
}
