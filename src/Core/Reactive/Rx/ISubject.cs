namespace Core.Rx.IoC;

/// <summary>A stream that passes the values it receives to its current subscribers.</summary>
public interface ISubject<T> : IObservable<T>, IObserver<T>, IDisposable;
