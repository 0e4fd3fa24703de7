using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Game.Server.Definitions;
using Screens.Resources;

namespace GameServer.Serving;

/// <summary>
/// The files that clients can download, by URL path. They are listed one by one, because the same folder has files that only the server may read.
/// </summary>
internal sealed class ServedFiles
{
    private const string LogicalFiles = "logical_files.json";
    private const string PhysicalFiles = "physical_files.json";
    private const string ResourcesFolder = "resources";

    // Any constant time. The current one would change the version, so that clients would download everything again after each start.
    private static readonly DateTimeOffset ZipTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly Dictionary<string, byte[]> _contents = [];
    private readonly Dictionary<(string Address, string Platform, string Locale), string> _bundles = [];

    /// <param name="folder">The compiled content.</param>
    public ServedFiles(string folder)
    {
        DefinitionsVersion = Add("/cdn/defs/data.raw", File.ReadAllBytes(Path.Combine(folder, GameContent.DefinitionsFile)));
        LocaleVersion = Add("/cdn/locale/data.zip", Zip((GameContent.TextsFile, File.ReadAllBytes(Path.Combine(folder, GameContent.TextsFile)))));
        var resources = Path.Combine(folder, ResourcesFolder);
        var catalogue = new JsonArray();
        // Only bundles in the catalogue are served, because the folder also contains files of the compiler.
        foreach (var bundle in JsonNode.Parse(ReadList(resources, PhysicalFiles))!.AsArray())
        {
            var url = Read("url");
            var locale = Read("locale");
            var path = Path.Combine(resources, Read("platform"), $"{url}.{locale}");
            // Bundles work on all systems, but clients only look for those of their own.
            foreach (var platform in Enum.GetValues<RuntimePlatform>().Select(ResourceResolver.GetName))
            {
                var build = bundle!.DeepClone();
                build["platform"] = platform;
                catalogue.Add(build);
                _bundles.Add(($"/cdn/resources/{url}", platform, locale), path);
            }

            string Read(string name) => bundle![name]!.GetValue<string>();
        }
        ResourcesVersion = Add(
            "/cdn/resources/data.zip",
            Zip((PhysicalFiles, JsonSerializer.SerializeToUtf8Bytes(catalogue)), (LogicalFiles, ReadList(resources, LogicalFiles))));
    }

    public int DefinitionsVersion { get; }

    public int LocaleVersion { get; }

    public int ResourcesVersion { get; }

    public byte[]? FindContent(string address) => _contents.GetValueOrDefault(address);

    /// <summary>Returns the path of a bundle, or null. Bundles are too large to keep in memory.</summary>
    public string? FindBundle(string address, string platform, string locale) => _bundles.GetValueOrDefault((address, platform, locale));

    // Without any bundles, the lists don't exist.
    private static byte[] ReadList(string folder, string name) =>
        Path.Combine(folder, name) is var path && File.Exists(path) ? File.ReadAllBytes(path) : Encoding.UTF8.GetBytes("[]");

    private static byte[] Zip(params ReadOnlySpan<(string Name, byte[] Content)> files)
    {
        using var stream = new MemoryStream();
        using (var archive = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (name, content) in files)
            {
                var entry = archive.CreateEntry(name);
                entry.LastWriteTime = ZipTime;
                using var target = entry.Open();
                target.Write(content);
            }
        }
        return stream.ToArray();
    }

    /// <summary>Adds a file and returns its version, which is a hash of its content. It is above 0, which means "none yet" to clients.</summary>
    private int Add(string address, byte[] content)
    {
        _contents.Add(address, content);
        return Math.Max(1, BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(content)) & int.MaxValue);
    }
}
