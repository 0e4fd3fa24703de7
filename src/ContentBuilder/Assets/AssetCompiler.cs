using System.IO.Compression;
using System.Runtime.ExceptionServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using ContentBuilder.Effects;
using ContentBuilder.Figures;
using ContentBuilder.Pictures;
using ContentBuilder.Settings;
using ContentBuilder.Sounds;
using Game.Common.Definitions.Models;
using Screens.Resources;

namespace ContentBuilder.Assets;

/// <summary>Compiles the files in "content" that players see and hear into asset bundles, with a catalogue.</summary>
public static class AssetCompiler
{
    /// <summary>The folder of the bundles, both in the output and in the download URL.</summary>
    public const string Folder = "resources";

    public const string PhysicalFiles = "physical_files.json";
    public const string LogicalFiles = "logical_files.json";
    public const string CatalogueArchive = "data.zip";
    public const string Locale = "default";

    /// <summary>The prefix of placeholders, which replace all missing assets of their kind, such as "core_missing_fxs".</summary>
    public const string StandInPrefix = "core_missing_";

    private const string CorePrefix = "core_";
    private const string NewcomerPrefix = "tutorials_initialtutorial_";
    private const string StampFile = "assets.stamp";
    private const string CacheFolder = "cache";

    // ZIP files contain the time of each entry. It is constant, so that equal bundles have equal bytes.
    private static readonly DateTimeOffset EntryTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>The catalogue's name of the current operating system.</summary>
    public static string Platform { get; } =
        OperatingSystem.IsWindows() ? "standalonewindows" : OperatingSystem.IsMacOS() ? "standaloneosx" : "standalonelinux";

    /// <summary>Updates the bundles in a folder. Unchanged ones are not written.</summary>
    /// <param name="contentFolder">The folder "content".</param>
    /// <param name="output">The folder for the catalogue and the bundles, which are in a subfolder for the platform.</param>
    /// <param name="design">The definitions, from which the required assets follow.</param>
    /// <param name="onBundle">Called on any thread when a bundle has been written, with the total progress from 0 to 1.</param>
    public static AssetReport CompileTo(string contentFolder, string output, DefinitionsDto design, Action<float>? onBundle = null) =>
        CompileTo(contentFolder, output, GetSources(design), ImpliedIds.List(design), onBundle);

    internal static AssetReport CompileTo(
        string contentFolder, string output, IEnumerable<IAssetSource> sources, IReadOnlyCollection<string> implied, Action<float>? onBundle = null)
    {
        // Files that others refer to are listed by their full path, so a relative folder would change the bundles' keys.
        contentFolder = Path.GetFullPath(contentFolder);
        var drafts = sources.SelectMany(source => source.Find(contentFolder))
            .OrderByDescending(static draft => draft.IsUrgent)
            .ThenBy(static draft => draft.Url, StringComparer.Ordinal)
            .ToArray();
        foreach (var same in drafts.GroupBy(static draft => draft.Url).Where(static group => group.Count() > 1))
            throw new ContentException($"{same.First().Files[0]}: the bundle {same.Key} is defined twice");

        var previousBundles = ReadStamp(output);
        using var cache = BuildCache.Open(contentFolder, Path.Combine(output, CacheFolder));
        var results = UpdateAll(drafts, draft => Update(draft, contentFolder, output, previousBundles, cache), onBundle);
        var faults = new Faults();
        // Many figures share their clips, and each of them reports the same mistakes.
        var reported = new HashSet<string>();
        foreach (var (draft, result) in drafts.Zip(results))
            result.Mistakes.FindAll(reported.Add).ForEach(mistake => faults.Add(draft.Url, mistake));
        if (Array.Exists(results, static result => result.Mistakes.Count > 0))
        {
            // Bundles without mistakes needn't be compiled again.
            foreach (var bundle in results.Select(static result => result.Bundle).OfType<BuiltBundle>())
                previousBundles[bundle.Url] = bundle;
            WriteStamp(output, previousBundles.Values);
            faults.ThrowIfAny();
        }
        BuiltBundle[] built = [.. results.Select(static result => result.Bundle!)];
        string[] newBundles = [.. results.Where(static result => result.IsNew).Select(static result => result.Bundle!.Url)];

        var missing = implied.Except(built.SelectMany(static bundle => bundle.Assets).Select(static asset => asset.ResourceId)).Order().ToArray();
        var report = new AssetReport(newBundles, [.. built.SelectMany(static bundle => bundle.Missing).Distinct(), .. missing]);
        var catalogue = GetCatalogue(built, missing);
        if (newBundles.Length > 0 || previousBundles.Count != built.Length || !IsWritten(output, catalogue))
        {
            WriteCatalogue(catalogue, output);
            foreach (var removedUrl in previousBundles.Keys.Except(drafts.Select(static draft => draft.Url)))
                File.Delete(GetPath(output, removedUrl));
            // Written last, so that an incomplete output is never taken for a complete one.
            WriteStamp(output, built);
            cache.DeleteUnused();
        }
        return report;
    }

    /// <summary>Returns all sources of bundles. New ones are added here.</summary>
    private static IAssetSource[] GetSources(DefinitionsDto design) =>
        [new PictureSource(design), new FigureSource(design.PlayerDef), new EffectBundleSource(), new SoundBanks(), new SettingsSource()];

    private static UpdatedBundle[] UpdateAll(BundleDraft[] drafts, Func<BundleDraft, UpdatedBundle> update, Action<float>? onBundle)
    {
        var done = 0;
        try
        {
            return drafts.SelectOnAllCores(draft =>
            {
                var result = update(draft);
                var progress = (float)Interlocked.Increment(ref done) / drafts.Length;
                if (result.IsNew)
                    onBundle?.Invoke(progress);
                return result;
            });
        }
        catch (AggregateException several)
        {
            // An error such as a full disk affects all bundles, but is reported only once.
            ExceptionDispatchInfo.Throw(several.Flatten().InnerExceptions[0]);
            throw;
        }
    }

    private static IReadOnlyList<Exception> Flatten(Exception exception) =>
        exception is AggregateException several ? several.Flatten().InnerExceptions : [exception];

    /// <summary>Returns the content mistakes in an exception, or nothing if it contains any other error.</summary>
    private static List<string> FindMistakes(Exception exception)
    {
        var all = Flatten(exception);
        return all.All(static one => one is ContentException) ? [.. all.Select(static one => one.Message)] : [];
    }

    private static string GetPath(string output, string url) => Path.Combine(output, Platform, $"{url}.{Locale}");

    private static Dictionary<string, BuiltBundle> ReadStamp(string output)
    {
        var path = Path.Combine(output, StampFile);
        try
        {
            var bundles = File.Exists(path) ? JsonSerializer.Deserialize<BuiltBundle[]>(File.ReadAllBytes(path)) : null;
            return (bundles ?? []).ToDictionary(static bundle => bundle.Url);
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static void WriteStamp(string output, IEnumerable<BuiltBundle> bundles) =>
        BuildCache.WriteWhole(Path.Combine(output, StampFile), JsonSerializer.SerializeToUtf8Bytes(bundles));

    private static string GetKey(string contentFolder, BundleDraft draft)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{BuildCache.Version} {draft.Settings}"));
        foreach (var file in draft.Files.Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes($"\n{Path.GetRelativePath(contentFolder, file)}\n"));
            // Missing files are reported when the bundle is compiled.
            if (File.Exists(file))
                hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }

    private static UpdatedBundle Update(
        BundleDraft draft, string contentFolder, string output, Dictionary<string, BuiltBundle> previousBundles, BuildCache cache)
    {
        var key = GetKey(contentFolder, draft);
        var path = GetPath(output, draft.Url);
        lock (previousBundles)
        {
            var old = previousBundles.GetValueOrDefault(draft.Url);
            if (old?.Key == key && new FileInfo(path) is { Exists: true } file && file.Length == old.Size)
                return new UpdatedBundle(old, false, []);
            // If the build is interrupted and the source changed back, the new bundle must not be taken for the old one.
            if (previousBundles.Remove(draft.Url))
                WriteStamp(output, previousBundles.Values);
        }
        try
        {
            return new UpdatedBundle(Build(draft, key, path, cache), true, []);
        }
        catch (Exception exception) when (FindMistakes(exception) is { Count: > 0 } mistakes)
        {
            return new UpdatedBundle(null, false, mistakes);
        }
        catch (Exception exception) when (!Flatten(exception).Any(static one => one is IOException or UnauthorizedAccessException))
        {
            throw new InvalidOperationException($"{draft.Url} can't be compiled: {Flatten(exception)[0].Message}", exception);
        }
    }

    private static BuiltBundle Build(BundleDraft draft, string key, string path, BuildCache cache)
    {
        var assets = draft.Compile(cache).ToArray();
        using var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var asset in assets)
            {
                var entry = archive.CreateEntry($"{asset.Name}.{asset.Kind}", asset.IsPacked ? CompressionLevel.NoCompression : CompressionLevel.Fastest);
                entry.LastWriteTime = EntryTime;
                using var stream = entry.Open();
                stream.Write(asset.Bytes);
            }
        }
        var content = bytes.GetBuffer().AsSpan(0, (int)bytes.Length);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        BuildCache.WriteWhole(path, content);
        return new BuiltBundle(
            draft.Url,
            key,
            Convert.ToHexStringLower(SHA256.HashData(content))[..32],
            content.Length,
            [
                .. from asset in assets
                   from id in asset.OtherIds.Prepend(asset.ResourceId)
                   where id is not null
                   select new BuiltAsset(id, asset.Name),
            ],
            [.. assets.SelectMany(static asset => asset.Missing)]);
    }

    private static (string Name, byte[] Content)[] GetCatalogue(IReadOnlyList<BuiltBundle> bundles, IEnumerable<string> missing)
    {
        var packs = new BundlePackProvider();
        PhysicalFile[] physical =
        [
            .. bundles.Select(bundle => new PhysicalFile(
                GetFileId(bundle.Url), bundle.Url, Platform, Locale, bundle.Hash, packs.GetPackName(bundle.Url), bundle.Size)),
        ];
        var logical = bundles
            .SelectMany(static bundle => bundle.Assets.Select(asset => new LogicalFile(asset.ResourceId, asset.Name, GetFileId(bundle.Url))))
            .ToList();
        foreach (var same in logical.GroupBy(static file => file.ResourceId).Where(static group => group.Count() > 1))
            throw new ContentException($"There are {same.Count()} assets with the id {same.Key}");

        var standIns = logical.Where(static file => file.ResourceId.StartsWith(StandInPrefix, StringComparison.Ordinal))
            .ToDictionary(static file => file.ResourceId[StandInPrefix.Length..]);
        foreach (var id in missing)
        {
            if (standIns.TryGetValue(id.Split('_')[0], out var standIn))
                logical.Add(standIn with { ResourceId = id });
        }
        // In the first matches, clients request assets with a prefix, so that these matches could look different. They get the same assets.
        logical.AddRange(logical.Where(static file => !file.ResourceId.StartsWith(CorePrefix, StringComparison.Ordinal))
            .Select(static file => file with { ResourceId = NewcomerPrefix + file.ResourceId }).ToArray());
        return
        [
            (PhysicalFiles, JsonSerializer.SerializeToUtf8Bytes(physical, JsonSerializerOptions.Web)),
            (LogicalFiles, JsonSerializer.SerializeToUtf8Bytes(logical, JsonSerializerOptions.Web)),
        ];
    }

    private static bool IsWritten(string output, (string Name, byte[] Content)[] catalogue) =>
        File.Exists(Path.Combine(output, CatalogueArchive)) && Array.TrueForAll(catalogue, file =>
        {
            var path = Path.Combine(output, file.Name);
            return File.Exists(path) && File.ReadAllBytes(path).AsSpan().SequenceEqual(file.Content);
        });

    private static void WriteCatalogue((string Name, byte[] Content)[] files, string output)
    {
        using var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, content) in files)
            {
                BuildCache.WriteWhole(Path.Combine(output, name), content);
                var entry = archive.CreateEntry(name);
                entry.LastWriteTime = EntryTime;
                using var stream = entry.Open();
                stream.Write(content);
            }
        }
        BuildCache.WriteWhole(Path.Combine(output, CatalogueArchive), bytes.ToArray());
    }

    /// <summary>Returns a hash of the URL, so that the id doesn't depend on other bundles.</summary>
    private static long GetFileId(string url) => BitConverter.ToUInt32(SHA256.HashData(Encoding.UTF8.GetBytes(url)));

    private sealed record UpdatedBundle(BuiltBundle? Bundle, bool IsNew, List<string> Mistakes);

    private sealed record BuiltAsset(string ResourceId, string Name);

    private sealed record BuiltBundle(string Url, string Key, string Hash, long Size, BuiltAsset[] Assets, string[] Missing);
}

/// <param name="NewBundles">The URLs of the bundles that were compiled.</param>
/// <param name="Missing">The assets that the game needs, but that don't exist.</param>
public sealed record AssetReport(IReadOnlyList<string> NewBundles, IReadOnlyList<string> Missing);
