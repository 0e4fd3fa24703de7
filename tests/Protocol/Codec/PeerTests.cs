using System.Buffers;
using Game.Common.Protocol;
using MessagePack;
using Protocol.Tests.Messages;

namespace Protocol.Tests.Codec;

/// <summary>Reads our output with the MessagePack package, and its output with our reader.</summary>
public class PeerTests
{
    [Fact]
    public void MessagesSurviveARoundTripThroughTheMessagePackPackage()
    {
        var random = new Random(1);
        foreach (var type in PlayerMessage.Children)
        {
            foreach (var content in new[] { Filler.Content.Full, Filler.Content.Empty, Filler.Content.Gaps })
            {
                var message = (PlayerMessage)Filler.Fill(type, content, random)!;
                var rewritten = Rewrite(Proto.ToBytes(message));
                Assert.Equal(Filler.Dump(message), Filler.Dump(Proto.FromBytes<PlayerMessage>(rewritten)));
            }
        }
    }

    [Fact]
    public void LongValuesAndTimesSurviveARoundTripThroughThePackage()
    {
        var writer = new PlayerProto.Writer(new BufferStream(0));
        var text = new string('ж', 40_000);
        writer.Write(text);
        writer.Write(new byte[300]);
        writer.Write(TimeSpan.MinValue);

        var bytes = Rewrite(writer.Stream.ToArray());
        Assert.Equal(writer.Stream.ToArray(), bytes);
        var reader = new PlayerProto.Reader(new BufferStream(bytes));
        Assert.Equal(text, reader.ReadString());
        Assert.Equal(300, reader.ReadBin()!.Length);
        Assert.Equal(TimeSpan.MinValue, reader.ReadTimeSpan());
    }

    /// <summary>Reads each value with the package, also within blocks, and writes it in the encoding that the package prefers.</summary>
    private static byte[] Rewrite(ReadOnlyMemory<byte> bytes)
    {
        var buffer = new ArrayBufferWriter<byte>();
        var reader = new MessagePackReader(bytes);
        var writer = new MessagePackWriter(buffer);
        while (!reader.End)
            Rewrite(ref reader, ref writer);
        writer.Flush();
        return buffer.WrittenSpan.ToArray();
    }

    private static void Rewrite(ref MessagePackReader reader, ref MessagePackWriter writer)
    {
        var count = 0;
        switch (reader.NextMessagePackType)
        {
            case MessagePackType.Integer when reader.NextCode == MessagePackCode.UInt64:
                writer.Write(reader.ReadUInt64());
                break;
            case MessagePackType.Integer:
                writer.Write(reader.ReadInt64());
                break;
            case MessagePackType.Boolean:
                writer.Write(reader.ReadBoolean());
                break;
            case MessagePackType.Float when reader.NextCode == MessagePackCode.Float32:
                writer.Write(reader.ReadSingle());
                break;
            case MessagePackType.Float:
                writer.Write(reader.ReadDouble());
                break;
            case MessagePackType.String:
                writer.Write(reader.ReadString());
                break;
            case MessagePackType.Binary:
                writer.Write(reader.ReadBytes()!.Value);
                break;
            case MessagePackType.Array:
                writer.WriteArrayHeader(count = reader.ReadArrayHeader());
                break;
            case MessagePackType.Map:
                writer.WriteMapHeader(count = reader.ReadMapHeader());
                count *= 2;
                break;
            case MessagePackType.Extension:
                var block = reader.ReadExtensionFormat();
                var isTime = block.TypeCode is 1 or 2;
                writer.WriteExtensionFormat(new ExtensionResult(block.TypeCode, isTime ? block.Data.ToArray() : Rewrite(block.Data.ToArray())));
                break;
            default:
                reader.ReadNil();
                writer.WriteNil();
                break;
        }
        for (; count > 0; count--)
            Rewrite(ref reader, ref writer);
    }
}
