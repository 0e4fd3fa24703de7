using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Protocol;

namespace Game.Server.Definitions;

/// <summary>The compiled game design: the definitions that clients load, too, and those that only the server's code needs.</summary>
public sealed record GameContent(DefinitionsDto Definitions, HostTable Host)
{
    /// <summary>The file that clients load as well.</summary>
    public const string DefinitionsFile = "definitions.bin";

    /// <summary>The texts by language and key, in the format that clients load. Only the compiler writes this file.</summary>
    public const string TextsFile = "LocaleStrings.json";

    private const string HostFile = "host.bin";

    /// <summary>All files of a compiled design.</summary>
    public static IReadOnlyList<string> Files { get; } = [DefinitionsFile, HostFile, TextsFile];

    public static GameContent Load(string folder) => new(
        new DefinitionsProtoFormatter().ReadDefinitions(File.ReadAllBytes(Path.Combine(folder, DefinitionsFile)))
            ?? throw new InvalidDataException($"{DefinitionsFile} is empty"),
        Proto.FromBytes<HostTable>(File.ReadAllBytes(Path.Combine(folder, HostFile)))
            ?? throw new InvalidDataException($"{HostFile} is empty"));

    public void Save(string folder)
    {
        File.WriteAllBytes(Path.Combine(folder, DefinitionsFile), new DefinitionsProtoFormatter().Format(Definitions));
        File.WriteAllBytes(Path.Combine(folder, HostFile), Proto.ToBytes(Host));
    }
}
