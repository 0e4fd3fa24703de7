/*
 * Serves sprites and atlases from a bundle that is built from the current drawings, in place of
 * the real resource system. GetSprite and LoadAsync both end in Load, which picks the atlas, and
 * Request passes this object to a ResourcesLocator as its manager. The remaining members return
 * fixed or unchanged values, do nothing or throw.
 */
using ContentBuilder.Pictures;
using Core.Client.Utilities;
using Core.Rx.IoC;
using Engine.Assets;
using Engine.Graphics;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;

namespace Visual.Pictures;

/// <summary>The current pictures of the interface. Without a window, they are all white.</summary>
internal sealed class DrawnPictures : IResourcesLocator, IResourceManager
{
    // Atlases that name pictures by the ids of what they show.
    private static readonly string[] OwnNames = ["avatars", "_characters", "_skins", "_seasonunique"];

    /// <summary>
    /// Decided once, when the object is created, so the window must be open before that. A window
    /// opened later does not bring the pictures back.
    /// </summary>
    private readonly AssetBundle? _bundle =
        GraphicsDevice.IsOpen ? DrawnBundles.Open("atlases/newcommon", static design => new PictureSource(design)) : null;

    public Sprite GetSprite(string atlasResourceId, string spriteName)
    {
        if (_bundle is null)
            return Sprite.White;
        var atlas = Load(atlasResourceId);
        // A name that the atlas lacks gives Sprite.Missing, which keeps it apart from the white
        // sprite used without a window.
        return atlas.TryGet(spriteName, out var sprite) ? sprite : Sprite.Missing;
    }

    public ResourceRequest<T> Request<T>(string resourceId, ICompositeDisposable disposable)
        where T : class => new ResourcesLocator(this).Request<T>(resourceId, disposable);

    public string GetSceneObstaclesAtlasId(int locationId) => "";

    public string GetSceneHugeBackId(int locationId) => "";

    public string GetSceneMusicId(int roomIdentityLocationId) => "";

    public int GetGraphicalLocationId(int actual) => actual;

    public bool IsInitialPackLocation(int locationId) => false;

    public T Get<T>(string resourceId)
        where T : class => throw new NotSupportedException();

    public void Free(string resourceId)
    {
    }

    public void SetResourceIdConverter(Func<string, string>? converter)
    {
    }

    public string ConvertResourceId(string resourceId) => resourceId;

    IResourceResolver IResourceManager.Resolver => throw new NotSupportedException();

    bool IResourceManager.IsCached(IEnumerable<string> resources) => false;

    bool IResourceManager.IsCached(string resourceId) => false;

    void IResourceManager.LoadAsync<T>(string resourceId, IResourceNotifier notifier)
    {
        // Success is reported before this method returns. For other types, or without a bundle,
        // the notifier is not called at all, so such a request gets neither a result nor an error.
        if (typeof(T) == typeof(SpriteAtlasAsset) && _bundle is not null)
            notifier.Success(Load(resourceId));
    }

    /// <summary>
    /// An id that ends in "_skins" is loaded under its own name, while one such as "weapons" falls
    /// back to "interface". Callers check first that there is a bundle.
    /// </summary>
    private SpriteAtlasAsset Load(string id) => _bundle!.Load<SpriteAtlasAsset>(OwnNames.Any(id.EndsWith) ? id : "interface");

    void IResourceManager.PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier)
    {
    }

    void IResourceManager.Unload(IEnumerable<string> resourcesId)
    {
    }

    void IResourceManager.Unload(string resourceId)
    {
    }

    void IResourceManager.UnloadUnused()
    {
    }

    T IResourceManager.PickFromCache<T>(string resourceId) => throw new NotSupportedException();

    IResourceNotifier IResourceManager.GetNotifier(ICompositeDisposable compositeDisposable) => new ResourceNotifier(NullLogger.Instance);

    void IService.Reset()
    {
    }

    void IDisposable.Dispose()
    {
    }
}
