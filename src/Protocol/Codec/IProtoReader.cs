namespace Game.Common.Protocol;

/// <summary>A reader over an exchangeable stream, as the formatters pool it.</summary>
public interface IProtoReader
{
    BufferStream Stream { get; }
}

/// <summary>A writer over an exchangeable stream, as the formatters pool it.</summary>
public interface IProtoWriter
{
    BufferStream Stream { get; }
}
