namespace Game.Common.Protocol;

/// <summary>
/// Implemented by the build for each marked type. Both operations are called on the type that the value is declared as: the base
/// of a family writes an extension block, a class of the family its bare record.
/// </summary>
public interface IProtoRecord<TSelf>
{
    static abstract void WriteProto(PlayerProto.Writer writer, TSelf? value);

    static abstract TSelf? ReadProto(PlayerProto.Reader reader);
}

/// <summary>A value of a family, which knows its own subtype code. Implemented by the build.</summary>
public interface IProtoPolyMessage<out TCode>
    where TCode : struct, Enum
{
    TCode ClassType { get; }

    /// <summary>Writes the subtype code and the record without a block around them.</summary>
    void WriteInner(PlayerProto.Writer writer);

    /// <summary>Reads a record of this subtype, without its code, into this object; false for nil.</summary>
    bool ReadInner(PlayerProto.Reader reader);
}
