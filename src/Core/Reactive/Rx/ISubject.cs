namespace Core.Rx.IoC;

/// <summary>Passes what it is told to those who observe it at that moment.</summary>
public interface ISubject<T> : IObservable<T>, IObserver<T>, IDisposable;
