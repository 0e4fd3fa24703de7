using System.Collections.Concurrent;
using System.IO.Compression;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Skeletons;
using Engine.Ui;

namespace Engine.Assets;

/// <summary>A ZIP file of named assets, which are let go together.</summary>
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

    /// <summary>Fails when the file is no bundle.</summary>
    public AssetBundle(string path)
        : this(path, readsPicturesLater: false)
    {
    }

    /// <summary>One that lies in no file.</summary>
    public AssetBundle(string name, byte[] content)
        : this(name, readsPicturesLater: false, content)
    {
    }

    private AssetBundle(string path, bool readsPicturesLater, byte[]? content = null)
    {
        (_readsPicturesLater, _content) = (readsPicturesLater, content);
        (_path, _fileTime) = (path, File.GetLastWriteTimeUtc(path));
        using var archive = OpenArchive();
        foreach (var entry in archive.Entries)
            _entries.Add(Path.GetFileNameWithoutExtension(entry.FullName), (entry.FullName, entry.Crc32));
    }

    public string Name => Path.GetFileName(_path);

    /// <summary>What can be loaded.</summary>
    public IReadOnlyCollection<string> AssetNames => _entries.Keys;

    public bool IsDisposed { get; private set; }

    /// <summary>For any thread: all who have opened a file share its assets. Each has to dispose it.</summary>
    /// <param name="path">The file.</param>
    /// <param name="readsPicturesLater">Pictures are there at once, and what they show when it is first drawn. Only the first who opens decides.</param>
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

    /// <summary>For any thread: reads it at the first call, and gives the same object from then on.</summary>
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
            // The next try may go better: somebody else had the file, or there were too many open.
            _assets.TryRemove(KeyValuePair.Create(name, asset));
            throw;
        }
    }

    /// <inheritdoc cref="Load"/>
    public T Load<T>(string name) =>
        Load(name) is T asset ? asset : throw new InvalidDataException($"{name} of {Name} is no {typeof(T).Name}");

    /// <summary>
    /// Gives the graphics card the pictures that were loaded since the last call, one a step. Else the frame waits that first shows one:
    /// for a large one as long as for ten others.
    /// </summary>
    public static IEnumerable<Texture> PreparePictures() => FirstDrawing.DrawWaiting();

    /// <summary>For developers: shows what is new in all open files that were replaced. On any thread.</summary>
    public static void RenewChanged()
    {
        AssetBundle[] changed;
        lock (Shared)
            changed = [.. Shared.Values.Where(static bundle => bundle.TakeChange())];
        foreach (var bundle in changed)
            MainThread.Post(bundle.Renew());
    }

    /// <summary>Reads everything anew that is in use and has changed. The result puts it in its place, on the main thread.</summary>
    internal Action Renew()
    {
        var newer = new AssetBundle(_path, readsPicturesLater: true);
        (object Asset, object Newer)[] pairs =
        [
            .. from pair in _assets
               where pair.Value.IsValueCreated && newer._entries.TryGetValue(pair.Key, out var entry) && entry != _entries[pair.Key]
               // Sprites lie on pictures, which have to be there first.
               orderby pair.Value.Value is Texture2D descending
               select (pair.Value.Value, newer.Load(pair.Key)),
        ];
        // An atlas brings all of its pages along.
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
            foreach (var (asset, newer) in pairs)
                (asset as IRenewable)?.Renew(newer);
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

    /// <summary>Lets all assets go that were loaded from it, unless others have opened it as well.</summary>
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
        var (known, now) = (_fileTime, File.GetLastWriteTimeUtc(_path));
        _fileTime = now;
        return now != known;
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
        // Opened each time: an archive serves one thread, and an open file couldn't be replaced while the game runs.
        using var archive = OpenArchive();
        var entry = archive.GetEntry(fullName) ?? throw new KeyNotFoundException($"{Name} holds no {fullName} any more");
        var bytes = new byte[Math.Min(entry.Length, count)];
        using var stream = entry.Open();
        stream.ReadExactly(bytes);
        return bytes;
    }
}
