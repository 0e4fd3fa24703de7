using Core.Client.Utilities;
using Core.Rx.IoC;

namespace Screens.Resources;

/// <summary>Loads assets by the ids that the game asks for, and keeps them while somebody holds them.</summary>
public interface IResourceManager : IService
{
    /// <summary>Knows what there is to load.</summary>
    IResourceResolver Resolver { get; }

    bool IsCached(IEnumerable<string> resources);

    bool IsCached(string resourceId);

    /// <summary>Success brings the asset, which is then held until <see cref="Unload(string)"/>.</summary>
    void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
        where T : class;

    /// <summary>All or none. Each has to be unloaded.</summary>
    void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier);

    void Unload(IEnumerable<string> resourcesId);

    void Unload(string resourceId);

    /// <summary>Lets go at once what nobody holds, which happens some minutes later otherwise.</summary>
    void UnloadUnused();

    /// <summary>An asset that somebody holds; it fails for all others.</summary>
    T PickFromCache<T>(string resourceId)
        where T : class;

    /// <summary>One that ends with its caller.</summary>
    IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable);
}
