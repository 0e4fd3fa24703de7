using Core.Collections;
using Core.Rx.IoC;

namespace Screens.Resources;

/// <summary>A pool of notifiers, which return to it when they are disposed.</summary>
public interface INotifierPool<T>
{
    /// <summary>Returns a notifier that is disposed together with the given object.</summary>
    T GetNotifier(ICompositeDisposable compositeDisposable);

    void Increase(int count);

    void Reset();
}

/// <inheritdoc cref="INotifierPool{T}"/>
public class NotifierPool<TNotifier, TResult>(Func<TNotifier> create)
    : SingleThreadObjectPool<NotifierPool<TNotifier, TResult>, TNotifier>(_ => create()), INotifierPool<TNotifier>
    where TNotifier : class, IBaseNotifier<TNotifier, TResult>
{
    public TNotifier GetNotifier(ICompositeDisposable compositeDisposable)
    {
        var notifier = GetObject() ?? throw new ObjectDisposedException(GetType().Name);
        notifier.Reset();
        // Registered first, so it runs after all other callbacks.
        notifier.OnDisposed(disposed =>
        {
            compositeDisposable.Remove(disposed);
            PutObject(disposed);
        });
        compositeDisposable.Add(notifier);
        return notifier;
    }
}

public sealed class ResourceNotifierPool(IResourceNotifierFactory factory) : NotifierPool<IResourceNotifier, object>(factory.Create);

public sealed class BinaryNotifierPool(IBinaryNotifierFactory factory) : NotifierPool<IBinaryNotifier, byte[]>(factory.Create);
