/*
 * Measures a server's downloads without a window. Run fetches the catalogue, a zip archive with
 * two JSON lists, gives both to a ResourceManager and loads the logical files in turn, while the
 * analyzer's plugins collect what the report prints. Each asynchronous call is followed by
 * game.Run, which keeps the host going until the disposal of the notifier sets the shared isOver.
 * A catalogue that can't be downloaded or unpacked ends the analysis with an
 * InvalidOperationException, which Program turns into a message and exit code 1.
 */
using System.IO.Compression;
using System.Text.Json;
using Client.App;
using Client.Platform;
using Client.Server;
using Core.Client.Vellum.SoundSystem;
using Core.Coroutines;
using Core.Logging;
using Core.Rx.IoC;
using Engine.Assets;
using Engine.Coroutines;
using Engine.Hosting;
using Screens.Resources;

namespace Desktop;

/// <summary>Downloads and loads everything that a server offers, one asset after another, and prints the time that each took.</summary>
internal static class ResourceAnalysis
{
    /// <param name="address">The address of the server: <c>host:port</c>.</param>
    /// <param name="content">The content to load.</param>
    public static void Run(string address, ConfigContent content, IRxFacade rxFacade)
    {
        // The readers for pictures are already registered.
        SoundAssets.AddReaders();
        AssetReaders.Add(SettingsAssets.Kind, static (_, _, bytes) => ScriptableConfigHolder.Read(bytes));
        using var game = new GameHost(new HostOptions { Window = WindowKind.None });
        using var coroutines = new VellumCoroutineManager(null, 16, 600, LogManager.GetLogger<ICoroutineManager>());
        using var owner = rxFacade.CreateCompositeDisposable();
        // A new folder, so that nothing cached is used, and nothing else is deleted.
        var folder = Directory.CreateTempSubdirectory("kroble-analysis");
        try
        {
            var log = LogManager.GetLogger<ResourceManager>();
            using var downloads = new DownloadManager(
                new DownloadManagerConfig(), new BinaryNotifierFactory(() => new BinaryNotifier(log)), coroutines, log);
            // The content directory decides both the mode and the path. Without one, the catalogue
            // comes from /cdn/resources/data.zip on the server, otherwise from
            // /dir/resources/data.zip, with the directory passed as "cd".
            var (mode, root) = content.ContentDir.Length == 0 ? (ResourceSystemMode.ContentDeliveryNetwork, "cdn") : (ResourceSystemMode.Remote, "dir");
            var baseUrl = $"http://{address}/{root}/";
            var (isOver, catalogue) = (false, (byte[]?)null);
            // Success only stores the bytes; the disposal ends the wait. If catalogue is still
            // null by then, the download has failed.
            var notifier = downloads.GetNotifier(owner).OnSuccess<byte[]>(bytes => catalogue = bytes).OnDisposed(_ => isOver = true);
            downloads.DownloadFile($"{baseUrl}resources/data.zip", notifier, 2, 10, ("cd", content.ContentDir), ("rv", content.ResourcesVersion));
            game.Run(() => isOver);
            if (catalogue is null)
            {
                throw Failure(
                    AppExceptionCode.Resources_DatabaseDownloadFailed,
                    $"Cannot download the asset catalogue from {address}; see the log for the reason");
            }

            var (physical, logical) = ReadCatalogue(catalogue);
            using var manager = new ResourceManager(
                new ResourceSystemConfig(),
                coroutines,
                new ResourceResolver(new TestDataFacade(), log, ResourceResolver.CurrentPlatform),
                new EmbeddedResourcesControllerStub(),
                new ResourceNotifierFactory(() => new ResourceNotifier(log)),
                rxFacade,
                new BundleCache(log, folder.FullName),
                log);
            manager.Initialize(mode, baseUrl, content.ContentDir, content.ResourcesVersion, physical, logical);
            var analyzer = new ResourcesAnalyzer(manager.Resolver);
            // Registered before the first load, because the report is built from what the plugins
            // have seen.
            manager.RegisterPlugin(analyzer.BundleDownloadPlugin);
            manager.RegisterPlugin(analyzer.AssetUnpackPlugin);
            foreach (var file in logical)
            {
                // Reset before the call, because the notifier may already be disposed when
                // LoadAsync returns. Resetting it afterwards would lose that signal, and the wait
                // would not end.
                isOver = false;
                manager.LoadAsync<object>(file.ResourceId, manager.GetNotifier(owner).OnDisposed(_ => isOver = true));
                if (!isOver)
                    game.Run(() => isOver);
            }
            Console.Write(analyzer.GetReport());
        }
        finally
        {
            // The manager and the downloads are declared inside the try block, so they are
            // disposed before the folder of their cache is deleted. Windows refuses to delete
            // files that are still open.
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Returns the exception instead of throwing it, so that the compiler sees the throw at the
    /// caller. A message looks like "Cannot read the asset catalogue. Error code:
    /// Resources_InitializationFailed".
    /// </summary>
    private static InvalidOperationException Failure(AppExceptionCode code, string message, Exception? error = null) =>
        new($"{message}. Error code: {code}", error);

    private static (PhysicalFile[] Physical, LogicalFile[] Logical) ReadCatalogue(byte[] catalogue)
    {
        try
        {
            using var archive = new ZipArchive(new MemoryStream(catalogue));
            return (Read<PhysicalFile>(archive, "physical_files.json"), Read<LogicalFile>(archive, "logical_files.json"));
        }
        catch (InvalidDataException error)
        {
            throw Failure(AppExceptionCode.Resources_UnzipLocalDataFailed, "Cannot unpack the asset catalogue", error);
        }
        catch (JsonException error)
        {
            throw Failure(AppExceptionCode.Resources_InitializationFailed, "Cannot read the asset catalogue", error);
        }
    }

    private static T[] Read<T>(ZipArchive archive, string name)
    {
        // A missing entry throws the same type as a damaged archive, so ReadCatalogue handles both
        // in one place.
        using var stream = (archive.GetEntry(name) ?? throw new InvalidDataException($"{name} is missing in the asset catalogue")).Open();
        // The web defaults ignore the case of property names and accept numbers in quotes.
        return JsonSerializer.Deserialize<T[]>(stream, JsonSerializerOptions.Web)!;
    }
}
