/*
 * Records load requests instead of serving them, so that a test decides when each one ends.
 * LoadAsync stores the notifier under the resource id, and Deliver or Fail later completes it.
 */
using Core.Rx.IoC;
using Screens.Resources;

namespace Helpers;

/// <summary>A resource manager that delivers assets when the test tells it to.</summary>
public sealed class FakeResources : IResourceManager
{
    public IResourceResolver Resolver => throw new NotSupportedException();

    /// <summary>
    /// Holds one request per id: a second load replaces the first notifier, while Asked lists both.
    /// </summary>
    private readonly Dictionary<string, (IResourceNotifier Notifier, Action<IResourceNotifier, object> Succeed)> _requests = [];

    public List<string> Asked { get; } = [];

    public List<string> Unloaded { get; } = [];

    /// <summary>
    /// Throws KeyNotFoundException if the id was never requested. The request stays stored, even
    /// after Unload.
    /// </summary>
    public void Deliver(string resourceId, object asset) => _requests[resourceId].Succeed(_requests[resourceId].Notifier, asset);

    public void Fail(string resourceId) => _requests[resourceId].Notifier.Fail();

    public void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
        where T : class
    {
        Asked.Add(resourceId);
        // Only this method knows T, so the cast is kept in a delegate. An asset of the wrong type
        // throws InvalidCastException on delivery.
        _requests[resourceId] = (notifier, static (notifier, asset) => notifier.Success((T)asset));
    }

    public void Unload(string resourceId) => Unloaded.Add(resourceId);

    public IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable)
    {
        var notifier = new ResourceNotifier(TestLog.Shared);
        // Ties the notifier to the caller's disposable.
        compositeDisposable.Add(notifier);
        return notifier;
    }

    public bool IsCached(IEnumerable<string> resources) => throw new NotSupportedException();

    public bool IsCached(string resourceId) => throw new NotSupportedException();

    public void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier) => throw new NotSupportedException();

    public void Unload(IEnumerable<string> resourcesId) => throw new NotSupportedException();

    public void UnloadUnused() => throw new NotSupportedException();

    public T PickFromCache<T>(string resourceId)
        where T : class => throw new NotSupportedException();

    public void Reset()
    {
    }

    public void Dispose()
    {
    }
}
