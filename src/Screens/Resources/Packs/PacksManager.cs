using System.Text.Json;
using Screens.Storage;

namespace Screens.Resources;

public enum EntryState
{
    None = 0,
    Installing = 1,
    Installed = 2,

    /// <summary>Unpacking has failed. It isn't retried until the version of the packs changes.</summary>
    Error = 3,
}

/// <summary>The state of the packs, which is stored between two starts of the game.</summary>
/// <param name="Version">The version of all packs.</param>
/// <param name="Cache">The packs that have been requested.</param>
public sealed record PacksCache(int Version, List<PacksCache.Entry> Cache)
{
    /// <param name="PackName">The name of the pack in the catalogue.</param>
    /// <param name="Path">The folder with its bundles, if it is installed.</param>
    public sealed record Entry(string PackName, string? Path, EntryState State);
}

/// <summary>Stores which packs are unpacked on this machine. Thread-safe.</summary>
/// <param name="packsCacheInfoPath">The file with this state. Each pack is unpacked into a folder beside it.</param>
/// <param name="expectedVersion">The version of the packs that came with the game. Unpacked ones of another version are deleted.</param>
public sealed class PacksManager(string packsCacheInfoPath, int expectedVersion, IJsonFacade json)
{
    private readonly Lock _lock = new();
    private readonly string _folder = Path.GetDirectoryName(packsCacheInfoPath)!;
    private PacksCache _cache = new(expectedVersion, []);

    public void Initialize()
    {
        if (TryRead() is not { } stored || stored.Version != expectedVersion)
        {
            if (Directory.Exists(_folder))
                Directory.Delete(_folder, recursive: true);
            Directory.CreateDirectory(_folder);
            Save();
            return;
        }
        _cache = stored;
        // The program ended while it unpacked these, so they may be incomplete.
        var broken = stored.Cache.FindAll(static entry => entry.State == EntryState.Installing);
        foreach (var entry in broken)
        {
            if (Directory.Exists(GetFolder(entry.PackName)))
                Directory.Delete(GetFolder(entry.PackName), recursive: true);
            stored.Cache.Remove(entry);
        }
        if (broken.Count > 0)
            Save();
    }

    /// <summary>Returns the folder into which a pack is unpacked.</summary>
    public string GetFolder(string packName) => Path.Combine(_folder, packName);

    /// <summary>Returns the state of a pack, which is <see cref="EntryState.None"/> if it has never been requested.</summary>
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

    /// <summary>Returns null if the file is missing or damaged: all packs are unpacked again then.</summary>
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
        // Written under another name first, so that a crash can't leave half a file.
        var draft = $"{packsCacheInfoPath}.new";
        File.WriteAllText(draft, json.SerializeObject(_cache));
        File.Move(draft, packsCacheInfoPath, overwrite: true);
    }
}
