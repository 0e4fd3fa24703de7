using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Game.Server.Definitions;

namespace GameServer.Serving;

/// <summary>
/// What clients download, by address. It is a fixed table: what only the server may know lies in the same folder.
/// </summary>
internal sealed class ServedFiles
{
    private const string LogicalFiles = "logical_files.json";
    private const string PhysicalFiles = "physical_files.json";
    private const string BundlesFolder = "bundles";

    // Any fixed moment: with the time of writing in it, each start would make clients download everything anew.
    private static readonly DateTimeOffset ZipTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly Dictionary<string, byte[]> _contents = [];
    private readonly Dictionary<string, string> _bundles = [];

    /// <param name="folder">The compiled content.</param>
    public ServedFiles(string folder)
    {
        DefinitionsVersion = Add("/cdn/defs/data.raw", File.ReadAllBytes(Path.Combine(folder, GameContent.DefinitionsFile)));
        LocaleVersion = Add("/cdn/locale/data.zip", Zip((GameContent.TextsFile, File.ReadAllBytes(Path.Combine(folder, GameContent.TextsFile)))));
        ResourcesVersion = Add("/cdn/resources/data.zip", Zip((PhysicalFiles, ReadList(folder, PhysicalFiles)), (LogicalFiles, ReadList(folder, LogicalFiles))));

        var bundles = Path.Combine(folder, BundlesFolder);
        if (!Directory.Exists(bundles))
            return;
        foreach (var path in Directory.EnumerateFiles(bundles, "*", SearchOption.AllDirectories))
            _bundles.Add("/cdn/resources/" + Path.GetRelativePath(bundles, path).Replace('\\', '/'), path);
    }

    public int DefinitionsVersion { get; }

    public int LocaleVersion { get; }

    public int ResourcesVersion { get; }

    public byte[]? FindContent(string address) => _contents.GetValueOrDefault(address);

    /// <summary>The path of a bundle, which is too large to be kept.</summary>
    public string? FindBundle(string address) => _bundles.GetValueOrDefault(address);

    // Without bundles there is nothing to list.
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

    /// <summary>The version follows from the bytes. It is above 0, which clients take for "none yet".</summary>
    private int Add(string address, byte[] content)
    {
        _contents.Add(address, content);
        return Math.Max(1, BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(content)) & int.MaxValue);
    }
}
