using Game.Common.Definitions.Models;
using Game.Common.Protocol;

namespace Game.Common.Definitions;

public interface IDefinitionsProtoFormatter
{
    /// <summary>The whole definitions file; null when it holds nothing. A broken one is an exception.</summary>
    DefinitionsDto? ReadDefinitions(byte[] bytes);
}

/// <summary>The definitions file is one record: no prefix before it, and what follows it is not looked at.</summary>
public sealed class DefinitionsProtoFormatter : IDefinitionsProtoFormatter
{
    public DefinitionsDto? ReadDefinitions(byte[] bytes) => Proto.FromBytes<DefinitionsDto>(bytes);

    public byte[] Format(DefinitionsDto? dto) => Proto.ToBytes(dto);
}
