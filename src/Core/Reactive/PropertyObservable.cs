namespace Core.Reactive;

internal abstract class PropertyObservable(string name, long order)
{
    public string Name => name;

    public long Order => order;

    /// <summary>Sends the current value of the property to the observers.</summary>
    public abstract void Notify();

    private protected abstract void Release(Subscription subscription);

    private protected sealed class Subscription(PropertyObservable source, object observer) : IDisposable
    {
        /// <summary>Null once unsubscribed, which takes effect at once, even during a notification.</summary>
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

/// <summary>A stream of one property's new values. The owner keeps a reference to it only while it has subscribers.</summary>
/// <remarks>
/// It isn't based on a library's subject, because the runtime would have to compile three times as many methods for each new type of value,
/// which delays the frame in which the type first occurs.
/// </remarks>
internal sealed class PropertyObservable<TSelf, TProperty>(
    string name, Func<TSelf, TProperty> getter, TSelf owner, PropertyObservables observables)
    : PropertyObservable(name, observables.NextOrder()), IObservable<TProperty>, IDisposable
{
    // Replaced on every change, never modified, since observers can subscribe and unsubscribe during a notification.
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
