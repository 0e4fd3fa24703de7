/*
 * Collects load times through two plugins and prints them as a text table. The resource system
 * calls the download plugin when a bundle starts and ends, and the unpack plugin does the same for
 * assets; both write into one dictionary of bundle entries, keyed by file id. A bundle has to
 * start before its assets, because each asset is stored in the entry of the bundle that contains
 * it. GetReport only reads these entries, so it can be called at any time, even while loads are
 * running.
 */
using System.Text;

namespace Screens.Resources;

/// <summary>Measures how long each bundle takes to load and each asset to unpack.</summary>
/// <example><code>
/// var analyzer = new ResourcesAnalyzer(manager.Resolver);
/// manager.RegisterPlugin(analyzer.BundleDownloadPlugin);
/// manager.RegisterPlugin(analyzer.AssetUnpackPlugin);
/// ... load everything ...
/// Console.Write(analyzer.GetReport());
/// </code></example>
public sealed class ResourcesAnalyzer
{
    /// <summary>
    /// Turns the ids that the plugins receive into files; an id it can't resolve makes the plugin
    /// call throw.
    /// </summary>
    private readonly IResourceResolver _resolver;
    /// <summary>
    /// Entries are added when a download starts and are never removed, which keeps the order
    /// numbers unique.
    /// </summary>
    private readonly Dictionary<long, BundleEntry> _bundleEntries = [];

    public ResourcesAnalyzer(IResourceResolver resolver)
    {
        _resolver = resolver;
        BundleDownloadPlugin = new DownloadWatch(this);
        AssetUnpackPlugin = new UnpackWatch(this);
    }

    public IBundleDownloadPlugin BundleDownloadPlugin { get; }

    public IAssetUnpackPlugin AssetUnpackPlugin { get; }

    /// <summary>Returns a table of all bundles and assets in load order, with times in milliseconds, or -1 for unfinished loads.</summary>
    public string GetReport()
    {
        // A dictionary guarantees no order of its values, so the rows are sorted by the number
        // given at the start of each load.
        var bundles = _bundleEntries.Values.OrderBy(static bundle => bundle.Order).ToArray();
        var report = new StringBuilder();
        report.AppendLine("===BUNDLES===").AppendLine("Order|FileId|Hash|Size|DownloadTime|TotalUnpackTime|IsUncompressed|IsSuccess");
        foreach (var bundle in bundles)
        {
            var file = bundle.File;
            var unpacking = bundle.Assets.Sum(static asset => asset.Time.Milliseconds);
            report.AppendLine(
                $"{bundle.Order}|{file.FileId}|{file.Hash}|{file.Size}|{bundle.Time.Milliseconds}|{unpacking}|{file.IsUncompressed}|{bundle.Time.IsSuccess}");
        }
        report.AppendLine().AppendLine("===ASSETS===").AppendLine("FileId|ResourceId|AssetName|UnpackTime|IsSuccess");
        foreach (var bundle in bundles)
        {
            // Assets need no sorting, since the list keeps them in the order in which their
            // unpacking started.
            foreach (var (file, time) in bundle.Assets)
                report.AppendLine($"{file.FileId}|{file.ResourceId}|{file.AssetName}|{time.Milliseconds}|{time.IsSuccess}");
        }
        return report.ToString();
    }

    private BundleEntry GetBundle(long id) =>
        _bundleEntries.GetValueOrDefault(id) ?? throw new InvalidOperationException($"Bundle load was not started! Id: {id}");

    /// <summary>
    /// Finds an asset's entry by way of the physical file that contains it, so it also throws if
    /// that bundle was never started.
    /// </summary>
    private (LogicalFile File, BundleEntry Bundle) FindAsset(string resourceId) => _resolver.TryResolveResource(resourceId, out var resource)
        ? (resource.LogicalFile, GetBundle(resource.PhysicalFile.FileId))
        : throw new InvalidOperationException($"Unable to resolve resource! Id: {resourceId}");

    /// <summary>
    /// Has to be a class: the entries and tuples hold references to it, so completing it later is
    /// visible in the report.
    /// </summary>
    private sealed class Span
    {
        private readonly DateTime _start = DateTime.UtcNow;
        private DateTime? _end;

        public bool IsSuccess { get; private set; }

        /// <summary>
        /// For example, a start at 10:00:00.000 and an end at 10:00:00.250 give 250.
        /// </summary>
        public double Milliseconds => _end is { } end ? (end - _start).TotalMilliseconds : -1d;

        public void Complete(bool isSuccess) => (_end, IsSuccess) = (DateTime.UtcNow, isSuccess);
    }

    private sealed record BundleEntry(int Order, PhysicalFile File, Span Time)
    {
        public List<(LogicalFile File, Span Time)> Assets { get; } = [];
    }

    private sealed class DownloadWatch(ResourcesAnalyzer analyzer) : IBundleDownloadPlugin
    {
        public ResourceManagerPluginType Type => ResourceManagerPluginType.BundleDownload;

        public void OnDownloadStart(long bundleId)
        {
            if (analyzer._bundleEntries.ContainsKey(bundleId))
                throw new InvalidOperationException($"Bundle load is started twice! Id: {bundleId}");
            if (!analyzer._resolver.TryResolveFile(bundleId, out var file))
                throw new InvalidOperationException($"Unable to resolve bundle! Id: {bundleId}");
            // The count before adding is the order number: the first bundle gets 0, the next one
            // 1.
            analyzer._bundleEntries.Add(bundleId, new BundleEntry(analyzer._bundleEntries.Count, file, new Span()));
        }

        public void OnDownloadCompleted(long bundleId, bool isSuccess) => analyzer.GetBundle(bundleId).Time.Complete(isSuccess);
    }

    private sealed class UnpackWatch(ResourcesAnalyzer analyzer) : IAssetUnpackPlugin
    {
        public ResourceManagerPluginType Type => ResourceManagerPluginType.AssetUnpack;

        public void OnUnpackStart(string resourceId)
        {
            var (file, bundle) = analyzer.FindAsset(resourceId);
            if (bundle.Assets.Exists(asset => asset.File.ResourceId == resourceId))
                throw new InvalidOperationException($"Asset was already added. Id: {resourceId}");
            // The clock starts as the span is created, after the lookups, so these aren't part of
            // the measured time.
            bundle.Assets.Add((file, new Span()));
        }

        public void OnUnpackCompleted(string resourceId, bool isSuccess)
        {
            var (_, bundle) = analyzer.FindAsset(resourceId);
            var index = bundle.Assets.FindIndex(asset => asset.File.ResourceId == resourceId);
            if (index < 0)
                throw new InvalidOperationException($"Asset was not started. Id: {resourceId}");
            bundle.Assets[index].Time.Complete(isSuccess);
        }
    }
}
