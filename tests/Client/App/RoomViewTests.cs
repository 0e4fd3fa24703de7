/*
 * Checks that a disposed RoomView gives back only resources whose loading was confirmed. The test
 * class is the view's resource manager: PreloadAsync keeps the notifier, the test decides whether
 * to report success on it, and both Unload overloads record the ids they are given. The view's
 * remaining services are proxies that answer null or simple real objects.
 */
using System.Reflection;
using Client.App;
using Client.Platform;
using Core.Coroutines;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;
using Screens.Skeletons;

namespace Client.Tests.App;

public sealed class RoomViewTests : IResourceManager
{
    private readonly List<string> _unloaded = [];
    /// <summary>
    /// Set by PreloadAsync while the view initializes, so it may only be used after Initialize.
    /// </summary>
    private IResourceNotifier? _notifier;

    IResourceResolver IResourceManager.Resolver => throw new NotSupportedException();

    [Theory]
    [InlineData(true, "hats")]
    [InlineData(false, "")]
    public void ARoomViewUnloadsOnlyResourcesThatItHasLoaded(bool isLoaded, string unloaded)
    {
        var room = new Room(new RoomViewServices(
            new CoroutineManagerBase(1, 1, NullLogger.Instance),
            DispatchProxy.Create<IGamePreloader, Nobody>(),
            DispatchProxy.Create<IErrorHandler, Nobody>(),
            DispatchProxy.Create<IRoomIdentity, Nobody>(),
            DispatchProxy.Create<IMultiInputProvider, Nobody>(),
            this,
            new ResourcesLocator(this),
            DispatchProxy.Create<ISkeltaSkeletonManager, Nobody>()));
        room.Initialize();
        // Without this signal the load is still pending at disposal. Nothing may be unloaded then,
        // and the joined list is an empty string.
        if (isLoaded)
            _notifier!.EmptySuccess();
        room.Dispose();
        Assert.Equal(unloaded, string.Join(' ', _unloaded));
    }

    bool IResourceManager.IsCached(IEnumerable<string> resources) => true;

    bool IResourceManager.IsCached(string resourceId) => true;

    /// <summary>
    /// Throws because the tested path preloads its resources as a group and doesn't load single
    /// ones.
    /// </summary>
    void IResourceManager.LoadAsync<T>(string resourceId, IResourceNotifier notifier) => throw new NotSupportedException();

    void IResourceManager.PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier) => _notifier = notifier;

    void IResourceManager.Unload(IEnumerable<string> resourcesId) => _unloaded.AddRange(resourcesId);

    void IResourceManager.Unload(string resourceId) => _unloaded.Add(resourceId);

    void IResourceManager.UnloadUnused() => throw new NotSupportedException();

    T IResourceManager.PickFromCache<T>(string resourceId) => throw new NotSupportedException();

    /// <summary>
    /// Builds a pool for each call and returns a real notifier, since a proxy would swallow the
    /// success that the test reports.
    /// </summary>
    IResourceNotifier IResourceManager.GetNotifier(ICompositeDisposable compositeDisposable) =>
        new ResourceNotifierPool(new ResourceNotifierFactory(static () => new ResourceNotifier(NullLogger.Instance))).GetNotifier(compositeDisposable);

    void Core.Client.Utilities.IService.Reset()
    {
    }

    void IDisposable.Dispose()
    {
    }

    public class Nobody : DispatchProxy
    {
        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) => null;
    }

    /// <summary>
    /// The base class gets null as its room, so initialization and disposal have to work without
    /// touching it.
    /// </summary>
    private sealed class Room(RoomViewServices services) : RoomView<BaseRoom>(null!, services, NullLogger.Instance)
    {
        /// <summary>
        /// Only one type names a resource. If each type did, "hats" would be expected several
        /// times.
        /// </summary>
        protected override IEnumerable<string> GetResources(ResourcesType type) => type == ResourcesType.General ? ["hats"] : [];

        protected override IEnumerator<YieldData> LaunchCoroutine()
        {
            yield break;
        }
    }
}
