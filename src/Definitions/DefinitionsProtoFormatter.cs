using Game.Common.Definitions.Models;
using Game.Common.Protocol;

namespace Game.Common.Definitions;

public interface IDefinitionsProtoFormatter
{
    /// <summary>Reads a definitions file. Returns null if it contains nil, and throws if it is invalid.</summary>
    DefinitionsDto? ReadDefinitions(byte[] bytes);
}

/// <summary>The definitions file consists of one record without a prefix. Bytes after it are ignored.</summary>
public sealed class DefinitionsProtoFormatter : IDefinitionsProtoFormatter
{
    public DefinitionsDto? ReadDefinitions(byte[] bytes) => Proto.FromBytes<DefinitionsDto>(bytes);

    public byte[] Format(DefinitionsDto? dto) => Proto.ToBytes(dto);
}
