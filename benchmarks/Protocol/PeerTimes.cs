using System.Buffers;
using System.Buffers.Binary;
using MessagePack;
using MessagePack.Formatters;

namespace Benchmarks.Protocol;

/// <summary>Lets the MessagePack package read times in the format of this protocol.</summary>
internal sealed class PeerTimes : IMessagePackFormatter<DateTime>
{
    public void Serialize(ref MessagePackWriter writer, DateTime value, MessagePackSerializerOptions options) => throw new NotSupportedException();

    public DateTime Deserialize(ref MessagePackReader reader, MessagePackSerializerOptions options) =>
        new(BinaryPrimitives.ReadInt64BigEndian(reader.ReadExtensionFormat().Data.ToArray()));
}
