namespace Screens.Resources;

/// <summary>Tells how something that takes time has gone. It is used once.</summary>
public interface IBaseNotifier : IDisposable
{
    ulong Id { get; }

    bool IsDisposed { get; }

    /// <summary>Makes it as good as new.</summary>
    void Reset();
}

/// <inheritdoc cref="IBaseNotifier"/>
/// <typeparam name="TSelf">The notifier's own interface, so that registrations can follow each other.</typeparam>
/// <typeparam name="TResult">What success brings.</typeparam>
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

    /// <summary>Lets another one go as this one does.</summary>
    /// <typeparam name="T">What the other one expects.</typeparam>
    void Subscribe<T>(TSelf otherNotifier)
        where T : TResult;
}

/// <summary>For loaded assets.</summary>
public interface IResourceNotifier : IBaseNotifier<IResourceNotifier, object>;

/// <summary>For files as they are.</summary>
public interface IBinaryNotifier : IBaseNotifier<IBinaryNotifier, byte[]>;
