using System.Text.Json;
using Core.Logging;
using Engine.Assets;
using Microsoft.Extensions.Logging;

namespace Screens.Resources;

/// <summary>Bundles that came with the game, so that only news are downloaded.</summary>
public interface IEmbeddedResources : IDisposable
{
    /// <param name="callback">Told whether there are any.</param>
    void Initialize(Action<bool> callback);

    /// <summary>None when the game came without this version.</summary>
    IAssetBundleRequest? CreateBundleRequest(PhysicalFile file);

    void Reset();
}

/// <summary>Takes bundles from the folder in which the content builder has laid them down.</summary>
/// <param name="folder">With the catalogue of the installed bundles in it.</param>
/// <param name="log">Told what is missing.</param>
/// <param name="restore">Makes the bundle at a path anew.</param>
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

    /// <summary>Nothing when it is damaged and can't be mended.</summary>
    private AssetBundle? Open(string path, PhysicalFile file)
    {
        if (!IsSound(path, file))
        {
            log.Error($"Bundle is damaged: {path}");
            restore?.Invoke(path);
            if (!IsSound(path, file))
                return null;
        }
        return AssetBundle.Open(path);
    }

    /// <summary>Also when it was drawn anew since the game has started.</summary>
    private bool IsSound(string path, PhysicalFile file)
    {
        if (!File.Exists(path))
            return false;
        var content = File.ReadAllBytes(path);
        return BundleCache.IsSound(content, file)
            || (Array.Find(ReadManifest(Path.Combine(folder, Manifest)), newer => newer.FileId == file.FileId) is { } newer && BundleCache.IsSound(content, newer));
    }

    private static string GetName(PhysicalFile file) => $"{file.Platform}/{file.Url}.{file.Locale}";

    private sealed class Request : AssetBundleRequest
    {
        public Request(Func<AssetBundle?> open, string name, ILogger log)
        {
            Log = log;
            Start(() => Task.FromResult(open()), name);
        }

        // The next try asks the server.
        public override bool IsRetryAvailable => true;

        protected override ILogger Log { get; }
    }
}

/// <summary>For a game that came without any.</summary>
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
