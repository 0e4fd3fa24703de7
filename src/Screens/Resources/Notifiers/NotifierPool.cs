using Core.Collections;
using Core.Rx.IoC;

namespace Screens.Resources;

/// <summary>Hands out notifiers, which come back when their use has ended.</summary>
public interface INotifierPool<T>
{
    /// <summary>One that ends with its caller.</summary>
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
        // The first to be registered, so the last to be called.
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
