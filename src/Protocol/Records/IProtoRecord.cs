namespace Game.Common.Protocol;

/// <summary>Implemented by the build for each type marked with <see cref="ProtoRecordAttribute"/>.</summary>
public interface IProtoRecord<TSelf>
    where TSelf : IProtoRecord<TSelf>
{
    static abstract TSelf? ReadProto(PlayerProto.Reader reader);

    static abstract void WriteProto(PlayerProto.Writer writer, TSelf? value);
}

/// <summary>A value of a family, which knows its own subtype code.</summary>
public interface IProtoPolyMessage<out TCode>
    where TCode : struct, Enum
{
    TCode ClassType { get; }
}

/// <summary>Implemented by the build for each type marked with <see cref="ProtoFamilyAttribute"/>.</summary>
public interface IProtoFamily<TSelf>
    where TSelf : class, IProtoFamily<TSelf>
{
    static abstract byte FamilyCode { get; }

    static abstract int ReadSubtypeCode(PlayerProto.Reader reader);

    /// <summary>The subtype code and the record, without the block around them.</summary>
    void WriteInner(PlayerProto.Writer writer);
}
