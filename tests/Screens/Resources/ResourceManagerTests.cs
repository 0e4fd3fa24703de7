/*
 * Runs a resource manager against a local content host and a temporary folder, to check downloads,
 * caching, reference counts, dependencies, failures and reports. A test first calls Publish to
 * describe bundles and their assets, then Start to hand these lists to the manager, and then Load
 * or Preload, whose callbacks write to one list of results. Nothing proceeds until the coroutines
 * are updated: Wait does so while real downloads run, and Pass does so to let simulated seconds go
 * by. The requests recorded by the host show what was downloaded and what came from a cache.
 */
using Core.Coroutines;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;

namespace Screens.Tests.Resources;

public sealed class ResourceManagerTests : IDisposable
{
    private const string RootPath = "/resources/";
    private static readonly RxFacade Rx = new();
    private readonly ContentHost _host = new();
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("bundles");
    private readonly CoroutineManagerBase _coroutines = new(4, 100, NullLogger.Instance);
    private readonly ICompositeDisposable _owner = Rx.CreateCompositeDisposable();
    private readonly List<string> _heard = [];
    private readonly List<PhysicalFile> _files = [];
    private readonly List<LogicalFile> _assets = [];
    /// <summary>
    /// Not readonly, because tests that need other settings or installed bundles replace it before
    /// they call Start.
    /// </summary>
    private ResourceManager _manager;

    public ResourceManagerTests()
    {
        // Without retries, a refused download costs one request per load, which the request counts
        // in the failure test rely on.
        _manager = Create(new ResourceSystemConfig { RetryCount = 0 });
    }

    [Fact]
    public void AssetsAreLoadedOnceAndKeptWhileReferenced()
    {
        Publish(1, "toys", ["ball", "kite"]);
        Start();
        var (first, second) = (Load("ball"), Load("ball"));
        Wait(() => _heard.Count == 2);
        Assert.Same(first(), second());
        // The test assets have their name and an exclamation mark as text.
        Assert.Equal("ball!", first()!.Text);
        // A loaded asset is returned at once, without another download.
        Assert.Same(first(), Load("ball")());
        Load("kite");
        Wait(() => _heard.Count == 4);
        // Both assets are in one bundle, so four loads cause a single request. The query carries
        // the values that Start passes to the manager.
        Assert.Equal($"{Path(_files[0])}?cd=dir&rv=7", Assert.Single(_host.Requests));

        // Steps 0 to 2 release the three references to the ball. Steps 3 and 4 release the kite
        // twice although it was loaded once, so a surplus call must do no harm.
        for (var i = 0; i < 5; i++)
            _manager.Unload(i < 3 ? "ball" : "kite");
        // Without references the asset stays in memory for a while: it must outlast 590 simulated
        // seconds and be gone after 790.
        Assert.True(_manager.IsCached("ball"));
        Pass(590);
        Assert.False(first()!.IsDisposed);
        Pass(200);
        Assert.True(first()!.IsDisposed);
        Assert.False(_manager.IsCached("ball"));
        Assert.Throws<InvalidOperationException>(() => _manager.PickFromCache<Note>("ball"));

        // The bundle is cached on disk, so it isn't downloaded again.
        Load("ball");
        Wait(() => _heard.Count == 5);
        Assert.Single(_host.Requests);
    }

    [Fact]
    public void CallersDisposedDuringALoadKeepNoReference()
    {
        Publish(1, "toys", ["ball", "kite"]);
        _manager = Create(new ResourceSystemConfig { ForceCleanup = true });
        Start();
        Load("ball");
        Preload("ball", "kite");
        // Disposes both notifiers before the first update, so the load goes on with nobody waiting
        // for it.
        _owner.Clear();
        Wait(() => _host.Requests.Length == 1);
        // The bundle also counts as not loaded before its download ends, so the condition must
        // hold for 30 frames in a row.
        Wait(() => !_manager.IsBundleLoaded(1) && _manager.IsCached(Array.Empty<string>()), frames: 30);
        Assert.Empty(_heard);
    }

    [Fact]
    public void DependenciesAreLoadedFirstAndKeptWhileNeeded()
    {
        // The dependencies form a diamond: 1 needs 2 and 3, and both of these need 4.
        Publish(1, "a", ["a"], 2, 3);
        Publish(2, "b", ["b"], 4);
        Publish(3, "c", ["c"], 4);
        Publish(4, "d", ["d"]);
        _manager = Create(new ResourceSystemConfig { ForceCleanup = true });
        Start();
        Load("a");
        Wait(() => _heard.Count == 1);
        // Takes the first letter of the file name, so a path that ends in "/d.default" and a query
        // becomes "d".
        var order = _host.Requests.Select(static path => path[(path.LastIndexOf('/') + 1)..][..1]).ToArray();
        // Bundle 4 comes first and is fetched once although two bundles need it. The order of 2
        // and 3 is left open.
        Assert.Equal(("d", "a", 4), (order[0], order[^1], order.Length));
        // With forced cleanup, five seconds are enough to drop unused bundles, as the end of this
        // test shows. Bundle 4 survives them because it is still needed indirectly by the loaded
        // asset.
        Pass(5);
        Assert.True(_manager.IsBundleLoaded(4));
        _manager.Unload("a");
        Pass(5);
        Assert.All(new long[] { 1, 2, 3, 4 }, id => Assert.False(_manager.IsBundleLoaded(id)));
    }

    [Fact]
    public void UnloadUnusedOnlyUnloadsUnreferencedBundles()
    {
        Publish(1, "arena", ["grass"], 2);
        Publish(2, "toybox", ["ball"]);
        Publish(3, "shed", ["kite"]);
        Start();
        Load("grass");
        Load("kite");
        Wait(() => _heard.Count == 2);
        // Both assets are still referenced, and bundle 2 is needed by bundle 1, so nothing may go
        // yet.
        _manager.UnloadUnused();
        Assert.All(new long[] { 1, 2, 3 }, id => Assert.True(_manager.IsBundleLoaded(id)));
        _manager.Unload("grass");
        // Works at once, without waiting for time to pass. Bundle 2 goes together with bundle 1,
        // the only one that needs it.
        _manager.UnloadUnused();
        Assert.Equal([false, false, true], new long[] { 1, 2, 3 }.Select(_manager.IsBundleLoaded));
    }

    [Theory]
    [InlineData("unknown", 0)]
    [InlineData("refused", 1)]
    [InlineData("forged", 2)]
    [InlineData("broken", 1)]
    [InlineData("absent", 1)]
    [InlineData("needy", 1)]
    public void FailedLoadsAreReportedAndDoNotBlockOthers(string id, int requests)
    {
        Publish(1, "toys", ["ball"]);
        Publish(2, "refused", ["refused"]);
        // Replaces the answer that Publish has just set for the last file; the description in the
        // list stays the same.
        _host.Answer(Path(_files[^1]), [], 404);
        Publish(3, "forged", ["forged"]);
        // The content no longer matches the published hash. Such a bundle is requested twice per
        // load, even without retries.
        _host.Answer(Path(_files[^1]), ContentHost.Zip("forged", "more"));
        // These bytes match their description, but they aren't a readable archive, so the download
        // succeeds and the unpacking fails.
        byte[] broken = [1, 2, 3];
        _files.Add(ContentHost.Describe(4, "broken", broken));
        _host.Answer(Path(_files[^1]), broken);
        _assets.Add(new LogicalFile("broken", "broken", 4));
        Publish(5, "absent", ["present"]);
        // The catalogue places this asset in bundle 5, which contains another one.
        _assets.Add(new LogicalFile("absent", "absent", 5));
        // Its own bundle is fine, but the one it depends on is refused. The single request per
        // load shows that loading stops there.
        Publish(6, "needy", ["needy"], 2);
        Start();
        // Repeats the load after each failure, to show that a failed one leaves nothing behind
        // that blocks or silently swallows the next.
        for (var i = 1; i <= 4; i++)
        {
            Load(id);
            Wait(() => _heard.Count == i);
        }
        Assert.All(_heard, static heard => Assert.Equal("failed", heard));
        // A bundle with the expected hash stays cached, even if the asset is missing in it or can't be read.
        Assert.Equal(id is "absent" or "broken" ? 1 : 4 * requests, _host.Requests.Length);

        // One bad asset makes the whole preload fail, with a single callback, while the good one
        // can still be loaded afterwards.
        Preload(id, "ball");
        Wait(() => _heard.Count == 5);
        Assert.Equal("failed", _heard[^1]);
        Load("ball");
        Wait(() => _heard.Count == 6);
        Assert.Equal("ball", _heard[^1]);
    }

    [Fact]
    public void InstalledBundlesAreOnlyDownloadedIfTheyHaveChanged()
    {
        Publish(1, "old", ["old"]);
        Publish(2, "new", ["new"]);
        var installed = _folder.CreateSubdirectory("installed").FullName;
        // Same id and name as the published bundle but other content, so the hash in the installed
        // manifest differs and a download is needed.
        var changed = ContentHost.Describe(2, "new", ContentHost.Zip("once"));
        File.WriteAllText(
            System.IO.Path.Combine(installed, "physical_files.json"),
            System.Text.Json.JsonSerializer.Serialize(new[] { _files[0], changed }, System.Text.Json.JsonSerializerOptions.Web));
        var path = System.IO.Path.Combine(installed, $"{_files[0].Platform}/old.default");
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, ContentHost.Zip("old"));
        var embedded = new InstalledResources(installed, NullLogger.Instance);
        embedded.Initialize(Assert.True);
        _manager = Create(new ResourceSystemConfig(), embedded);
        Start();
        Preload("old", "new");
        Wait(() => _heard.Count == 1);
        Assert.Equal(["all"], _heard);
        // Compares the start only, because the request ends with a query.
        Assert.StartsWith(Path(_files[1]), Assert.Single(_host.Requests), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("restored", 0)]
    [InlineData("not restorable", 1)]
    [InlineData("rebuilt meanwhile", 0)]
    public void DamagedInstalledBundleIsRestoredOrDownloaded(string fate, int requests)
    {
        Publish(1, "toys", ["ball"]);
        var installed = _folder.CreateSubdirectory("installed").FullName;
        var path = System.IO.Path.Combine(installed, $"{_files[0].Platform}/toys.default");
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        WriteManifest(_files[0]);
        // The callback gets the path of a file to restore. It writes the intact bundle in one case
        // and does nothing in the others.
        var embedded = new InstalledResources(installed, NullLogger.Instance, path =>
        {
            if (fate == "restored")
                File.WriteAllBytes(path, ContentHost.Zip("ball"));
        });
        embedded.Initialize(Assert.True);
        var content = ContentHost.Zip("ball", "kite");
        // The manifest is replaced after initialization, together with a file that matches the new
        // entry but not the published bundle. It must be used without a download.
        if (fate == "rebuilt meanwhile")
            WriteManifest(ContentHost.Describe(1, "toys", content));
        else
            content = ContentHost.Zip("ball")[..^1];
        File.WriteAllBytes(path, content);
        _manager = Create(new ResourceSystemConfig(), embedded);
        Start();
        Load("ball");
        Wait(() => _heard.Count == 1);
        Assert.Equal(["ball"], _heard);
        Assert.Equal(requests, _host.Requests.Length);

        void WriteManifest(PhysicalFile file) => File.WriteAllText(
            System.IO.Path.Combine(installed, "physical_files.json"),
            System.Text.Json.JsonSerializer.Serialize(new[] { file }, System.Text.Json.JsonSerializerOptions.Web));
    }

    [Fact]
    public void LoadingAnAssetAsAnotherTypeFails()
    {
        Publish(1, "toys", ["ball"]);
        _manager = Create(new ResourceSystemConfig { ForceCleanup = true });
        Start();
        // The asset is a Note, so asking for a string must fail, and must not count as a
        // reference.
        _manager.LoadAsync<string>("ball", _manager.GetNotifier(_owner).OnFail(() => _heard.Add("failed")));
        Load("ball");
        Wait(() => _heard.Count == 2);
        Assert.Equal(["failed", "ball"], _heard);
        // Only the second call holds a reference.
        _manager.Unload("ball");
        // If the failed call had kept a reference, one Unload would not be enough and the asset
        // would still be cached.
        Pass(5);
        Assert.False(_manager.IsCached("ball"));
    }

    [Fact]
    public void UnreadableCachedBundleIsDownloadedAgain()
    {
        Publish(1, "toys", ["ball"]);
        Start();
        Load("ball");
        Wait(() => _heard.Count == 1);
        // Disposing the manager drops the loaded asset, so the next load has to go to the cache
        // folder. Start then puts the same manager to work again.
        _manager.Dispose();
        var kept = Directory.GetFiles(System.IO.Path.Combine(_folder.FullName, "cache")).Single();
        // Opening the file without sharing keeps others from reading it, so the cached bundle
        // exists but can't be used.
        using (new FileStream(kept, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Start();
            Load("ball");
            Wait(() => _heard.Count == 2);
        }
        Assert.Equal(["ball", "ball"], _heard);
        Assert.Equal(2, _host.Requests.Length);
    }

    [Fact]
    public void CachedBundlesAreDeletedWhenUnusedForMonths()
    {
        var cache = new BundleCache(NullLogger.Instance, _folder.FullName);
        var (old, recent) = (ContentHost.Zip("old"), ContentHost.Zip("recent"));
        var files = new[] { ContentHost.Describe(1, "old", old), ContentHost.Describe(2, "recent", recent) };
        cache.Keep(files[0], old).Dispose();
        // Must run before the second bundle is kept, because Single needs exactly one file in the
        // folder. The write time stands for the last use.
        File.SetLastWriteTimeUtc(_folder.GetFiles().Single().FullName, DateTime.UtcNow.AddDays(-90));
        cache.Keep(files[1], recent).Dispose();
        cache.ForgetUnused();
        Assert.Null(cache.Find(files[0]));
        using var found = cache.Find(files[1]);
        Assert.NotNull(found);
    }

    [Fact]
    public void BundlesAreUsedFromMemoryIfTheCacheCannotBeWritten()
    {
        Publish(1, "toys", ["ball"]);
        // A file with the name of the cache folder keeps that folder from being created, so
        // nothing can be stored on disk.
        File.WriteAllText(System.IO.Path.Combine(_folder.FullName, "cache"), "A file in place of the folder");
        Start();
        Load("ball");
        Wait(() => _heard.Count == 1);
        Assert.Equal(["ball"], _heard);
        Assert.Single(_host.Requests);
    }

    [Fact]
    public void ProgressIncludesAllDependenciesAndNeverDecreases()
    {
        Publish(1, "toys", ["ball"], 2);
        Publish(2, "wood", ["wood"], 3);
        Publish(3, "tree", ["tree"]);
        var progress = new List<float>();
        Start();
        // Loads the last bundle of the chain beforehand, so one of the three bundles is ready when
        // the measured load starts.
        Load("tree");
        Wait(() => _heard.Count == 1);
        _manager.LoadAsync<Note>("ball", _manager.GetNotifier(_owner).OnProgressChange(progress.Add).OnSuccess(() => _heard.Add("ball")));
        Wait(() => _heard.Count == 2);
        // With one of three bundles ready, progress starts at 1 / 3 rather than 0. The value
        // before the final 1 is about 0.87.
        Assert.Equal(1f / 3f, progress[0], 0.01f);
        Assert.Equal(2.6f / 3f, progress[^2], 0.01f);
        // Equal neighbours are allowed; a step back would change the sorted order.
        Assert.Equal(progress.Order(), progress);
        Assert.Equal(1f, progress[^1]);
    }

    [Fact]
    public void LoadsContinueWhenTheCatalogueIsReplaced()
    {
        Publish(1, "toys", ["ball"]);
        Start();
        Load("ball");
        // One update gets the load under way, so the catalogue is replaced while it is running.
        _coroutines.Update(0.01f);
        Start();
        Wait(() => _heard.Contains("ball"));
    }

    [Fact]
    public void RequestStartedAfterItsOwnerWasDisposedLoadsNothing()
    {
        Publish(1, "toys", ["ball", "kite"]);
        Start();
        // Built while its owner is still in use but started after the owner was cleared, so it
        // must do nothing.
        var request = new ResourcesLocator(_manager).Request<Note>("ball", _owner).OnSuccess(() => _heard.Add("never"));
        var late = _manager.GetNotifier(_owner);
        _owner.Clear();
        _manager.PreloadAsync(["ball"], late);
        // The owner can be used again after Clear. This load shows that the manager still works,
        // and gives the two cancelled ones time to show up wrongly.
        var next = Load("kite");
        request.Start();
        // Ten frames in a row leave room for a late result. The kite shares its bundle with the
        // ball, so the bundle is loaded but the ball must not be.
        Wait(() => next() is not null, frames: 10);
        Assert.Equal(["kite"], _heard);
        Assert.False(_manager.IsCached("ball"));
    }

    [Fact]
    public void AssetsCanBeLoadedAgainAfterAReset()
    {
        Publish(1, "toys", ["ball"]);
        Start();
        Load("ball");
        Preload("ball");
        // Resets the manager while two loads are pending; their notifiers are then disposed with
        // the owner, so neither may report.
        _manager.Reset();
        _owner.Clear();
        Load("ball");
        Wait(() => _heard.Contains("ball"));
        _manager.Dispose();
        Assert.False(_manager.IsCached("ball"));
        Start();
        Load("ball");
        // One result comes from the load after the reset, the other from the load after the
        // manager was disposed and started again.
        Wait(() => _heard.Count(static heard => heard == "ball") == 2);
    }

    [Fact]
    public void AnalyzerReportsAllLoadsWithTheirTimes()
    {
        Publish(1, "toys", ["ball", "kite"]);
        Publish(2, "refused", ["refused"]);
        _host.Answer(Path(_files[^1]), [], 404);
        Start();
        var analyzer = new ResourcesAnalyzer(_manager.Resolver);
        _manager.RegisterPlugin(analyzer.BundleDownloadPlugin);
        _manager.RegisterPlugin(analyzer.AssetUnpackPlugin);
        // Waits for each load before starting the next, so the order of the report rows is
        // certain.
        foreach (var id in (string[])["refused", "kite", "ball"])
        {
            var count = _heard.Count;
            Load(id);
            Wait(() => _heard.Count > count);
        }
        var (bundles, assets) = Report(analyzer);
        // The refused bundle 2 was tried first and has the row number 0. The kite and the ball
        // share one row for bundle 1.
        Assert.Equal(["0 2 False", "1 1 True"], bundles.Select(static row => $"{row[0]} {row[1]} {row[7]}"));
        Assert.Equal((_files[0].Hash, $"{_files[0].Size}"), (bundles[1][2], bundles[1][3]));
        Assert.Equal(["1 kite True", "1 ball True"], assets.Select(static row => $"{row[0]} {row[1]} {row[4]}"));
        Assert.All([bundles[1][4], assets[0][3], assets[1][3]], static time => Assert.True(double.Parse(time) >= 0));
        // The bundle row sums up the unpacking times of its assets; the tolerance allows for
        // rounding in the text.
        Assert.Equal(assets.Sum(static row => double.Parse(row[3])), double.Parse(bundles[1][5]), 0.001);

        // Unfinished loads have no time.
        analyzer = new ResourcesAnalyzer(_manager.Resolver);
        // Calls the plugins directly, with a start but no end, so no real load is needed.
        analyzer.BundleDownloadPlugin.OnDownloadStart(1);
        analyzer.AssetUnpackPlugin.OnUnpackStart("ball");
        (bundles, assets) = Report(analyzer);
        Assert.Equal(["-1", "-1", "False", "False"], bundles[0][4..]);
        Assert.Equal(["-1", "False"], assets[0][3..]);

        static (string[][] Bundles, string[][] Assets) Report(ResourcesAnalyzer analyzer)
        {
            // A blank line separates the bundle section from the asset section.
            var parts = analyzer.GetReport().Split(Environment.NewLine + Environment.NewLine);
            return (Rows(parts[0]), Rows(parts[1]));
        }

        // Skips the first two lines of a section, which hold no data, and splits the others into
        // columns.
        static string[][] Rows(string section) =>
            [.. section.Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries).Skip(2).Select(static row => row.Split('|'))];
    }

    public void Dispose()
    {
        // The manager goes first and the folder last, as files in the cache folder may be in use
        // until the manager is disposed.
        _manager.Dispose();
        _host.Dispose();
        _folder.Delete(true);
    }

    /// <summary>
    /// Gives the address of a bundle on the host, without the query. Its name hides the framework
    /// class here, hence the full System.IO.Path elsewhere.
    /// </summary>
    private static string Path(PhysicalFile file) => $"{RootPath}{file.Platform}/{file.Url}.default";

    /// <summary>
    /// Managers made here share the coroutines and the cache folder, so the helpers for time work
    /// with a replacement too. Without installed resources, a stub takes their place.
    /// </summary>
    private ResourceManager Create(ResourceSystemConfig config, IEmbeddedResources? embedded = null) => new(
        config,
        _coroutines,
        new ResourceResolver(new TestDataFacade(), NullLogger.Instance, ResourceResolver.CurrentPlatform),
        embedded ?? new EmbeddedResourcesControllerStub(),
        new ResourceNotifierFactory(static () => new ResourceNotifier(NullLogger.Instance)),
        Rx,
        new BundleCache(NullLogger.Instance, System.IO.Path.Combine(_folder.FullName, "cache")),
        NullLogger.Instance);

    /// <summary>
    /// Adds a bundle with the given assets to the catalogue and lets the host serve it. Call it
    /// before Start, which passes the lists on. The new file is the last one in the list, so a test
    /// can change its answer right after.
    /// </summary>
    private void Publish(long id, string url, string[] names, params long[] dependencies)
    {
        var content = ContentHost.Zip(names);
        _files.Add(ContentHost.Describe(id, url, content, dependencies));
        _assets.AddRange(names.Select(name => new LogicalFile(name, name, id)));
        _host.Answer(Path(_files[^1]), content);
    }

    private void Start() => _manager.Initialize(ResourceSystemMode.Remote, _host.Url, "dir", 7, _files, _assets);

    /// <summary>
    /// Starts a load for the shared owner and returns a function that gives the asset, or null
    /// until it has arrived. Callbacks with a result run before those without, so the asset is set
    /// by the time its id appears in the results.
    /// </summary>
    private Func<Note?> Load(string id)
    {
        Note? loaded = null;
        _manager.LoadAsync<Note>(id, _manager.GetNotifier(_owner)
            .OnSuccess<Note>(note => loaded = note)
            .OnSuccess(() => _heard.Add(id))
            .OnFail(() => _heard.Add("failed")));
        return () => loaded;
    }

    private void Preload(params string[] ids) => _manager.PreloadAsync(
        ids, _manager.GetNotifier(_owner).OnSuccess(() => _heard.Add("all")).OnFail(() => _heard.Add("failed")));

    /// <summary>
    /// Advances simulated time in steps of one second, without waiting in real time.
    /// </summary>
    private void Pass(int seconds)
    {
        for (var i = 0; i < seconds; i++)
            _coroutines.Update(1f);
    }

    /// <summary>
    /// Updates the coroutines until the condition has held after the given number of frames in a
    /// row, or fails after 20 real seconds. A false result starts the count again: with 3 frames,
    /// true, true, false, true, true, true takes six updates. At least one update runs even if the
    /// condition is already true.
    /// </summary>
    private void Wait(Func<bool> condition, int frames = 1)
    {
        var limit = DateTime.UtcNow.AddSeconds(20);
        for (var held = 0; held < frames; held = condition() ? held + 1 : 0)
        {
            Assert.True(DateTime.UtcNow < limit, $"timed out; results: {string.Join(", ", _heard)}; requests: {string.Join(", ", _host.Requests)}");
            _coroutines.Update(0.01f);
            Thread.Sleep(1);
        }
    }
}
