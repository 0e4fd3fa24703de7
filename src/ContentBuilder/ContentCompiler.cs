using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Protocol;
using Game.Server.Definitions;

namespace ContentBuilder;

/// <summary>The game design as both sides load it.</summary>
public sealed record CompiledContent(DefinitionsDto Definitions, HostTable Host);

/// <summary>Turns the readable files of the game design into the data that the game loads.</summary>
public static class ContentCompiler
{
    private const string HostTableName = "Host";
    private const string DefinitionsFile = "definitions.bin";
    private const string HostFile = "host.bin";
    private const string StampFile = "content.stamp";

    /// <summary>Reads, checks and returns everything. Whatever is wrong is a <see cref="ContentException"/>.</summary>
    public static CompiledContent Compile(string folder)
    {
        var source = ContentSource.Read(folder);
        source.Tables.Remove(HostTableName, out var hostTable);
        var definitions = new DefinitionsDto();
        foreach (var (table, content) in source.Tables.ToArray())
            Fill(definitions, table, content!, source);
        definitions.Version = 1;
        definitions.Hash = Digest(folder);
        var host = hostTable is null
            ? throw new ContentException("The table \"Host\" with the game modes is missing")
            : Read<HostTable>(hostTable, source.Describe(HostTableName, hostTable));
        ContentChecks.Run(definitions, host);
        return new CompiledContent(definitions, host);
    }

    /// <summary>Compiles into a folder unless it holds the same content already, and loads what it holds.</summary>
    public static CompiledContent CompileTo(string folder, string output)
    {
        var stamp = $"{Digest(folder)} {typeof(ContentCompiler).Module.ModuleVersionId} {typeof(DefinitionsDto).Module.ModuleVersionId}";
        var stampPath = Path.Combine(output, StampFile);
        if (!File.Exists(stampPath) || File.ReadAllText(stampPath) != stamp)
        {
            var content = Compile(folder);
            Directory.CreateDirectory(output);
            File.Delete(stampPath);
            File.WriteAllBytes(Path.Combine(output, DefinitionsFile), new DefinitionsProtoFormatter().Format(content.Definitions));
            File.WriteAllBytes(Path.Combine(output, HostFile), Proto.ToBytes(content.Host));
            // Last, so that a half-written output is never taken for a whole one.
            File.WriteAllText(stampPath, stamp);
        }
        return new CompiledContent(
            new DefinitionsProtoFormatter().ReadDefinitions(File.ReadAllBytes(Path.Combine(output, DefinitionsFile)))!,
            Proto.FromBytes<HostTable>(File.ReadAllBytes(Path.Combine(output, HostFile)))!);
    }

    /// <summary>The folder with the content above the given one, where developers start the game from.</summary>
    public static string FindFolder(string start)
    {
        for (var folder = new DirectoryInfo(start); folder is not null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (File.Exists(Path.Combine(content, "modes.json")))
                return content;
        }
        throw new ContentException($"There is no content folder above {start}");
    }

    private static void Fill(DefinitionsDto definitions, string table, JsonNode content, ContentSource source)
    {
        var field = typeof(DefinitionsDto).GetField(table);
        if (field is null)
        {
            var row = content is JsonArray { Count: > 0 } rows ? rows[0]! : content;
            throw new ContentException($"{source.Describe(table, row)}: there is no table of this name");
        }
        if (content is not JsonArray items)
        {
            field.SetValue(definitions, Read(content, field.FieldType, source.Describe(table, content)));
            return;
        }
        var itemType = field.FieldType.GetElementType()!;
        var array = Array.CreateInstance(itemType, items.Count);
        for (var i = 0; i < items.Count; i++)
            array.SetValue(Read(items[i]!, itemType, source.Describe(table, items[i]!)), i);
        field.SetValue(definitions, array);
    }

    private static T Read<T>(JsonNode node, string place) => (T)Read(node, typeof(T), place);

    private static object Read(JsonNode node, Type type, string place)
    {
        try
        {
            return node.Deserialize(type, ContentJson.Options)!;
        }
        catch (JsonException exception)
        {
            throw new ContentException($"{place}: {exception.Message}", exception);
        }
    }

    private static string Digest(string folder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var path in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetRelativePath(folder, path)));
            hash.AppendData(File.ReadAllBytes(path));
        }
        return Convert.ToHexString(hash.GetHashAndReset())[..16];
    }
}
