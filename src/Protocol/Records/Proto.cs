namespace Game.Common.Protocol;

/// <summary>Converts single records to bytes and back, without a message around them.</summary>
public static class Proto
{
    public static byte[] ToBytes<T>(T? value)
        where T : IProtoRecord<T>
    {
        var writer = new PlayerProto.Writer(new BufferStream(0));
        T.WriteProto(writer, value);
        return writer.Stream.ToArray();
    }

    public static T? FromBytes<T>(byte[] bytes)
        where T : IProtoRecord<T> => T.ReadProto(new PlayerProto.Reader(new BufferStream(bytes)));
}
