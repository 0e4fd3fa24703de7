/*
 * Builds the resource ids of scene assets and passes lookups, load requests and unloads to the
 * resource manager. Ids given to the lookup, request and free methods first go through
 * ConvertResourceId, which applies the optional converter and lower-cases the result. The scene id
 * builders instead map the location to the one whose pictures it shares, and leave conversion to
 * the later call. The converter is the only state that changes here, so the same id can lead to
 * different assets before and after it is set.
 */
using System.Globalization;
using Core.Client.Vellum;
using Core.Rx.IoC;
using Engine.Graphics;

namespace Screens.Resources;

/// <summary>Gives screens and views access to their pictures, templates and sounds.</summary>
public interface IResourcesLocator
{
    string GetSceneObstaclesAtlasId(int locationId);

    string GetSceneHugeBackId(int locationId);

    string GetSceneMusicId(int roomIdentityLocationId);

    /// <summary>Returns the location whose pictures a location uses, since several share them.</summary>
    int GetGraphicalLocationId(int actual);

    bool IsInitialPackLocation(int locationId);

    Sprite GetSprite(string atlasResourceId, string spriteName);

    /// <summary>Returns an asset that is already loaded; throws if it isn't.</summary>
    T Get<T>(string resourceId)
        where T : class;

    ResourceRequest<T> Request<T>(string resourceId, ICompositeDisposable disposable)
        where T : class;

    void Free(string resourceId);

    /// <summary>Sets a function that maps resource ids, for rooms with assets of their own. Null removes it; only one can be set at a time.</summary>
    void SetResourceIdConverter(Func<string, string>? converter);

    string ConvertResourceId(string resourceId);
}

/// <inheritdoc cref="IResourcesLocator"/>
public sealed class ResourcesLocator(IResourceManager manager) : IResourcesLocator
{
    private Func<string, string>? _converter;

    /// <summary>
    /// Location 745 gives 700 and 795 gives 790, while 700, 790 and 799 fall through and keep their
    /// own number.
    /// </summary>
    public static int GetGraphicalLocationId(int actual) => actual switch
    {
        >= 701 and <= 789 => 700,
        >= 791 and <= 798 => 790,
        _ => actual,
    };

    public static bool IsInitialPackLocation(int locationId) => locationId is >= 700 and <= 799;

    int IResourcesLocator.GetGraphicalLocationId(int actual) => GetGraphicalLocationId(actual);

    bool IResourcesLocator.IsInitialPackLocation(int locationId) => IsInitialPackLocation(locationId);

    public string GetSceneObstaclesAtlasId(int locationId) => $"atlases_scenes_{Graphics(locationId)}_obstacles";

    public string GetSceneHugeBackId(int locationId) => $"textures_scenes_{Graphics(locationId)}_base_hugeback";

    public string GetSceneMusicId(int roomIdentityLocationId) => $"sounds_music_scenes_{Graphics(roomIdentityLocationId)}";

    public Sprite GetSprite(string atlasResourceId, string spriteName) =>
        (manager.PickFromCache<SpriteAtlasAsset>(ConvertResourceId(atlasResourceId))
            ?? throw new InvalidOperationException($"Atlas was not found: {atlasResourceId}")).GetSprite(spriteName);

    public T Get<T>(string resourceId)
        where T : class => manager.PickFromCache<T>(ConvertResourceId(resourceId));

    /// <summary>
    /// The id is converted here, not in Start, so a converter set in between has no effect on this
    /// request.
    /// </summary>
    public ResourceRequest<T> Request<T>(string resourceId, ICompositeDisposable disposable)
        where T : class => new(manager.GetNotifier(disposable), ConvertResourceId(resourceId), manager);

    /// <summary>
    /// Uses the current converter: free an asset before changing the converter, or the id may no
    /// longer match the one it was loaded under.
    /// </summary>
    public void Free(string resourceId) => manager.Unload(ConvertResourceId(resourceId));

    public void SetResourceIdConverter(Func<string, string>? converter)
    {
        // To swap converters, pass null first; passing null when none is set does nothing.
        if (converter is not null && _converter is not null)
            throw new InvalidOperationException("Trying to set new resource id converter while it is already set!");
        _converter = converter;
    }

    /// <summary>
    /// The converter sees the caller's casing, and if it returns null the id is kept.
    /// </summary>
    public string ConvertResourceId(string resourceId) => (_converter?.Invoke(resourceId) ?? resourceId).ToLowerInvariant();

    private static string Graphics(int locationId) => GetGraphicalLocationId(locationId).ToString(CultureInfo.InvariantCulture);
}
