/*
 * Groups the bundles that AssetCompiler has listed by pack name, and writes each group into an
 * archive of its own. A last archive holds the manifest, which maps bundle names to hashes, and a
 * version number derived from it. The compiler must have finished before, because both the list
 * and the bundles are read from its output folder.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Screens.Resources;

namespace ContentBuilder.Assets;

/// <summary>Writes bundles into the packs that are distributed with the game.</summary>
public static class PackWriter
{
    /// <param name="assets">The output folder of <see cref="AssetCompiler"/>.</param>
    /// <param name="folder">The folder for the packs.</param>
    /// <returns>The number of packs.</returns>
    public static int Write(string assets, string folder)
    {
        var files = JsonSerializer.Deserialize<PhysicalFile[]>(
            File.ReadAllBytes(Path.Combine(assets, AssetCompiler.PhysicalFiles)), JsonSerializerOptions.Web)!;
        Directory.CreateDirectory(folder);
        var packs = files.GroupBy(static file => file.PackName).ToArray();
        foreach (var pack in packs)
        {
            // The query is lazy: each bundle is read only when the archive asks for it, so they
            // aren't all loaded at once.
            Write(folder, pack.Key, pack.Select(file => (
                EmbeddedResourcesController.GetBundleName(file),
                File.ReadAllBytes(Path.Combine(assets, file.Platform, EmbeddedResourcesController.GetBundleName(file))))));
        }
        // Bundle names must be unique across all packs, or ToDictionary throws. The version takes
        // the first four bytes of the manifest's SHA-256 and clears the sign bit, so it is never
        // negative.
        var manifest = JsonSerializer.SerializeToUtf8Bytes(files.ToDictionary(EmbeddedResourcesController.GetBundleName, static file => file.Hash));
        // Changes when any bundle changes.
        var version = BitConverter.ToInt32(SHA256.HashData(manifest)) & int.MaxValue;
        Write(folder, EmbeddedResourcesController.VersionPackName,
        [
            (EmbeddedResourcesController.VersionFileName, JsonSerializer.SerializeToUtf8Bytes(version)),
            (AssetCompiler.Platform, manifest),
        ]);
        // Counts the version pack too.
        return packs.Length + 1;
    }

    private static void Write(string folder, string packName, IEnumerable<(string Name, byte[] Content)> files)
    {
        // File.Create empties an archive that exists already.
        using var archive = new ZipArchive(File.Create(EmbeddedResourcesController.GetArchive(folder, packName)), ZipArchiveMode.Create);
        foreach (var (name, content) in files)
        {
            // Bundles are already compressed.
            using var entry = archive.CreateEntry(EmbeddedResourcesController.BundlesPath + name, CompressionLevel.NoCompression).Open();
            entry.Write(content);
        }
    }
}
