using Game.Common.Protocol;
using MessagePack;

namespace Protocol.Tests.Codec;

/// <summary>Reads what the MessagePack package writes, and lets it read ours.</summary>
public class PeerTests
{
    [Fact]
    public void ThePackageReadsWhatWeWrite()
    {
        var writer = new PlayerProto.Writer(new BufferStream(0));
        long[] integers = [0, 127, 128, -32, -33, 40000, -40000, int.MaxValue, long.MinValue];
        writer.WriteArrayHeader(integers.Length + 5);
        foreach (var value in integers)
            writer.Write(value);
        writer.Write("Привет");
        writer.Write(new byte[300]);
        writer.WriteMapHeader(1);
        writer.Write(3);
        writer.Write(2.5);
        writer.Write(true);
        writer.BeginExtendedType();
        writer.Write("body");
        writer.EndExtendedType(30);

        var reader = new MessagePackReader(writer.Stream.ToArray());
        Assert.Equal(integers.Length + 5, reader.ReadArrayHeader());
        foreach (var value in integers)
            Assert.Equal(value, reader.ReadInt64());
        Assert.Equal("Привет", reader.ReadString());
        Assert.Equal(300, reader.ReadBytes()!.Value.Length);
        Assert.Equal(1, reader.ReadMapHeader());
        Assert.Equal(3, reader.ReadInt32());
        Assert.Equal(2.5, reader.ReadDouble());
        Assert.True(reader.ReadBoolean());
        var block = reader.ReadExtensionFormat();
        Assert.Equal((30, 5), (block.TypeCode, (int)block.Data.Length));
        Assert.True(reader.End);
    }

    [Fact]
    public void WeReadWhatThePackageWrites()
    {
        var buffer = new System.Buffers.ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(buffer);
        int[] integers = [0, 127, 200, -1, -33, 40000, 70000, -70000];
        writer.WriteArrayHeader(integers.Length);
        foreach (var value in integers)
            writer.Write(value);
        writer.Write("Привет");
        writer.Write(1.5f);
        writer.WriteNil();
        writer.WriteExtensionFormat(new ExtensionResult(2, new byte[8]));
        writer.Flush();

        var reader = new PlayerProto.Reader(new BufferStream(buffer.WrittenSpan.ToArray()));
        Assert.Equal(integers.Length, reader.ReadCollectionHeader(out _, out _));
        foreach (var value in integers)
            Assert.Equal(value, reader.Read4ByteSignedInteger());
        Assert.Equal("Привет", reader.ReadString());
        Assert.Equal(1.5f, reader.ReadFloat32());
        Assert.True(reader.TestIsNull());
        Assert.Equal(TimeSpan.Zero, reader.ReadTimeSpan());
    }
}
