/*
 * Creates the adapters and forwards Subscribe by hand, because these have no direct counterpart in
 * Observable, the class named as the target for the generated operators.
 */
using System.Reactive.Disposables;
using Core.Rx.IoC;

namespace Core.Rx;

/// <summary>Implements the stream operators with System.Reactive, which the rest of the program doesn't use directly.</summary>
[Forwards(typeof(IRxFacade), "System.Reactive.Linq.Observable")]
public sealed partial class RxFacade : IRxFacade
{
    public ICompositeDisposable CreateCompositeDisposable() => new CompositeDisposableAdapter(new CompositeDisposable());

    public ISubject<T> CreateSubject<T>() => new SubjectAdapter<T>(new System.Reactive.Subjects.Subject<T>());

    /// <summary>
    /// Calls ObservableExtensions by name, as source.Subscribe(...) could bind to RxExtensions,
    /// which would lead back here.
    /// </summary>
    public IDisposable Subscribe<T>(IObservable<T> source) => ObservableExtensions.Subscribe(source);

    /// <summary>
    /// Without an onError callback, an error of the stream is thrown where the stream reports it.
    /// </summary>
    public IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext) => ObservableExtensions.Subscribe(source, onNext);

    public IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action<Exception> onError) =>
        ObservableExtensions.Subscribe(source, onNext, onError);

    public IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action onCompleted) =>
        ObservableExtensions.Subscribe(source, onNext, onCompleted);

    public IDisposable Subscribe<T>(IObservable<T> source, Action<T> onNext, Action<Exception> onError, Action onCompleted) =>
        ObservableExtensions.Subscribe(source, onNext, onError, onCompleted);
}
