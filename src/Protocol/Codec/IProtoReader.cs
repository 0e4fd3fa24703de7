namespace Game.Common.Protocol;

/// <summary>A reader whose stream can get another array, so that the reader can be pooled.</summary>
public interface IProtoReader
{
    BufferStream Stream { get; }
}

/// <summary>A writer whose stream can get another array, so that the writer can be pooled.</summary>
public interface IProtoWriter
{
    BufferStream Stream { get; }
}
