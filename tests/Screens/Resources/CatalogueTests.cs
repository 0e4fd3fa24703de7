/*
 * Checks the resource catalogue, which maps asset names to bundle files by platform and language,
 * and the code that derives dependencies, download addresses and pack names from it. Most tests
 * fill a catalogue through Initialize and then query it. The File helper builds bundle
 * descriptions with defaults, so each test states only the values it is about.
 */
using Screens.Resources;

namespace Screens.Tests.Resources;

public class CatalogueTests
{
    private readonly TestDataFacade _catalogue = new();

    [Fact]
    public void BundlesAreFoundByPlatformAndLanguage()
    {
        _catalogue.Initialize(
            [File(1), File(1, locale: "french"), File(1, platform: "android"), File(2, platform: "android")],
            [new LogicalFile("ball", "b", 1), new LogicalFile("kite", "k", 1), new LogicalFile("hat", "h", 2)]);
        Assert.True(_catalogue.TryGetResource("linux", "french", "ball", out var resource));
        Assert.Equal(("french", "b"), (resource.PhysicalFile.Locale, resource.LogicalFile.AssetName));
        // There is no German file, so the default language is used.
        Assert.True(_catalogue.TryGetFile("linux", "german", 1, out var file));
        Assert.Equal("default", file.Locale);
        // The asset exists, but its bundle 2 is only listed for Android. The next line shows that
        // names are case-sensitive.
        Assert.False(_catalogue.TryGetResource("linux", "default", "hat", out _));
        Assert.False(_catalogue.TryGetResource("linux", "default", "Ball", out _));
        Assert.True(_catalogue.TryGetAllResourceForFile(1, out var ids));
        Assert.Equal(["ball", "kite"], ids);

        Assert.True(_catalogue.TryGetAllPhysicalFiles("android", "default", out var all));
        Assert.Equal([1, 2], all.Select(static one => one.FileId));
        // Linux has bundle 1 but lacks bundle 2, so there is no complete list and the call fails.
        Assert.False(_catalogue.TryGetAllPhysicalFiles("linux", "default", out _));

        // A later catalogue replaces the first one.
        _catalogue.Initialize([File(1)], [new LogicalFile("ball", "b", 1)]);
        Assert.Single(_catalogue.LogicalFiles);
    }

    [Fact]
    public void DependenciesAreReturnedInLevels()
    {
        // The French variant names the same dependencies in another order, which is accepted.
        _catalogue.Initialize([File(1, needs: [3, 2]), File(1, locale: "french", needs: [2, 3]), File(2, needs: [4]), File(3, needs: [4]), File(4)], []);
        // Deepest level first, so that bundles can be loaded in this order. Bundle 4 appears twice
        // because both 2 and 3 need it.
        Assert.Equal([[4, 4], [2, 3]], _catalogue.ResourceTree.GetDependencies(1)!.Select(static level => level.ToArray()));
        Assert.Null(_catalogue.ResourceTree.GetDependencies(4));
        var resolver = new ResourceResolver(_catalogue, TestLog.Shared, RuntimePlatform.Linux);
        // Having no dependencies is a success with a null result, so callers must check for null
        // even when the call returns true.
        Assert.True(resolver.TryResolveDependencies(File(4), out var none));
        Assert.Null(none);
    }

    /// <summary>
    /// Each row holds part of the expected error, the files and the assets. In turn: no default
    /// language, languages with different dependencies, an unknown dependency, a cycle, and a
    /// duplicate file or asset name.
    /// </summary>
    public static TheoryData<string, PhysicalFile[], LogicalFile[]> Broken => new()
    {
        { "File with Id: 1 doesn't have default locale", [File(1, locale: "french")], [] },
        { "different depends", [File(1), File(1, locale: "french", needs: [2]), File(2)], [] },
        { "File 2 is missing", [File(1, needs: [2])], [] },
        { "depends on itself", [File(1, needs: [2]), File(2, needs: [1])], [] },
        { "same key", [File(1), File(1)], [] },
        { "same key", [File(1)], [new("ball", "b", 1), new("ball", "c", 1)] },
    };

    /// <summary>
    /// The rows contain arrays of objects, so they are read when the test runs and not listed
    /// during discovery.
    /// </summary>
    [Theory]
    [MemberData(nameof(Broken), DisableDiscoveryEnumeration = true)]
    public void InconsistentCatalogueThrowsAndKeepsTheOldOne(string message, PhysicalFile[] files, LogicalFile[] assets)
    {
        _catalogue.Initialize([File(7)], [new LogicalFile("old", "o", 7)]);
        var error = Assert.ThrowsAny<Exception>(() => _catalogue.Initialize(files, assets));
        Assert.Contains(message, error.Message, StringComparison.Ordinal);
        // The old asset is still found, so a catalogue must be checked completely before it
        // replaces the current one.
        Assert.True(_catalogue.TryGetResource("linux", "default", "old", out _));
    }

    /// <summary>
    /// In remote mode platform and language are part of the path, and the as-is flag drops the
    /// query. In delivery network mode they move into the query, and an empty version leaves out
    /// its parameter.
    /// </summary>
    [Theory]
    [InlineData(ResourceSystemMode.Remote, "x1", "57", false, "B/resources/linux/ui/icons.default?cd=x1&rv=57")]
    [InlineData(ResourceSystemMode.Remote, "x1", "57", true, "B/resources/linux/ui/icons.default")]
    [InlineData(ResourceSystemMode.ContentDeliveryNetwork, "", "57", false, "B/resources/ui/icons?rv=57&p=linux&l=default")]
    [InlineData(ResourceSystemMode.ContentDeliveryNetwork, "", "", false, "B/resources/ui/icons?p=linux&l=default")]
    public void BundleUrlsDependOnTheMode(ResourceSystemMode mode, string folder, string version, bool asIs, string url)
    {
        var config = new BundleLoaderConfig(mode, "B/resources/", folder, version, 5, false, -1f, asIs);
        Assert.Equal(url, config.GetUrl(File(1, url: "ui/icons")));
    }

    /// <summary>
    /// The number after "scenes/" becomes the suffix of the pack, so 42 gives ScenePack_42. A
    /// bundle that fits no other rule goes to MainPack.
    /// </summary>
    [Theory]
    [InlineData("version", "VersionPack")]
    [InlineData("tutorials/step1", "FirstLaunchPack")]
    [InlineData("atlases/matchesscreen", "Common")]
    [InlineData("atlases/matchesscreenatlas_extra", "Common")]
    [InlineData("skeltas/enemies/boss", "BattleCommon")]
    [InlineData("sounds/stickers", "Common")]
    [InlineData("textures/scenes/42/base", "ScenePack_42")]
    [InlineData("sounds/music/scenes/7", "ScenePack_7")]
    [InlineData("atlases/other", "MainPack")]
    public void BundlesAreAssignedToPacksByTheirUrl(string url, string pack) => Assert.Equal(pack, new BundlePackProvider().GetPackName(url));

    /// <summary>
    /// Size, hash and similar values are fixed, as the tests here don't depend on them.
    /// </summary>
    private static PhysicalFile File(long id, string platform = "linux", string locale = "default", string url = "u", long[]? needs = null)
    {
        var file = new PhysicalFile(id, url, platform, locale, "", "", 1);
        file.AddDependencies(needs ?? []);
        return file;
    }
}
