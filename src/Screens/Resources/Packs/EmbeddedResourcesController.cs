using System.Collections.Concurrent;
using System.Globalization;
using System.IO.Compression;
using Core.Logging;
using Core.Utils;
using Engine.Assets;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Screens.Resources;

/// <summary>Loads bundles from the packs that came with the game: zip archives, each unpacked when one of its bundles is first needed.</summary>
/// <param name="folder">The folder with the archives.</param>
public sealed class EmbeddedResourcesController(string folder, IJsonFacade json, ILogger log) : IEmbeddedResources
{
    /// <summary>The pack with the version and the manifest of all packs.</summary>
    public const string VersionPackName = "VersionPack";

    public const string VersionFileName = "version.txt";

    /// <summary>The path of all files within a pack.</summary>
    public const string BundlesPath = "assets/assetpack/";

    private readonly ConcurrentDictionary<string, Lazy<Task<string?>>> _installations = [];
    private Dictionary<string, string>? _manifest;
    private PacksManager? _packsManager;

    public static string PacksCacheInfoPath => Path.Combine(UserFolder.Path, "packs", "packscache.info");

    /// <summary>Returns the name of a bundle in its pack.</summary>
    public static string GetBundleName(PhysicalFile file) => $"{file.Url}.{file.Locale}";

    public static string GetArchive(string folder, string packName) => Path.Combine(folder, $"{packName}.zip");

    public void Initialize(Action<bool> callback)
    {
        if (_manifest is null)
            ReadVersionPack(GetArchive(folder, VersionPackName));
        callback(_manifest is not null);
    }

    public IAssetBundleRequest? CreateBundleRequest(PhysicalFile file)
    {
        if (_manifest is null || _packsManager is not { } packs)
            return null;
        var (name, local) = (GetBundleName(file), _manifest.GetValueOrDefault(GetBundleName(file)));
        if (local != file.Hash)
        {
            log.Warn($"Remote bundle \"{name}\" was changed. Local: {local} Expected: {file.Hash}");
            return null;
        }
        // The pack name may come from a server, so it must not contain a path that leads out of the folder.
        if (packs.GetPackInfo(file.PackName).State == EntryState.Error || Path.GetFileName(file.PackName) != file.PackName)
            return null;
        return new EmbeddedRequest(GetInstallation(packs, file.PackName), name, log);
    }

    /// <summary>Does nothing: packs that are being unpacked are completed.</summary>
    public void Reset()
    {
    }

    public void Dispose() => (_manifest, _packsManager) = (null, null);

    private void ReadVersionPack(string path)
    {
        if (!File.Exists(path))
        {
            log.Warn($"No asset pack was found: {VersionPackName}");
            return;
        }
        var step = $"Unable to read version from pack: {path}, entry: {BundlesPath}{VersionFileName}";
        try
        {
            using var archive = ZipFile.OpenRead(path);
            var version = int.Parse(Read(archive, VersionFileName), CultureInfo.InvariantCulture);
            step = "Unable to initialize packs manager!";
            var packs = new PacksManager(PacksCacheInfoPath, version, json);
            packs.Initialize();
            step = "Unable to read manifest!";
            var platform = ResourceResolver.GetName(ResourceResolver.CurrentPlatform);
            (_packsManager, _manifest) = (packs, json.DeserializeObject<Dictionary<string, string>>(Read(archive, platform)));
        }
        catch (Exception error)
        {
            log.Error(step, error);
        }
    }

    private static string Read(ZipArchive archive, string name)
    {
        var entry = archive.GetEntry(BundlesPath + name) ?? throw new InvalidDataException($"Entry was not found: {BundlesPath}{name}");
        using var reader = new StreamReader(entry.Open());
        return reader.ReadToEnd();
    }

    /// <summary>Unpacks a pack once for all requests. Returns the folder with its bundles, or null if that fails.</summary>
    private Task<string?> GetInstallation(PacksManager packs, string packName) =>
        _installations.GetOrAdd(packName, name => new Lazy<Task<string?>>(() => Task.Run(() => Install(packs, name)))).Value;

    private string? Install(PacksManager packs, string packName)
    {
        if (packs.GetPackInfo(packName) is { State: EntryState.Installed, Path: { } installed })
            return installed;
        var archive = GetArchive(folder, packName);
        if (!File.Exists(archive))
        {
            log.Warn($"No asset pack was found: {packName}");
            packs.InvalidatePack(packName);
            return null;
        }
        packs.InstallingPack(packName);
        try
        {
            using (var pack = ZipFile.OpenRead(archive))
                pack.ExtractToDirectoryWithoutUpdateLastWriteDate(packs.GetFolder(packName), overwrite: true);
            return packs.ConfirmPack(packName, Path.Combine(packs.GetFolder(packName), BundlesPath)).Path;
        }
        catch (Exception error)
        {
            log.Error($"Unable to unzip embedded pack: {packName}", error);
            packs.InvalidatePack(packName);
            return null;
        }
    }

    private sealed class EmbeddedRequest : AssetBundleRequest
    {
        private readonly Task<string?> _installation;

        public EmbeddedRequest(Task<string?> installation, string name, ILogger log)
        {
            (_installation, Log) = (installation, log);
            Start(async () => await installation is { } path ? AssetBundle.Open(Path.Combine(path, name)) : null, name);
        }

        /// <summary>Unpacking the pack counts as half of the progress.</summary>
        public override float Progress => !IsDone && _installation.IsCompleted ? 0.5f : base.Progress;

        // The next attempt downloads the bundle.
        public override bool IsRetryAvailable => true;

        protected override ILogger Log { get; }
    }
}
