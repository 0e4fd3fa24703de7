/*
 * Tests the compiler that turns folders of assets into bundles, with real files in a temporary
 * folder. Write puts a source file into the content folder, Compile builds the output and returns
 * the names of the new bundles, and Snapshot reads the lists beside them. UpperCaseSource takes
 * the place of real assets: its CompiledCount shows what didn't come from the cache, and the text
 * "bad" makes it fail. Several tests build, change or damage something, and build again into the
 * same output.
 */
using System.Diagnostics;
using System.Text.Json;
using ContentBuilder.Assets;
using Engine.Assets;
using Screens.Resources;

namespace ContentBuilder.Tests.Assets;

public sealed class AssetCompilerTests : IDisposable
{
    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("assets");
    private readonly UpperCaseSource _source = new();
    /// <summary>
    /// Ids that the game is said to need. Compile passes them on, and those without a file are
    /// reported as missing.
    /// </summary>
    private string[] _implied = [];

    private string Content => Path.Combine(_root.FullName, "content");

    private string Output => Path.Combine(_root.FullName, "out");

    [Fact]
    public void LocksThatCannotBeTakenAreGivenUpAtOnce()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Windows also denies access to files that are just being released.");
        var (clock, patience) = (Stopwatch.StartNew(), TimeSpan.FromSeconds(20));
        // A folder causes the same error as a file without write access.
        Assert.Null(CompilerLock.TryTake(_root.FullName, patience));
        Assert.True(clock.Elapsed < patience);
    }

    [Fact]
    public void OnlyChangedAssetsAreCompiledAgain()
    {
        Write("a/one", "cat");
        Write("a/two", "dog");
        Write("b/one", "cow");
        Assert.Equal(["a", "b"], Compile());
        Assert.Equal(3, _source.CompiledCount);
        var files = Snapshot();

        // Without a change no bundle is new. The lists keep their write times too, so they weren't
        // even written again with the same content.
        Assert.Empty(Compile());
        Assert.Equal(files, Snapshot());

        Write("a/two", "pig");
        // The whole bundle is new, but only its changed file is converted: 3 + 1 = 4.
        Assert.Equal(["a"], Compile());
        Assert.Equal(4, _source.CompiledCount);
        using var bundle = new AssetBundle(Path.Combine(Output, AssetCompiler.Platform, "a.default"));
        Assert.Equal(("CAT", "PIG"), (bundle.Load<string>("one"), bundle.Load<string>("TWO")));

        // The earlier content is still in the cache, and has the same version.
        Write("a/two", "dog");
        Compile();
        Assert.Equal(4, _source.CompiledCount);
        // Only the content is compared, because the builds in between may have given the list a
        // new time.
        Assert.Equal(files[AssetCompiler.PhysicalFiles].Content, Snapshot()[AssetCompiler.PhysicalFiles].Content);

        Directory.Delete(Path.Combine(Content, "b"), true);
        Assert.Empty(Compile());
        var physical = JsonSerializer.Deserialize<PhysicalFile[]>(Snapshot()[AssetCompiler.PhysicalFiles].Content, JsonSerializerOptions.Web)!;
        var logical = JsonSerializer.Deserialize<LogicalFile[]>(Snapshot()[AssetCompiler.LogicalFiles].Content, JsonSerializerOptions.Web)!;
        Assert.Equal("a", Assert.Single(physical).Url);
        // The list can also hold ids with a prefix, as the next test shows, so only those that
        // begin with "a" are compared.
        Assert.Equal(["a_one", "a_two"], logical.Select(static file => file.ResourceId).Where(static id => id.StartsWith('a')));
        Assert.All(logical, file => Assert.Equal(physical[0].FileId, file.FileId));
        Assert.False(File.Exists(Path.Combine(Output, AssetCompiler.Platform, "b.default")));
    }

    [Fact]
    public void MissingAssetsAreReplacedByThePlaceholderOfTheirKind()
    {
        // Becomes the asset core_missing_pets, which takes the place of missing ids that begin
        // with "pets_".
        Write("core_missing/pets", "?");
        Write("pets/cat", "cat");
        _implied = ["pets_cat", "pets_dog", "toys_ball"];
        // pets_cat has a file, so two of the three ids are left. toys_ball is reported as well,
        // though it has no placeholder.
        Assert.Equal(["pets_dog", "toys_ball"], AssetCompiler.CompileTo(Content, Output, [_source], _implied).Missing);
        var logical = JsonSerializer.Deserialize<LogicalFile[]>(Snapshot()[AssetCompiler.LogicalFiles].Content, JsonSerializerOptions.Web)!
            .ToDictionary(static file => file.ResourceId);
        // The entries are equal once the id is exchanged, so pets_dog leads to the same file and
        // asset as the placeholder.
        Assert.Equal(logical["core_missing_pets"] with { ResourceId = "pets_dog" }, logical["pets_dog"]);
        Assert.Equal(logical["pets_cat"] with { ResourceId = "tutorials_initialtutorial_pets_cat" }, logical["tutorials_initialtutorial_pets_cat"]);
        Assert.Equal(5, logical.Count);

        // A new drawing replaces its placeholder.
        Write("pets/dog", "dog");
        Compile();
        Assert.Contains("\"resourceId\":\"pets_dog\",\"assetName\":\"dog\"", Snapshot()[AssetCompiler.LogicalFiles].Content);
    }

    [Fact]
    public void MistakesOfAllBundlesAreReportedTogether()
    {
        Write("a/one", "bad");
        Write("b/one", "bad");
        var message = Assert.Throws<ContentException>(Compile).Message;
        // One line for each bundle: the mistake in one must not end the build before the other is
        // looked at.
        Assert.Equal(2, message.Split('\n').Length);
        Write("a/one", "cat");
        Write("b/one", "cat");
        Assert.Equal(["a", "b"], Compile());
    }

    [Fact]
    public void BundlesAreRestoredWhenAChangeIsRevertedAfterAFailedBuild()
    {
        Write("a/one", "cat");
        Write("b/one", "cow");
        Compile();
        // This change is good and the next one isn't, so the build fails although bundle a could
        // be made.
        Write("a/one", "pig");
        Write("b/one", "bad");
        Assert.Throws<ContentException>(Compile);
        Write("a/one", "cat");
        Write("b/one", "cow");
        Compile();
        using var bundle = new AssetBundle(Path.Combine(Output, AssetCompiler.Platform, "a.default"));
        // If the failed build had left PIG in the bundle while the lists still described "cat",
        // the last build would see no change and keep the wrong text.
        Assert.Equal("CAT", bundle.Load<string>("one"));
    }

    /// <summary>A build is interrupted when the player closes the game or the disk is full. Here, a folder is in the place of a file.</summary>
    [Fact]
    public void BundlesAreRestoredWhenAChangeIsRevertedAfterAnInterruptedBuild()
    {
        Write("a/one", "cat");
        Write("b/one", "cow");
        Compile();
        var bundles = Path.Combine(Output, AssetCompiler.Platform);
        File.Delete(Path.Combine(bundles, "b.default"));
        // A folder with something in it can't be replaced by a file, so writing this bundle fails.
        Directory.CreateDirectory(Path.Combine(bundles, "b.default", "taken"));
        Write("a/one", "pig");
        Assert.ThrowsAny<Exception>(Compile);
        Directory.Delete(Path.Combine(bundles, "b.default"), recursive: true);
        Write("a/one", "cat");
        Compile();
        using var bundle = new AssetBundle(Path.Combine(bundles, "a.default"));
        Assert.Equal("CAT", bundle.Load<string>("one"));
    }

    [Fact]
    public void DamagedCacheFilesAreCreatedAgain()
    {
        Write("a/one", "cat");
        Write("a/two", "dog");
        Compile();
        var kept = Directory.GetFiles(Path.Combine(Output, "cache"));
        Assert.Equal(2, kept.Length);
        File.WriteAllBytes(kept[0], [3, 0, 0, 0, 255, 255, 255]);
        File.WriteAllBytes(kept[1], []);
        // Without its bundle, "a" has to be built again, which makes the compiler turn to the
        // damaged files. Otherwise nothing would have changed, and they wouldn't be needed.
        File.Delete(Path.Combine(Output, AssetCompiler.Platform, "a.default"));
        Assert.Equal(["a"], Compile());
        using var bundle = new AssetBundle(Path.Combine(Output, AssetCompiler.Platform, "a.default"));
        Assert.Equal(("CAT", "DOG"), (bundle.Load<string>("one"), bundle.Load<string>("two")));
    }

    /// <summary>Simulates a full disk: folders are in the place of the files.</summary>
    [Fact]
    public void BundlesThatCannotBeWrittenCauseOneErrorAndLeaveNoFiles()
    {
        Write("a/one", "cat");
        Write("b/one", "cow");
        var folder = Directory.CreateDirectory(Path.Combine(Output, AssetCompiler.Platform)).FullName;
        Directory.CreateDirectory(Path.Combine(folder, "a.default", "taken"));
        Directory.CreateDirectory(Path.Combine(folder, "b.default", "taken"));
        var exception = Assert.ThrowsAny<Exception>(Compile);
        Assert.True(exception is IOException or UnauthorizedAccessException, exception.ToString());
        // GetFiles leaves out the two folders, so anything found here would be left over from the
        // failed writing.
        Assert.Empty(Directory.GetFiles(folder));
    }

    [Fact]
    public async Task ProgramsThatStartTogetherInACheckoutCompileEachAssetOnce()
    {
        for (var i = 0; i < 50; i++)
            Write($"a/{i}", $"text {i}");
        // Makes the root look like a checkout. The three programs have outputs of their own, but
        // must share their results: 50 texts are converted, not 150.
        Directory.CreateDirectory(Path.Combine(_root.FullName, ".git"));
        await Task.WhenAll(new[] { "game", "server", "tests" }.Select(program => Task.Run(() =>
            AssetCompiler.CompileTo(Content, Path.Combine(_root.FullName, program), [_source], []))));
        Assert.Equal(50, _source.CompiledCount);
    }

    public void Dispose() => _root.Delete(true);

    private string[] Compile() => [.. AssetCompiler.CompileTo(Content, Output, [_source], _implied).NewBundles];

    private void Write(string file, string text)
    {
        var path = Path.Combine(Content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>
    /// Covers the files directly in the output, not those in the folders of bundles and cache. The
    /// time shows whether a file was written again with the same content.
    /// </summary>
    private Dictionary<string, (DateTime Time, string Content)> Snapshot() => Directory.GetFiles(Output)
        .ToDictionary(static path => Path.GetFileName(path), static path => (File.GetLastWriteTimeUtc(path), File.ReadAllText(path)));
}
