using System.Collections.Concurrent;
using System.IO.Compression;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Skeletons;
using Engine.Ui;

namespace Engine.Assets;

/// <summary>A ZIP file of named assets, which are disposed together.</summary>
public sealed class AssetBundle : IDisposable
{
    private readonly ConcurrentDictionary<string, Lazy<object>> _assets = new(StringComparer.OrdinalIgnoreCase);
    private Dictionary<string, (string FullName, uint Checksum)> _entries = new(StringComparer.OrdinalIgnoreCase);
    private static readonly Dictionary<string, AssetBundle> Shared = [];

    private readonly string _path;
    private DateTime _fileTime;
    private int _users = 1;

    private readonly bool _readsPicturesLater;
    private readonly byte[]? _content;

    /// <summary>Opens a file. Throws if it isn't a bundle.</summary>
    public AssetBundle(string path)
        : this(path, readsPicturesLater: false)
    {
    }

    /// <summary>Creates a bundle from the content of a file.</summary>
    public AssetBundle(string name, byte[] content)
        : this(name, readsPicturesLater: false, content)
    {
    }

    private AssetBundle(string path, bool readsPicturesLater, byte[]? content = null)
    {
        _readsPicturesLater = readsPicturesLater;
        _content = content;
        _path = path;
        _fileTime = File.GetLastWriteTimeUtc(path);
        using var archive = OpenArchive();
        foreach (var entry in archive.Entries)
            _entries.Add(Path.GetFileNameWithoutExtension(entry.FullName), (entry.FullName, entry.Crc32));
    }

    public string Name => Path.GetFileName(_path);

    public IReadOnlyCollection<string> AssetNames => _entries.Keys;

    public bool IsDisposed { get; private set; }

    /// <summary>Opens a file, or returns the bundle that is already open. Each caller has to dispose it. Can be called on any thread.</summary>
    /// <param name="readsPicturesLater">Whether pixels are loaded in the background. The first caller that opens a file decides.</param>
    public static AssetBundle Open(string path, bool readsPicturesLater = false)
    {
        path = Path.GetFullPath(path);
        lock (Shared)
        {
            if (Shared.TryGetValue(path, out var bundle))
                bundle._users++;
            else
                Shared.Add(path, bundle = new AssetBundle(path, readsPicturesLater));
            return bundle;
        }
    }

    /// <summary>Loads an asset on the first call, and returns the same object afterwards. Can be called on any thread.</summary>
    public object Load(string name)
    {
        ObjectDisposedException.ThrowIf(IsDisposed, this);
        var asset = _assets.GetOrAdd(name, key => new Lazy<object>(() => Read(key)));
        try
        {
            return asset.Value;
        }
        catch
        {
            // Don't cache the failure, because it may be temporary: another program may use the file, or too many files are open.
            _assets.TryRemove(KeyValuePair.Create(name, asset));
            throw;
        }
    }

    /// <inheritdoc cref="Load"/>
    public T Load<T>(string name) =>
        Load(name) is T asset ? asset : throw new InvalidDataException($"{name} of {Name} is no {typeof(T).Name}");

    /// <summary>
    /// Uploads the pictures that were loaded since the last call, one per step, except those whose pixels are loaded in the background. Without
    /// this, the first frame that shows a large picture is delayed by as much as ten frames.
    /// </summary>
    public static IEnumerable<Texture> PreparePictures() => GraphicsWarmup.DrawWaiting();

    /// <summary>Reloads all open files that have changed, so that developers see their changes. Can be called on any thread.</summary>
    public static void RenewChanged()
    {
        AssetBundle[] changed;
        lock (Shared)
            changed = [.. Shared.Values.Where(static bundle => bundle.TakeChange())];
        foreach (var bundle in changed)
            MainThread.Post(bundle.Renew());
    }

    /// <summary>Loads all used assets again that have changed. Returns an action for the main thread that replaces them.</summary>
    internal Action Renew()
    {
        var newer = new AssetBundle(_path, readsPicturesLater: true);
        (object Asset, object Newer)[] pairs =
        [
            .. from pair in _assets
               where pair.Value.IsValueCreated && newer._entries.TryGetValue(pair.Key, out var entry) && entry != _entries.GetValueOrDefault(pair.Key)
               // Pictures come first, so that figures and sprites are replaced after their textures.
               orderby pair.Value.Value is Texture2D descending
               select (pair.Value.Value, newer.Load(pair.Key)),
        ];
        // Atlases have also loaded their unchanged pages, which aren't needed.
        foreach (var (name, asset) in newer._assets)
        {
            if (_entries.GetValueOrDefault(name) == newer._entries[name])
                (asset.Value as Texture2D)?.PutAside();
        }
        _entries = newer._entries;
        foreach (var (_, picture) in pairs)
            (picture as Texture2D)?.WaitForPixels();
        return () =>
        {
            if (IsDisposed)
                return;
            foreach (var (asset, newer) in pairs)
                (asset as IRenewable)?.Renew(newer);
            ScaledPictures.Clear();
            foreach (var figure in SceneManager.FindComponents<SkeletonAnimation>(includeInactive: true))
                figure.Skeleton?.Renew();
            foreach (var graphic in SceneManager.FindComponents<Graphic>(includeInactive: true))
            {
                (graphic as SkeletonGraphic)?.Skeleton?.Renew();
                graphic.SetVerticesDirty();
            }
            foreach (var follower in SceneManager.FindComponents<BoneFollower>(includeInactive: true))
                follower.Renew();
        };
    }

    /// <summary>Disposes all loaded assets, unless other callers still use the bundle.</summary>
    public void Dispose()
    {
        lock (Shared)
        {
            if (IsDisposed || --_users > 0)
                return;
            IsDisposed = true;
            if (Shared.GetValueOrDefault(_path) == this)
                Shared.Remove(_path);
        }
        foreach (var asset in _assets.Values)
        {
            if (asset.IsValueCreated)
                (asset.Value as IDisposable)?.Dispose();
        }
        _assets.Clear();
    }

    private bool TakeChange()
    {
        var (previousTime, currentTime) = (_fileTime, File.GetLastWriteTimeUtc(_path));
        _fileTime = currentTime;
        return currentTime != previousTime;
    }

    private object Read(string name)
    {
        if (!_entries.TryGetValue(name, out var entry))
            throw new KeyNotFoundException($"{Name} holds no {name}");
        var fullName = entry.FullName;
        var kind = Path.GetExtension(fullName)[1..];
        return _readsPicturesLater && kind == AssetKinds.Picture
            ? Picture.ReadLater(ReadBytes(fullName, Picture.HeaderSize), () => ReadBytes(fullName), name)
            : AssetReaders.Get(kind)(this, name, ReadBytes(fullName));
    }

    private ZipArchive OpenArchive() =>
        _content is null ? ZipFile.OpenRead(_path) : new ZipArchive(new MemoryStream(_content, writable: false));

    private byte[] ReadBytes(string fullName, int count = int.MaxValue)
    {
        // Opened for each read: archives aren't thread-safe, and an open file couldn't be replaced while the game is running.
        using var archive = OpenArchive();
        var entry = archive.GetEntry(fullName) ?? throw new KeyNotFoundException($"{Name} holds no {fullName} any more");
        var bytes = new byte[Math.Min(entry.Length, count)];
        using var stream = entry.Open();
        stream.ReadExactly(bytes);
        return bytes;
    }
}
