namespace Core.Rx.IoC;

/// <summary>
/// The stream operators of the program. They are declared only here: a source generator adds them to <see cref="RxExtensions"/> and
/// <see cref="RxFacade"/>. This file has the most common ones.
/// </summary>
public partial interface IRxFacade
{
    ICompositeDisposable CreateCompositeDisposable();

    ISubject<T> CreateSubject<T>();

    IDisposable Subscribe<T>(IObservable<T> source);

    IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext);

    IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action<Exception> onError);

    IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action onCompleted);

    IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action<Exception> onError, Action onCompleted);

    IObservable<TSource> StartWith<TSource>(IObservable<TSource> source, params TSource[] values);

    IObservable<TSource> Where<TSource>(IObservable<TSource> source, Func<TSource, bool> predicate);

    IObservable<TResult> Select<TSource, TResult>(IObservable<TSource> source, Func<TSource, TResult> selector);

    IObservable<TSource> Skip<TSource>(IObservable<TSource> source, int count);

    IObservable<TResult> CombineLatest<T1, T2, TResult>(
        IObservable<T1> first, IObservable<T2> second, Func<T1, T2, TResult> resultSelector);

    IObservable<TResult> Zip<T1, T2, TResult>(IObservable<T1> first, IObservable<T2> second, Func<T1, T2, TResult> resultSelector);
}
