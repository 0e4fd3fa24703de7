/*
 * Checks how locations and resource ids are turned into the ids that get loaded, and how views are
 * pooled by resource id. The locator works on a manager that holds no assets, so the tests cover
 * the naming rules and the error for a missing atlas, not loading. The pool test stands apart and
 * uses small views that just carry their id.
 */
using Core.Rx.IoC;
using Screens.Pools;
using Screens.Resources;

namespace Screens.Tests.Resources;

public class ResourcesLocatorTests
{
    private readonly EmptyResourceManager _resourceManager = new();
    private readonly ResourcesLocator _locator;

    public ResourcesLocatorTests() => _locator = new ResourcesLocator(_resourceManager);

    [Theory]
    [InlineData(700, 700, true)]
    [InlineData(755, 700, true)]
    [InlineData(789, 700, true)]
    [InlineData(790, 790, true)]
    [InlineData(798, 790, true)]
    [InlineData(799, 799, true)]
    [InlineData(800, 800, false)]
    [InlineData(42, 42, false)]
    public void LocationsOfOneGroupShareTheirGraphics(int location, int graphics, bool isInitial)
    {
        Assert.Equal(graphics, ResourcesLocator.GetGraphicalLocationId(location));
        Assert.Equal(isInitial, ResourcesLocator.IsInitialPackLocation(location));
        Assert.Equal($"textures_scenes_{graphics}_base_hugeback", _locator.GetSceneHugeBackId(location));
        Assert.Equal($"sounds_music_scenes_{graphics}", _locator.GetSceneMusicId(location));
    }

    [Fact]
    public void RoomCanReplaceResourceIds()
    {
        _locator.SetResourceIdConverter(static id => "Room_" + id);
        // The converted id is put in lower case afterwards, so "Atlases_A" becomes
        // "Room_Atlases_A" and then "room_atlases_a".
        Assert.Equal("room_atlases_a", _locator.ConvertResourceId("Atlases_A"));
        // A second converter is refused while one is set; passing null removes the first.
        Assert.Throws<InvalidOperationException>(() => _locator.SetResourceIdConverter(static id => id));
        _locator.SetResourceIdConverter(null);
        Assert.Equal("atlases_a", _locator.ConvertResourceId("Atlases_A"));
        var error = Assert.Throws<InvalidOperationException>(() => _locator.GetSprite("Atlases_A", "x"));
        // The message names the id as it was requested, not in lower case.
        Assert.Equal("Atlas was not found: Atlases_A", error.Message);
    }

    [Fact]
    public void ReturnedViewsAreReusedForTheSameResourceId()
    {
        TestLog.Shared.Take();
        using var group = new ViewObjectPoolGroup<Spark>(static id => new Spark(id), TestLog.Shared);
        // Without validation, creating a view for an empty pool isn't logged; the validated call
        // for the blue one is.
        var red = group.GetView("red", validatePool: false);
        var blue = group.GetView("blue", validatePool: true);
        Assert.Contains("Pool is without warmup", Assert.Single(TestLog.Shared.Take()), StringComparison.Ordinal);
        group.ReturnView(red);
        group.ReturnView(blue);
        Assert.Same(red, group.GetView("red", validatePool: true));
        // The single red view is in use again, so a new one is made. This time the validated call
        // logs nothing.
        Assert.NotSame(red, group.GetView("red", validatePool: true));
        Assert.Empty(TestLog.Shared.Take());
    }

    /// <summary>
    /// ReturnView gets a view without an id, so the view itself has to say which resource it
    /// belongs to.
    /// </summary>
    private sealed class Spark(string id) : IPoolableView
    {
        public string ViewResourceId => id;

        public void Dispose()
        {
        }
    }

    /// <summary>A resource manager without any assets.</summary>
    private sealed class EmptyResourceManager : IResourceManager
    {
        public IResourceResolver Resolver => throw new NotSupportedException();

        public bool IsCached(IEnumerable<string> resources) => false;

        public bool IsCached(string resourceId) => false;

        /// <summary>
        /// Fails at once, so a caller isn't left waiting for a result.
        /// </summary>
        public void LoadAsync<T>(string resourceId, IResourceNotifier notifier)
            where T : class => notifier.Fail();

        public void PreloadAsync(IEnumerable<string> resourceIds, IResourceNotifier notifier) => notifier.Fail();

        public void Unload(IEnumerable<string> resourcesId)
        {
        }

        public void Unload(string resourceId)
        {
        }

        public void UnloadUnused()
        {
        }

        /// <summary>
        /// Returns null although the type doesn't allow for it, which leads to the locator's error
        /// for a missing atlas.
        /// </summary>
        public T PickFromCache<T>(string resourceId)
            where T : class => null!;

        public IResourceNotifier GetNotifier(ICompositeDisposable compositeDisposable) => throw new NotSupportedException();

        public void Reset()
        {
        }

        public void Dispose()
        {
        }
    }
}
