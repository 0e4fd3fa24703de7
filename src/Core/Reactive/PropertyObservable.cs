using Core.Rx;
using Core.Rx.IoC;

namespace Core.Reactive;

internal abstract class PropertyObservable(string name, long order)
{
    public string Name => name;

    public long Order => order;

    /// <summary>Passes on the value that the property has now.</summary>
    public abstract void Notify();
}

/// <summary>The new values of one property. Its owner knows of it only while it is observed.</summary>
internal sealed class PropertyObservable<TSelf, TProperty>(
    string name, Func<TSelf, TProperty> getter, TSelf owner, PropertyObservables observables)
    : PropertyObservable(name, observables.NextOrder()), IObservable<TProperty>, IDisposable
{
    private readonly ISubject<TProperty> _subject = RxExtensions.CreateSubject<TProperty>();
    private int _observers;
    private bool _isDisposed;

    public override void Notify() => _subject.OnNext(getter(owner));

    public IDisposable Subscribe(IObserver<TProperty> observer)
    {
        var subscription = new Subscription(this, _subject.Subscribe(observer));
        if (_observers++ == 0 && !_isDisposed)
            observables.Add(this);
        return subscription;
    }

    /// <summary>Completes the stream.</summary>
    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        observables.Remove(this);
        _subject.OnCompleted();
        _subject.Dispose();
    }

    private void Release()
    {
        if (--_observers == 0)
            observables.Remove(this);
    }

    private sealed class Subscription(PropertyObservable<TSelf, TProperty> source, IDisposable inner) : IDisposable
    {
        private IDisposable? _inner = inner;

        public void Dispose()
        {
            if (_inner is null)
                return;
            _inner.Dispose();
            _inner = null;
            source.Release();
        }
    }
}
