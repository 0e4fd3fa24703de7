using System.Text.Json;
using Core.Logging;
using Engine.Assets;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>The bundles that came with the game. Only changed ones have to be downloaded.</summary>
public interface IEmbeddedResources : IDisposable
{
    /// <param name="callback">Receives whether there are any bundles.</param>
    void Initialize(Action<bool> callback);

    /// <summary>Returns null if the game came without this version of the bundle.</summary>
    IAssetBundleRequest? CreateBundleRequest(PhysicalFile file);

    void Reset();
}

/// <summary>Loads bundles from the folder that the content builder has written.</summary>
/// <param name="folder">The folder with the bundles and their catalogue.</param>
/// <param name="restore">Rebuilds a damaged bundle, given its path.</param>
public sealed class InstalledResources(string folder, ILogger log, Action<string>? restore = null) : IEmbeddedResources
{
    private const string Manifest = "physical_files.json";

    private Dictionary<string, string>? _manifest;

    public void Initialize(Action<bool> callback)
    {
        if (_manifest is null)
        {
            var path = Path.Combine(folder, Manifest);
            try
            {
                _manifest = ReadManifest(path).ToDictionary(GetName, static file => file.Hash);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or ArgumentException)
            {
                log.Warn($"Unable to read manifest: {path}", error);
            }
        }
        callback(_manifest is not null);
    }

    public IAssetBundleRequest? CreateBundleRequest(PhysicalFile file)
    {
        if (_manifest is null)
            return null;
        var (name, local) = (GetName(file), _manifest.GetValueOrDefault(GetName(file)));
        if (local == file.Hash)
            return new Request(() => Open(Path.Combine(folder, name), file), name, log);
        log.Warn($"Remote bundle \"{name}\" was changed. Local: {local} Expected: {file.Hash}");
        return null;
    }

    public void Reset()
    {
    }

    public void Dispose() => _manifest = null;

    private static PhysicalFile[] ReadManifest(string path) => JsonSerializer.Deserialize<PhysicalFile[]>(File.ReadAllBytes(path), JsonSerializerOptions.Web)!;

    /// <summary>Opens a bundle, and restores it first if it is damaged. Returns null if that fails.</summary>
    private AssetBundle? Open(string path, PhysicalFile file)
    {
        if (!IsIntact(path, file))
        {
            log.Error($"Bundle is damaged: {path}");
            restore?.Invoke(path);
            if (!IsIntact(path, file))
                return null;
        }
        return AssetBundle.Open(path);
    }

    /// <summary>Whether the bundle has the expected content, or a newer one that was built while the game is running.</summary>
    private bool IsIntact(string path, PhysicalFile file)
    {
        if (!File.Exists(path))
            return false;
        var content = File.ReadAllBytes(path);
        return BundleCache.IsIntact(content, file)
            || (Array.Find(ReadManifest(Path.Combine(folder, Manifest)), newer => newer.FileId == file.FileId) is { } newer
                && BundleCache.IsIntact(content, newer));
    }

    private static string GetName(PhysicalFile file) => $"{file.Platform}/{file.Url}.{file.Locale}";

    private sealed class Request : AssetBundleRequest
    {
        public Request(Func<AssetBundle?> open, string name, ILogger log)
        {
            Log = log;
            Start(() => Task.FromResult(open()), name);
        }

        // The next attempt downloads the bundle.
        public override bool IsRetryAvailable => true;

        protected override ILogger Log { get; }
    }
}

/// <summary>Used if the game came without bundles.</summary>
public sealed class EmbeddedResourcesControllerStub : IEmbeddedResources
{
    public void Initialize(Action<bool> callback) => callback(false);

    public IAssetBundleRequest? CreateBundleRequest(PhysicalFile file) => null;

    public void Reset()
    {
    }

    public void Dispose()
    {
    }
}
