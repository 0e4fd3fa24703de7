namespace Screens.Resources;

/// <summary>A request for an asset. Its callbacks are not called once its owner is disposed.</summary>
/// <example><code>
/// locator.Request&lt;SpriteAtlasAsset&gt;("atlases_newcommon", CompositeDisposable)
///     .OnSuccess((SpriteAtlasAsset atlas) => Icon = atlas.GetSprite("gift"))
///     .OnFail(() => Icon = null)
///     .Start();
/// </code></example>
public sealed class ResourceRequest<T> : IDisposable
    where T : class
{
    private IResourceNotifier? _notifier;
    private IResourceManager? _manager;
    private string _resourceId;
    private bool _isStarted;

    internal ResourceRequest(IResourceNotifier notifier, string resourceId, IResourceManager manager)
    {
        _resourceId = resourceId;
        if (notifier.IsDisposed)
            return;
        (_notifier, _manager) = (notifier, manager);
        // Registered here, not in Start: once the owner is disposed, the pooled notifier may serve another request.
        notifier.OnDisposed(Forget);
    }

    public ResourceRequest<T> OnSuccess(Action action) => With(action, static (notifier, action) => notifier.OnSuccess(action));

    public ResourceRequest<T> OnSuccess(Action<T> action) => With(action, static (notifier, action) => notifier.OnSuccess(action));

    public ResourceRequest<T> OnFail(Action action) => With(action, static (notifier, action) => notifier.OnFail(action));

    /// <param name="action">Receives the progress, from 0 to 1.</param>
    public ResourceRequest<T> OnProgressChange(Action<float> action) =>
        With(action, static (notifier, action) => notifier.OnProgressChange(action));

    public void Start()
    {
        if (_isStarted)
            throw new InvalidOperationException($"Request is already started: {_resourceId}");
        _isStarted = true;
        // The owner was disposed before the request started.
        if (_notifier is not { } notifier || _manager is not { } manager)
            return;
        manager.LoadAsync<T>(_resourceId, notifier);
    }

    public void Dispose()
    {
        _notifier = null;
        _manager = null;
        _resourceId = "";
    }

    private void Forget(IResourceNotifier disposed)
    {
        if (disposed != _notifier)
            throw new InvalidOperationException("Notifier was replaced!");
        Dispose();
    }

    private ResourceRequest<T> With<TAction>(TAction action, Action<IResourceNotifier, TAction> register)
    {
        ArgumentNullException.ThrowIfNull(action);
        if (_notifier is not null)
            register(_notifier, action);
        return this;
    }
}
