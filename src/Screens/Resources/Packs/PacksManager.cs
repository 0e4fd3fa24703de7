using System.Text.Json;
using Screens.Storage;

namespace Screens.Resources;

public enum EntryState
{
    None = 0,
    Installing = 1,
    Installed = 2,

    /// <summary>It isn't tried again until other packs come with the game.</summary>
    Error = 3,
}

/// <summary>What is remembered of the packs from one start to the next.</summary>
/// <param name="Version">Of all packs that came with the game.</param>
/// <param name="Cache">Those that were asked for.</param>
public sealed record PacksCache(int Version, List<PacksCache.Entry> Cache)
{
    /// <param name="PackName">As the catalogue calls it.</param>
    /// <param name="Path">Where its bundles lie, once it is installed.</param>
    /// <param name="State">What has become of it.</param>
    public sealed record Entry(string PackName, string? Path, EntryState State);
}

/// <summary>Remembers which packs are unpacked on this machine. For any thread.</summary>
/// <param name="packsCacheInfoPath">The file in which it does; packs lie beside it, each in a folder of its name.</param>
/// <param name="expectedVersion">Of the packs that came with the game: those of another version are deleted.</param>
/// <param name="json">Writes the file.</param>
public sealed class PacksManager(string packsCacheInfoPath, int expectedVersion, IJsonFacade json)
{
    private readonly Lock _lock = new();
    private readonly string _folder = Path.GetDirectoryName(packsCacheInfoPath)!;
    private PacksCache _cache = new(expectedVersion, []);

    public void Initialize()
    {
        if (TryRead() is not { } known || known.Version != expectedVersion)
        {
            if (Directory.Exists(_folder))
                Directory.Delete(_folder, recursive: true);
            Directory.CreateDirectory(_folder);
            Save();
            return;
        }
        _cache = known;
        // The program ended on the way, and half of them may be there.
        var broken = known.Cache.FindAll(static entry => entry.State == EntryState.Installing);
        foreach (var entry in broken)
        {
            if (Directory.Exists(GetFolder(entry.PackName)))
                Directory.Delete(GetFolder(entry.PackName), recursive: true);
            known.Cache.Remove(entry);
        }
        if (broken.Count > 0)
            Save();
    }

    /// <summary>Where a pack is to be unpacked.</summary>
    public string GetFolder(string packName) => Path.Combine(_folder, packName);

    /// <summary>Also of packs that nobody has asked for.</summary>
    public PacksCache.Entry GetPackInfo(string packName)
    {
        lock (_lock)
            return _cache.Cache.Find(entry => entry.PackName == packName) ?? new PacksCache.Entry(packName, null, EntryState.None);
    }

    public PacksCache.Entry InstallingPack(string packName) => SetPack(new PacksCache.Entry(packName, null, EntryState.Installing));

    public PacksCache.Entry ConfirmPack(string packName, string path) => SetPack(new PacksCache.Entry(packName, path, EntryState.Installed));

    public PacksCache.Entry InvalidatePack(string packName) => SetPack(new PacksCache.Entry(packName, null, EntryState.Error));

    private PacksCache.Entry SetPack(PacksCache.Entry entry)
    {
        lock (_lock)
        {
            _cache.Cache.RemoveAll(other => other.PackName == entry.PackName);
            _cache.Cache.Add(entry);
            Save();
            return entry;
        }
    }

    /// <summary>Nothing when it is missing or damaged: then all begins anew.</summary>
    private PacksCache? TryRead()
    {
        try
        {
            return File.Exists(packsCacheInfoPath) ? json.DeserializeObjectFromFile<PacksCache>(packsCacheInfoPath) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private void Save()
    {
        // Under another name first, so that it is never cut off.
        var draft = $"{packsCacheInfoPath}.new";
        File.WriteAllText(draft, json.SerializeObject(_cache));
        File.Move(draft, packsCacheInfoPath, overwrite: true);
    }
}
