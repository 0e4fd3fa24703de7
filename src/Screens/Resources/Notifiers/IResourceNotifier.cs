namespace Screens.Resources;

/// <summary>Reports the progress and result of an operation. It is used for one operation at a time.</summary>
public interface IBaseNotifier : IDisposable
{
    ulong Id { get; }

    bool IsDisposed { get; }

    /// <summary>Prepares the notifier for its next use.</summary>
    void Reset();
}

/// <inheritdoc cref="IBaseNotifier"/>
/// <typeparam name="TSelf">The interface of the notifier itself, which allows method chaining.</typeparam>
/// <typeparam name="TResult">The type of the result.</typeparam>
public interface IBaseNotifier<TSelf, TResult> : IBaseNotifier
{
    void ProgressChanged(float newProgress);

    void Fail();

    void Success<T>(T asset)
        where T : TResult;

    void EmptySuccess();

    TSelf OnProgressChange(Action<float> action);

    TSelf OnFail(Action action);

    TSelf OnSuccess(Action action);

    TSelf OnSuccess<T>(Action<T> action)
        where T : TResult;

    TSelf OnDisposed(Action<TSelf> action);

    /// <summary>Forwards the progress and result to another notifier.</summary>
    /// <typeparam name="T">The type of result that the other notifier expects.</typeparam>
    void Subscribe<T>(TSelf otherNotifier)
        where T : TResult;
}

/// <summary>A notifier for loaded assets.</summary>
public interface IResourceNotifier : IBaseNotifier<IResourceNotifier, object>;

/// <summary>A notifier for raw files.</summary>
public interface IBinaryNotifier : IBaseNotifier<IBinaryNotifier, byte[]>;
