/*
 * Keeps the catalogue in memory and answers lookups by resource id, bundle, platform and language.
 * Initialization indexes the assets by id and by bundle, indexes the builds by bundle, platform
 * and language, and derives the dependency tree from the builds. Finding a resource joins the
 * first and the third index: the asset names its bundle, and the bundle's build is then chosen
 * with a fallback to the default language. Until the first initialization everything is empty, so
 * lookups simply find nothing.
 */
using System.Diagnostics.CodeAnalysis;

namespace Screens.Resources;

/// <summary>An asset and the build of the bundle that contains it.</summary>
public sealed record Resource(LogicalFile LogicalFile, PhysicalFile PhysicalFile)
{
    public override string ToString() => PhysicalFile.Url;
}

/// <summary>The catalogue of all bundles and assets.</summary>
public interface IResourceDataFacade
{
    ResourceTree ResourceTree { get; }

    IEnumerable<LogicalFile> LogicalFiles { get; }

    /// <summary>Replaces the catalogue. Throws and keeps the old one if the data is inconsistent.</summary>
    void Initialize(IEnumerable<PhysicalFile> physicalFiles, IEnumerable<LogicalFile> logicalFiles);

    /// <summary>Finds the build for a language, or the default one.</summary>
    bool TryGetFile(string platform, string locale, long fileId, [NotNullWhen(true)] out PhysicalFile? file);

    bool TryGetResource(string platform, string locale, string resourceId, [NotNullWhen(true)] out Resource? resource);

    bool TryGetAllResourceForFile(long fileId, [NotNullWhen(true)] out IReadOnlyList<string>? resourceIds);
}

/// <inheritdoc cref="IResourceDataFacade"/>
public sealed class TestDataFacade : IResourceDataFacade
{
    public const string DefaultLocale = "default";

    /// <summary>
    /// The key is the resource id, compared exactly, so a lookup must use the same lower case as
    /// the catalogue.
    /// </summary>
    private Dictionary<string, LogicalFile> _logicFiles = [];
    private Dictionary<(long FileId, string Platform, string Locale), PhysicalFile> _physicalFiles = [];
    private Dictionary<long, List<string>> _physicalToLogicalMap = [];

    public ResourceTree ResourceTree { get; private set; } = new([]);

    public IEnumerable<LogicalFile> LogicalFiles => _logicFiles.Values;

    /// <summary>
    /// Everything that can throw runs on local variables, and the fields are assigned only at the
    /// end. Moving an assignment up could leave a mix of old and new data after a failure. A
    /// duplicate resource id, or two builds with the same bundle, platform and language, throw in
    /// ToDictionary.
    /// </summary>
    public void Initialize(IEnumerable<PhysicalFile> physicalFiles, IEnumerable<LogicalFile> logicalFiles)
    {
        var logical = logicalFiles.ToDictionary(static file => file.ResourceId, StringComparer.Ordinal);
        var assets = new Dictionary<long, List<string>>();
        foreach (var file in logical.Values)
        {
            if (!assets.TryGetValue(file.FileId, out var ids))
                assets.Add(file.FileId, ids = []);
            ids.Add(file.ResourceId);
        }
        var physical = physicalFiles.ToDictionary(static file => (file.FileId, file.Platform, file.Locale));
        // The builds of all platforms and languages are merged into one entry per bundle, as the
        // tree knows only bundle ids. Its constructor then rejects cycles and dependencies without
        // any build.
        var tree = new ResourceTree(physical.Values.GroupBy(static file => file.FileId).ToDictionary(static group => group.Key, GetDependencies));
        _logicFiles = logical;
        _physicalToLogicalMap = assets;
        _physicalFiles = physical;
        ResourceTree = tree;
    }

    /// <summary>
    /// The second lookup overwrites the null that a failed first one leaves. With French requested
    /// and only a default build present, the default one is returned.
    /// </summary>
    public bool TryGetFile(string platform, string locale, long fileId, [NotNullWhen(true)] out PhysicalFile? file) =>
        _physicalFiles.TryGetValue((fileId, platform, locale), out file)
        || _physicalFiles.TryGetValue((fileId, platform, DefaultLocale), out file);

    public bool TryGetResource(string platform, string locale, string resourceId, [NotNullWhen(true)] out Resource? resource)
    {
        // Fails both for an unknown id and for a bundle without a suitable build; the caller can't
        // tell which.
        resource = _logicFiles.TryGetValue(resourceId, out var logical) && TryGetFile(platform, locale, logical.FileId, out var physical)
            ? new Resource(logical, physical)
            : null;
        return resource is not null;
    }

    public bool TryGetAllResourceForFile(long fileId, [NotNullWhen(true)] out IReadOnlyList<string>? resourceIds)
    {
        // A bundle without assets has no entry, so the result is false for it, just as for an
        // unknown bundle.
        resourceIds = _physicalToLogicalMap.GetValueOrDefault(fileId);
        return resourceIds is not null;
    }

    /// <summary>Finds the builds of all bundles for exactly this platform and language. Returns false if one is missing.</summary>
    public bool TryGetAllPhysicalFiles(string platform, string locale, [NotNullWhen(true)] out IReadOnlyList<PhysicalFile>? files)
    {
        PhysicalFile[] matching = [.. _physicalFiles.Values.Where(file => file.Platform == platform && file.Locale == locale)];
        // The key allows at most one build per bundle for a given platform and language, so equal
        // counts mean that none is missing. With three bundles and two French builds the result is
        // false. An empty catalogue gives true and an empty list.
        files = matching.Length == _physicalFiles.Keys.DistinctBy(static key => key.FileId).Count() ? matching : null;
        return files is not null;
    }

    /// <summary>Returns the dependencies of a bundle, which must be the same for all its builds.</summary>
    private static long[] GetDependencies(IGrouping<long, PhysicalFile> builds)
    {
        // The reference is the first default build of the bundle, whatever its platform.
        var usual = builds.FirstOrDefault(static file => string.Equals(file.Locale, DefaultLocale, StringComparison.OrdinalIgnoreCase))
            ?? throw new InvalidDataException($"File with Id: {builds.Key} doesn't have {DefaultLocale} locale");
        // Sorting makes the comparison ignore the order of the ids but not their number: [3, 1]
        // equals [1, 3], while [1, 1] differs from [1]. The tree receives the sorted ids.
        long[] expected = [.. usual.Dependencies.Order()];
        foreach (var file in builds)
        {
            long[] actual = [.. file.Dependencies.Order()];
            if (!actual.SequenceEqual(expected))
            {
                throw new InvalidDataException(
                    $"File \"{builds.Key}\" for locale \"{file.Locale}\" has different depends compared to {DefaultLocale} local.\r\n"
                    + $"{DefaultLocale}: {string.Join(',', expected)}{file.Locale}: {string.Join(',', actual)}");
            }
        }
        return expected;
    }
}
