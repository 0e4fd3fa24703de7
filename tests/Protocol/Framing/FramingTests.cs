using Game.Common.Definitions.Models.Inventory;
using Game.Common.Protocol;

namespace Protocol.Tests.Framing;

public class FramingTests
{
    private readonly PlayerMessageProtoFormatter _formatter = new();

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(9)]
    [InlineData(1000)]
    public void MessagesAreReadFromChunksOfAnySize(int size)
    {
        byte[] stream = [.. Packet(1), .. Packet(2), .. Packet(3)];
        var latencies = new List<int>();
        foreach (var chunk in stream.Chunk(size))
            latencies.AddRange(_formatter.ReadMessages(chunk).Select(static read => ((PlayerMessage.PingDtoA2A)read.Message!).Latency));
        Assert.Equal([1, 2, 3], latencies);
    }

    [Fact]
    public void PacketStartsWithMagicLengthAndChecksum()
    {
        var packet = _formatter.Format(null);
        Assert.Equal("515A010000C100C100C0", Convert.ToHexString(packet));
        var (code, message) = Assert.Single(_formatter.ReadMessages(packet));
        Assert.Equal(PlayerMessage.Type.Undefined, code);
        Assert.Null(message);
    }

    /// <summary>Messages that weren't given back must not be reused, because several can wait to be processed.</summary>
    [Fact]
    public void OnlyMessagesThatWereGivenBackAreReused()
    {
        var (first, second) = (Read(1, 2), Read(3, 4));
        Assert.NotSame(first, second);
        Assert.Equal([1, 2], first.Events);
        first.GiveBack();
        var third = Read(5, 6, 7);
        Assert.Same(first, third);
        Assert.Equal([5, 6, 7], third.Events);
        Assert.Equal([3, 4], second.Events);

        // A reused message must not keep the request for a full snapshot.
        ReadOther(new() { IsReadyForState = true, NetControllersEventDtos = [] }).GiveBack();
        Assert.False(ReadOther(new() { NetControllersEventDtos = [] }).IsReadyForState);

        PlayerMessage.ReadyMsg ReadOther(PlayerMessage.ReadyMsg message) =>
            (PlayerMessage.ReadyMsg)Assert.Single(_formatter.ReadMessages(_formatter.Format(message))).Message!;

        PlayerMessage.EventsMsg Read(params byte[] events)
        {
            var packet = _formatter.FormatRented(new PlayerMessage.EventsMsg { Events = events });
            return (PlayerMessage.EventsMsg)Assert.Single(_formatter.ReadMessages(packet)).Message!;
        }
    }

    [Fact]
    public void InvalidPacketThrowsAndResetStartsANewStream()
    {
        var bad = Packet(1);
        bad[^1] ^= 1;
        var text = Assert.Throws<InvalidDataException>(() => _formatter.ReadMessages(bad)).Message;
        Assert.StartsWith("Wrong packet checksum (", text, StringComparison.Ordinal);

        _formatter.ReadMessages("QZ"u8);
        _formatter.Reset();
        Assert.Single(_formatter.ReadMessages(Packet(1)));
        Assert.Equal("Wrong packet magic", Assert.Throws<InvalidDataException>(() => _formatter.ReadMessages("QX1234567"u8)).Message);
    }

    [Fact]
    public void EmptyPacketsAreAllowedAndTheirChecksumIsVerified()
    {
        ReadOnlySpan<byte> stream = [0x51, 0x5A, 0, 0, 0, 1, 0, 0, 0, 0x51, 0x5A, 0, 0, 0, 0, 0, 0, 1];
        var protocol = new PrefixedProtocol();
        Assert.True(protocol.TryRead(ref stream, out var payload));
        Assert.Equal(0, payload.Count);
        var second = stream.ToArray();
        Assert.Equal("Wrong packet checksum (01000000 != 00000001): 0 bytes", Assert.Throws<InvalidDataException>(() => Read(second)).Message);

        void Read(ReadOnlySpan<byte> chunk) => protocol.TryRead(ref chunk, out _);
    }

    [Fact]
    public void TokensDoNotAppearInTextsAndExceptions()
    {
        var message = new PlayerMessage.AuthC2S { Token = "secret" };
        Assert.Equal("Type: Unknown DId: ***]", message.ToString());
        var packet = _formatter.Format(message);
        packet[5] ^= 1;
        var text = Assert.Throws<InvalidDataException>(() => _formatter.ReadMessages(packet)).Message;
        Assert.DoesNotContain(Convert.ToHexStringLower("secret"u8), text, StringComparison.OrdinalIgnoreCase);
    }

    [Fact]
    public void LargestPayloadIsReadAndALargerOneThrows()
    {
        var packet = new byte[PrefixedProtocol.PrefixLength + 0xFFFFFF];
        packet[^1] = 7;
        PrefixedProtocol.Write(packet);
        ReadOnlySpan<byte> chunk = packet;
        Assert.True(new PrefixedProtocol().TryRead(ref chunk, out var payload));
        Assert.Equal(0xFFFFFF, payload.Count);
        Assert.Equal(7, payload[^1]);
        Assert.Equal("value", Assert.Throws<ArgumentOutOfRangeException>(() => PrefixedProtocol.Write(new byte[packet.Length + 1])).ParamName);
    }

    [Fact]
    public void AnnouncedLengthAllocatesNoMemoryBeforeTheDataArrives()
    {
        var protocol = new PrefixedProtocol();
        ReadOnlySpan<byte> chunk = [(byte)'Q', (byte)'Z', 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 1, 2, 3];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Assert.False(protocol.TryRead(ref chunk, out _));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 100_000);
    }

    public static TheoryData<MessageSource, PlayerMessage, bool> Senders => new()
    {
        { MessageSource.Client, new PlayerMessage.ReadyMsg(), true },
        { MessageSource.Client, new PlayerMessage.AuthC2S(), true },
        { MessageSource.Client, new PlayerMessage.ClientIdentityC2F(), true },
        { MessageSource.Client, new PlayerMessage.PingDtoA2A(), true },
        { MessageSource.Client, new PlayerMessage.StateMsg(), false },
        { MessageSource.Client, new PlayerMessage.GetProfileS2C(), false },
        { MessageSource.Server, new PlayerMessage.StateMsg(), true },
        { MessageSource.Server, new PlayerMessage.MatchResultsS2C(), true },
        { MessageSource.Server, new PlayerMessage.ServerErrorF2C(), true },
        { MessageSource.Server, new PlayerMessage.PingDtoA2A(), true },
        { MessageSource.Server, new PlayerMessage.ReadyMsg(), false },
        { MessageSource.Server, new PlayerMessage.AuthC2S(), false },
        // All these keys collide in a hash table: a few hundred are harmless, but ten thousand take seconds.
        { MessageSource.Client, SelectItems(200), true },
        { MessageSource.Client, SelectItems(10_000), false },
        { MessageSource.Client, new PlayerMessage.AuthC2S { Token = new string('x', 0x40000) }, false },
    };

    [Theory]
    [MemberData(nameof(Senders))]
    public void MessagesThatTheOtherSideMustNotSendAreRejected(MessageSource source, PlayerMessage message, bool isRead)
    {
        var formatter = new PlayerMessageProtoFormatter(source);
        var packet = _formatter.Format(message);
        if (isRead)
            Assert.IsType(message.GetType(), Assert.Single(formatter.ReadMessages(packet)).Message);
        else
            Assert.Throws<InvalidDataException>(() => formatter.ReadMessages(packet));
    }

    private static PlayerMessage.SelectInventoryC2S SelectItems(int count) =>
        new() { SelectedItems = Enumerable.Range(1, count).ToDictionary(i => (InventoryItemType)(i * 62_851), static i => i) };

    private byte[] Packet(int latency) => _formatter.Format(new PlayerMessage.PingDtoA2A { Latency = latency });
}
