/*
 * Wraps System.Reactive's subject, disposable collection and group in the program's own
 * interfaces, so that callers don't depend on the library's types. The adapters keep no state of
 * their own: calls go straight to the wrapped object, whose rules apply.
 */
using System.Collections;
using System.Reactive.Disposables;
using Core.Rx.IoC;

namespace Core.Rx;

public sealed partial class RxFacade
{
    /// <summary>
    /// After an error or the end, later values are ignored and new subscribers get only that final
    /// signal. After Dispose, sending or subscribing throws ObjectDisposedException.
    /// </summary>
    private sealed class SubjectAdapter<T>(System.Reactive.Subjects.Subject<T> adaptee) : ISubject<T>
    {
        public void OnNext(T value) => adaptee.OnNext(value);

        public void OnError(Exception error) => adaptee.OnError(error);

        public void OnCompleted() => adaptee.OnCompleted();

        public IDisposable Subscribe(IObserver<T> observer) => adaptee.Subscribe(observer);

        public void Dispose() => adaptee.Dispose();
    }

    private sealed class CompositeDisposableAdapter(CompositeDisposable adaptee) : ICompositeDisposable
    {
        public bool IsDisposed => adaptee.IsDisposed;

        public int Count => adaptee.Count;

        public bool IsReadOnly => adaptee.IsReadOnly;

        /// <summary>
        /// If the collection is already disposed, the item is disposed at once instead of being
        /// kept.
        /// </summary>
        public void Add(IDisposable item) => adaptee.Add(item);

        /// <summary>
        /// Also disposes the item if it was found.
        /// </summary>
        public bool Remove(IDisposable item) => adaptee.Remove(item);

        /// <summary>
        /// Disposes the items but leaves the collection usable, unlike Dispose.
        /// </summary>
        public void Clear() => adaptee.Clear();

        public bool Contains(IDisposable item) => adaptee.Contains(item);

        public void CopyTo(IDisposable[] array, int arrayIndex) => adaptee.CopyTo(array, arrayIndex);

        public IEnumerator<IDisposable> GetEnumerator() => adaptee.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public void Dispose() => adaptee.Dispose();
    }

    private sealed class GroupedObservableAdapter<TKey, TElement>(System.Reactive.Linq.IGroupedObservable<TKey, TElement> adaptee)
        : IGroupedObservable<TKey, TElement>
    {
        public TKey Key => adaptee.Key;

        public IDisposable Subscribe(IObserver<TElement> observer) => adaptee.Subscribe(observer);
    }
}
