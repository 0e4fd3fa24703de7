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

/// <summary>Downloads and reads everything that a server has, one after another, and writes down how long it took.</summary>
internal static class ResourceAnalysis
{
    /// <param name="address">Of the server: <c>host:port</c>.</param>
    /// <param name="content">What of its content.</param>
    /// <param name="rxFacade">Makes what ends with us.</param>
    public static void Run(string address, ConfigContent content, IRxFacade rxFacade)
    {
        // Those of pictures are there anyway.
        SoundAssets.AddReaders();
        AssetReaders.Add(SettingsAssets.Kind, static (_, _, bytes) => ScriptableConfigHolder.Read(bytes));
        using var game = new GameHost(new HostOptions { Window = WindowKind.None });
        using var coroutines = new VellumCoroutineManager(null, 16, 600, LogManager.GetLogger<ICoroutineManager>());
        using var owner = rxFacade.CreateCompositeDisposable();
        // A folder of its own: nothing that was there before may be used, and nothing else is deleted.
        var folder = Directory.CreateTempSubdirectory("kroble-analysis");
        try
        {
            var log = LogManager.GetLogger<ResourceManager>();
            using var downloads = new DownloadManager(
                new DownloadManagerConfig(), new BinaryNotifierFactory(() => new BinaryNotifier(log)), coroutines, log);
            var (mode, root) = content.ContentDir.Length == 0 ? (ResourceSystemMode.ContentDeliveryNetwork, "cdn") : (ResourceSystemMode.Remote, "dir");
            var baseUrl = $"http://{address}/{root}/";
            var (isOver, catalogue) = (false, (byte[]?)null);
            var notifier = downloads.GetNotifier(owner).OnSuccess<byte[]>(bytes => catalogue = bytes).OnDisposed(_ => isOver = true);
            downloads.DownloadFile($"{baseUrl}resources/data.zip", notifier, 2, 10, ("cd", content.ContentDir), ("rv", content.ResourcesVersion));
            game.Run(() => isOver);
            if (catalogue is null)
                throw Failure(AppExceptionCode.Resources_DatabaseDownloadFailed, $"{address} has no catalogue; the log tells why");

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
            manager.RegisterPlugin(analyzer.BundleDownloadPlugin);
            manager.RegisterPlugin(analyzer.AssetUnpackPlugin);
            foreach (var file in logical)
            {
                isOver = false;
                manager.LoadAsync<object>(file.ResourceId, manager.GetNotifier(owner).OnDisposed(_ => isOver = true));
                if (!isOver)
                    game.Run(() => isOver);
            }
            Console.Write(analyzer.GetReport());
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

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
            throw Failure(AppExceptionCode.Resources_UnzipLocalDataFailed, "The catalogue can't be unpacked", error);
        }
        catch (JsonException error)
        {
            throw Failure(AppExceptionCode.Resources_InitializationFailed, "The catalogue can't be read", error);
        }
    }

    private static T[] Read<T>(ZipArchive archive, string name)
    {
        using var stream = (archive.GetEntry(name) ?? throw new InvalidDataException($"The catalogue has no {name}")).Open();
        return JsonSerializer.Deserialize<T[]>(stream, JsonSerializerOptions.Web)!;
    }
}
