namespace Core.Reactive;

internal abstract class PropertyObservable(string name, long order)
{
    public string Name => name;

    public long Order => order;

    /// <summary>Passes on the value that the property has now.</summary>
    public abstract void Notify();

    private protected abstract void Release(Subscription subscription);

    private protected sealed class Subscription(PropertyObservable source, object observer) : IDisposable
    {
        /// <summary>Gone as soon as it wants to hear no more, even of a change that others are just told of.</summary>
        public object? Observer { get; private set; } = observer;

        public void Dispose()
        {
            if (Observer is null)
                return;
            Observer = null;
            source.Release(this);
        }
    }
}

/// <summary>The new values of one property. Its owner knows of it only while it is observed.</summary>
/// <remarks>
/// It keeps its observers itself: a subject of a library has three times as many methods compiled for each new type of value, and the
/// frame waits in which that first comes.
/// </remarks>
internal sealed class PropertyObservable<TSelf, TProperty>(
    string name, Func<TSelf, TProperty> getter, TSelf owner, PropertyObservables observables)
    : PropertyObservable(name, observables.NextOrder()), IObservable<TProperty>, IDisposable
{
    // Never changed but replaced: observers come and go while others hear of a value.
    private Subscription[] _subscriptions = [];
    private bool _isDisposed;

    public override void Notify()
    {
        var value = getter(owner);
        foreach (var subscription in _subscriptions)
            ((IObserver<TProperty>?)subscription.Observer)?.OnNext(value);
    }

    public IDisposable Subscribe(IObserver<TProperty> observer)
    {
        ObjectDisposedException.ThrowIf(_isDisposed, this);
        var subscription = new Subscription(this, observer);
        _subscriptions = [.. _subscriptions, subscription];
        if (_subscriptions.Length == 1)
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
        var subscriptions = _subscriptions;
        _subscriptions = [];
        foreach (var subscription in subscriptions)
            ((IObserver<TProperty>?)subscription.Observer)?.OnCompleted();
    }

    private protected override void Release(Subscription subscription)
    {
        var index = Array.IndexOf(_subscriptions, subscription);
        if (index < 0)
            return;
        _subscriptions = [.. _subscriptions.AsSpan(0, index), .. _subscriptions.AsSpan(index + 1)];
        if (_subscriptions.Length == 0)
            observables.Remove(this);
    }
}
