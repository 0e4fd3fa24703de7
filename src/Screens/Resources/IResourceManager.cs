using Core.Client.Utilities;
using Core.Rx.IoC;

namespace Screens.Resources;

/// <summary>Loads assets by their resource id, and caches them at least as long as they are referenced.</summary>
public interface IResourceManager : IService
{
    /// <summary>Finds resources in the catalogue.</summary>
    IResourceResolver Resolver { get; }

    bool IsCached(IEnumerable<string> resources);

    bool IsCached(string resourceId);

    /// <summary>Loads an asset and passes it to the notifier. It stays referenced until <see cref="Unload(string)"/> is called.</summary>
    void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
        where T : class;

    /// <summary>Loads several assets; if one fails, all do. After a success, each of them has to be unloaded.</summary>
    void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier);

    void Unload(IEnumerable<string> resourcesId);

    void Unload(string resourceId);

    /// <summary>Unloads unused bundles at once, instead of some minutes later.</summary>
    void UnloadUnused();

    /// <summary>Returns an asset that is already loaded; throws if it isn't.</summary>
    T PickFromCache<T>(string resourceId)
        where T : class;

    /// <summary>Returns a notifier that is disposed together with the given object.</summary>
    IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable);
}
