/*
 * Implements the GroupBy overloads by hand, because System.Reactive sends groups of its own
 * IGroupedObservable type, which is unrelated to the program's interface of that name. Each
 * overload calls the library's counterpart and passes the result through Adapt, which wraps the
 * groups one by one. Only the Observable class is imported, by an alias, since importing its whole
 * namespace would make the name IGroupedObservable ambiguous.
 */
using Core.Rx.IoC;
using Observable = System.Reactive.Linq.Observable;

namespace Core.Rx;

public sealed partial class RxFacade
{
    /// <summary>
    /// Keys are compared with the default equality comparer of TKey.
    /// </summary>
    public IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector) =>
        Adapt(Observable.GroupBy(source, keySelector));

    public IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, IEqualityComparer<TKey> comparer) =>
        Adapt(Observable.GroupBy(source, keySelector, comparer));

    public IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, int capacity) =>
        Adapt(Observable.GroupBy(source, keySelector, capacity));

    /// <summary>
    /// The library takes the capacity before the comparer, the same order as here.
    /// </summary>
    public IObservable<IGroupedObservable<TKey, TSource>> GroupBy<TSource, TKey>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, int capacity, IEqualityComparer<TKey> comparer) =>
        Adapt(Observable.GroupBy(source, keySelector, capacity, comparer));

    /// <summary>
    /// The element selector changes what the groups send; the key still comes from the source
    /// value.
    /// </summary>
    public IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector) =>
        Adapt(Observable.GroupBy(source, keySelector, elementSelector));

    public IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        IEqualityComparer<TKey> comparer) =>
        Adapt(Observable.GroupBy(source, keySelector, elementSelector, comparer));

    public IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector, int capacity) =>
        Adapt(Observable.GroupBy(source, keySelector, elementSelector, capacity));

    public IObservable<IGroupedObservable<TKey, TElement>> GroupBy<TSource, TKey, TElement>(
        IObservable<TSource> source, Func<TSource, TKey> keySelector, Func<TSource, TElement> elementSelector,
        int capacity, IEqualityComparer<TKey> comparer) =>
        Adapt(Observable.GroupBy(source, keySelector, elementSelector, capacity, comparer));

    /// <summary>
    /// Wraps a group in the moment it is sent, without subscribing to it. The wrapper must be
    /// passed on synchronously like this, because a group's first value follows directly after the
    /// group and would be missed by a late subscriber.
    /// </summary>
    private static IObservable<IGroupedObservable<TKey, TElement>> Adapt<TKey, TElement>(
        IObservable<System.Reactive.Linq.IGroupedObservable<TKey, TElement>> groups) =>
        Observable.Select(groups, static group => new GroupedObservableAdapter<TKey, TElement>(group));
}
