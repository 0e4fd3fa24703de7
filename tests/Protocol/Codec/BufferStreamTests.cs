using Game.Common.Protocol;

namespace Protocol.Tests.Codec;

public class BufferStreamTests
{
    [Fact]
    public void GapBetweenTheEndAndALaterWriteIsCleared()
    {
        var stream = new BufferStream([1, 2, 3, 4, 5, 6, 7, 8]);
        stream.SetLength(2);
        stream.Position = 5;
        stream.WriteByte(9);
        Assert.Equal([1, 2, 0, 0, 0, 9], stream.ToArray());
    }

    [Fact]
    public void StreamGrowsByDoublingAndWritesIntoTheGivenArray()
    {
        var stream = new BufferStream(0);
        stream.WriteByte(1);
        Assert.Equal(256, stream.GetBuffer().Length);
        stream.Write(new byte[256]);
        Assert.Equal(512, stream.GetBuffer().Length);

        byte[] buffer = [1, 2, 3];
        stream.SetBuffer(buffer);
        stream.WriteByte(7);
        Assert.Equal(7, buffer[0]);
        Assert.Equal(2, stream.Read(new byte[10], 0, 10));
        Assert.Equal(-1, stream.ReadByte());
        Assert.Equal(2, stream.Seek(-1, SeekOrigin.End));
        Assert.Equal("offset", Assert.Throws<ArgumentOutOfRangeException>(() => stream.Seek(-1, SeekOrigin.Begin)).ParamName);
    }
}
