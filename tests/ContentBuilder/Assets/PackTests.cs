/*
 * Makes packs with the builder's PackWriter and loads them with the game's
 * EmbeddedResourcesController, all in a temporary folder. Give writes one source file, compiles
 * and packs it, and starts the game once, so that the info file about unpacked packs exists. The
 * tests then start the game again, ask for a bundle through Load, and check Cache, which reads the
 * info file anew each time. UserFolder.Path is static: the constructor points it to the temporary
 * folder, and Dispose puts the old value back.
 */
using System.Text.Json;
using Autofac;
using ContentBuilder.Assets;
using Core.Client.Vellum.UI;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Screens.Resources;
using Screens.Storage;

namespace ContentBuilder.Tests.Assets;

/// <summary>Tests that bundles can be packed by the builder, and unpacked by the game.</summary>
public sealed class PackTests : IDisposable
{
    private static readonly JsonAdapter Json = new();
    private readonly DirectoryInfo _root = Directory.CreateTempSubdirectory("packs");
    /// <summary>
    /// Field initialisers run before the body of the constructor, so this keeps the path from
    /// before the test.
    /// </summary>
    private readonly string _userFolder = UserFolder.Path;

    public PackTests() => UserFolder.Path = Path.Combine(_root.FullName, "user");

    private string Packs => Path.Combine(_root.FullName, "packs");

    private string Unpacked => Path.GetDirectoryName(EmbeddedResourcesController.PacksCacheInfoPath)!;

    private PacksCache Cache => Json.DeserializeObjectFromFile<PacksCache>(EmbeddedResourcesController.PacksCacheInfoPath);

    [Fact]
    public async Task PacksAreUnpackedWhenFirstNeededAndThenKept()
    {
        var files = Give("cat");
        // The start in Give has unpacked nothing yet; the first Load does.
        Assert.Empty(Cache.Cache);
        using (var game = Start())
            Assert.Equal("CAT", await Load(game, files[0]));
        var pack = Assert.Single(Cache.Cache);
        Assert.Equal((files[0].PackName, EntryState.Installed), (pack.PackName, pack.State));
        // The raw text is compared, so renamed or reordered fields are noticed even if the game
        // could still read them. With two dollar signs only doubled braces are filled in, and
        // single ones are part of the text.
        Assert.StartsWith(
            $$"""{"Version":{{Cache.Version}},"Cache":[{"PackName":"{{pack.PackName}}","Path":""",
            File.ReadAllText(EmbeddedResourcesController.PacksCacheInfoPath),
            StringComparison.Ordinal);

        // Without the archive, the text can only come from the files that were unpacked before.
        File.Delete(EmbeddedResourcesController.GetArchive(Packs, pack.PackName));
        using (var game = Start())
            Assert.Equal("CAT", await Load(game, files[0]));

        // The game was installed again, with other packs.
        files = Give("dog");
        // The first start with the new packs forgets the old ones. Their folder is deleted too, so
        // that only the info file is left.
        Assert.Empty(Cache.Cache);
        Assert.Equal([EmbeddedResourcesController.PacksCacheInfoPath], Directory.GetFileSystemEntries(Unpacked));
        using (var game = Start())
            Assert.Equal("DOG", await Load(game, files[0]));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task TheGameLoadsBundlesFromAFolderOrFromPacks(bool isLocal)
    {
        var file = Give("cat")[0];
        // The local game reads the compiler's output directly, the other one the packs that were
        // made from it.
        var folder = isLocal ? Path.Combine(_root.FullName, "out") : Packs;
        var builder = new ContainerBuilder();
        builder.RegisterInstance<ILogger>(NullLogger.Instance);
        builder.RegisterInstance<IJsonFacade>(Json);
        builder.RegisterModule(new ResourcesModule(new ContentConfig { IsLocal = isLocal, TestPacksDirPath = folder }));
        using var container = builder.Build();
        var game = container.Resolve<IEmbeddedResources>();
        game.Initialize(Assert.True);
        Assert.Equal("CAT", await Load(game, file));
    }

    [Fact]
    public async Task DamagedPacksAreNotUsed()
    {
        var file = Give("cat")[0];
        using (var game = Start())
        {
            // A file with another hash, or with a pack name that leads to another folder, gets no
            // request at all.
            Assert.Null(game.CreateBundleRequest(new PhysicalFile(file.FileId, file.Url, file.Platform, file.Locale, new string('0', 32), file.PackName, 1)));
            Assert.Null(game.CreateBundleRequest(new PhysicalFile(file.FileId, file.Url, file.Platform, file.Locale, file.Hash, "../user", 1)));
        }

        // The game was closed while it was unpacking.
        var half = Directory.CreateDirectory(Path.Combine(Unpacked, file.PackName)).FullName;
        // The version is the current one, so the state Installing alone must make the next start
        // delete the folder and unpack again.
        File.WriteAllText(
            EmbeddedResourcesController.PacksCacheInfoPath,
            Json.SerializeObject(new PacksCache(Cache.Version, [new(file.PackName, null, EntryState.Installing)])));
        using (var game = Start())
        {
            Assert.False(Directory.Exists(half));
            Assert.Equal("CAT", await Load(game, file));
        }

        File.WriteAllText(EmbeddedResourcesController.PacksCacheInfoPath, "{\"Ver");
        File.WriteAllText(EmbeddedResourcesController.GetArchive(Packs, file.PackName), "no archive");
        using (var game = Start())
        {
            // The first attempt still gets a request, which ends with an error. After that the
            // pack isn't tried again, not even by a new start: there is no request for it.
            Assert.Null(await Load(game, file));
            Assert.Null(game.CreateBundleRequest(file));
        }
        using (var game = Start())
            Assert.Null(game.CreateBundleRequest(file));
    }

    public void Dispose()
    {
        UserFolder.Path = _userFolder;
        _root.Delete(true);
    }

    private static async Task<string?> Load(IEmbeddedResources game, PhysicalFile file)
    {
        using var request = game.CreateBundleRequest(file)!;
        while (!request.IsDone)
            await Task.Delay(1, TestContext.Current.CancellationToken);
        // HasError must be true exactly when there is no bundle, so this holds for good and for
        // damaged packs.
        Assert.Equal(request.GetResult() is null, request.HasError);
        using var bundle = request.GetResult();
        return bundle?.Load<string>("one");
    }

    private EmbeddedResourcesController Start()
    {
        var game = new EmbeddedResourcesController(Packs, Json, NullLogger.Instance);
        // Initialize reports its success to Assert.True, so a failed start ends the test here.
        game.Initialize(Assert.True);
        return game;
    }

    /// <summary>Creates the packs, and starts the game with them for the first time.</summary>
    private PhysicalFile[] Give(string text)
    {
        var (content, output) = (Path.Combine(_root.FullName, "content"), Path.Combine(_root.FullName, "out"));
        Directory.CreateDirectory(Path.Combine(content, "pets"));
        // A second call writes the same file, so the new text replaces the old one and there is
        // still one bundle.
        File.WriteAllText(Path.Combine(content, "pets", "one"), text);
        AssetCompiler.CompileTo(content, output, [new UpperCaseSource()], []);
        Assert.Equal(2, PackWriter.Write(output, Packs));
        Start().Dispose();
        return JsonSerializer.Deserialize<PhysicalFile[]>(File.ReadAllBytes(Path.Combine(output, AssetCompiler.PhysicalFiles)), JsonSerializerOptions.Web)!;
    }
}
