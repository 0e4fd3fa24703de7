namespace Game.Common.Protocol;

/// <summary>
/// Generated for each marked type. Both methods are called on the declared type of a value: the base of a family uses an extension block, a
/// class of the family only its record.
/// </summary>
public interface IProtoRecord<TSelf>
{
    static abstract void WriteProto(PlayerProto.Writer writer, TSelf? value);

    static abstract TSelf? ReadProto(PlayerProto.Reader reader);
}

/// <summary>A class of a family, with its subtype code. Generated.</summary>
public interface IProtoPolyMessage<out TCode>
    where TCode : struct, Enum
{
    TCode ClassType { get; }

    /// <summary>Writes the subtype code and the record, without an extension block.</summary>
    void WriteInner(PlayerProto.Writer writer);

    /// <summary>Reads a record of this subtype, without its code, into this object. Returns false for nil.</summary>
    bool ReadInner(PlayerProto.Reader reader);
}
