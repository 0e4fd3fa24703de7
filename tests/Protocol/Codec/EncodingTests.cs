using Game.Common.Base;
using Game.Common.Entities.Badges;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;
using Writer = Game.Common.Protocol.PlayerProto.Writer;

namespace Protocol.Tests.Codec;

public class EncodingTests
{
    public static TheoryData<string, Action<Writer>> Values => new()
    {
        { "7F", static writer => writer.Write(127) },
        { "D1 00 80", static writer => writer.Write(128) },
        { "D1 00 C8", static writer => writer.Write(200) },
        { "E0", static writer => writer.Write(-32) },
        { "D0 DF", static writer => writer.Write(-33) },
        { "D2 00 01 00 00", static writer => writer.Write(65536) },
        { "D0 80", static writer => writer.Write(sbyte.MinValue) },
        { "D1 FF 7F", static writer => writer.Write((short)-129) },
        { "D2 80 00 00 00", static writer => writer.Write((long)int.MinValue) },
        { "D3 00 00 00 00 80 00 00 00", static writer => writer.Write(2147483648L) },
        { "D3 80 00 00 00 00 00 00 00", static writer => writer.Write(long.MinValue) },
        { "7F", static writer => writer.Write(127u) },
        { "CC C8", static writer => writer.Write((byte)200) },
        { "CD 01 00", static writer => writer.Write(256u) },
        { "CE 00 01 00 00", static writer => writer.Write(65536u) },
        { "CE FF FF FF FF", static writer => writer.Write((ulong)uint.MaxValue) },
        { "CF FF FF FF FF FF FF FF FF", static writer => writer.Write(ulong.MaxValue) },
        { "CA 3F 80 00 00", static writer => writer.Write(1f) },
        { "CB 3F F0 00 00 00 00 00 00", static writer => writer.Write(1d) },
        { "C3", static writer => writer.Write(true) },
        { "C2", static writer => writer.Write(false) },
        { "C0", static writer => writer.Write((string?)null) },
        { "A0", static writer => writer.Write("") },
        { "A4 C3 A4 C3 B6", static writer => writer.Write("äö") },
        { "C4 03 01 03 06", static writer => writer.Write(new byte[] { 1, 3, 6 }) },
        { "C0", static writer => writer.Write((byte[]?)null) },
        { "C5 01 00", static writer => writer.WriteBinHeader(256) },
        { "C6 00 01 00 00", static writer => writer.WriteBinHeader(65536) },
        { "9F", static writer => writer.WriteArrayHeader(15) },
        { "DC 00 10", static writer => writer.WriteArrayHeader(16) },
        { "DD 00 01 00 00", static writer => writer.WriteArrayHeader(65536) },
        { "8F", static writer => writer.WriteMapHeader(15) },
        { "DE 00 10", static writer => writer.WriteMapHeader(16) },
        { "DF 00 01 00 00", static writer => writer.WriteMapHeader(65536) },
        { "D7 02 00 00 00 00 00 98 96 80", static writer => writer.Write(TimeSpan.FromSeconds(1)) },
        { "D7 01 00 00 00 00 00 00 00 01", static writer => writer.Write(new DateTime(1)) },
        { "92 CA 3F 80 00 00 CA 40 00 00 00", static writer => writer.Write(new Vector2(1f, 2f)) },
        { "94 CA 3F 80 00 00 CA 40 00 00 00 CA 40 40 00 00 CA 40 80 00 00", static writer => writer.Write(new Rect(1f, 2f, 3f, 4f)) },
        { "C0", static writer => UserBadgesEntry.WriteProto(writer, null) },
        {
            "96 01 02 03 04 05 06",
            static writer => UserBadgesEntry.WriteProto(writer, new()
            {
                Flags = (UserBadgesFlags)1,
                TopLeagueCount = 2,
                KroblePassCount = 3,
                VipMonthsCount = 4,
                KillAssistCount = 5,
                ChampionCount = 6,
            })
        },
        {
            "91 92 92 CA 00 00 00 00 CA 00 00 00 00 92 CA 3F 80 00 00 CA 00 00 00 00",
            static writer => writer.Write(new Polygon([default, new Vector2(1f, 0f)]))
        },
        { "92 01 D1 00 C8", static writer => writer.Write(new IntegerInterval { Min = 1, Max = 200 }) },
        { "D4 09 05", static writer => Block(writer, 1) },
        { "C7 03 09 05 05 05", static writer => Block(writer, 3) },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void ValuesUseTheShortestEncodingOfTheirType(string bytes, Action<Writer> write) => Assert.Equal(Bytes(bytes), Write(write));

    [Theory]
    [InlineData(16, "D8 09")]
    [InlineData(17, "C7 11 09")]
    [InlineData(300, "C8 01 2C 09")]
    [InlineData(70000, "C9 00 01 11 70 09")]
    public void ExtensionBlocksGetAHeaderForTheirSize(int size, string header)
    {
        var written = Write(writer => Block(writer, size));
        Assert.Equal([.. Bytes(header), .. Enumerable.Repeat((byte)5, size)], written);

        var nested = Write(writer =>
        {
            writer.BeginExtendedType();
            Block(writer, size);
            writer.EndExtendedType(8);
        });
        Assert.Equal(written, nested[^written.Length..]);
    }

    [Theory]
    [InlineData("31", "D9 20")]
    [InlineData("255", "D9 FF")]
    [InlineData("256", "DA 01 00")]
    [InlineData("65536", "DB 00 01 00 00")]
    public void LongStringsHaveLongerHeaders(string length, string header)
    {
        var text = new string('x', int.Parse(length) + (length == "31" ? 1 : 0));
        Assert.Equal(Bytes(header), Write(writer => writer.Write(text))[..Bytes(header).Length]);
    }

    [Fact]
    public void EndingAMissingOrEmptyBlockThrows()
    {
        var writer = new Writer(new BufferStream(0));
        Assert.Equal("Unknown extended type block", Assert.Throws<InvalidOperationException>(() => writer.EndExtendedType(1)).Message);
        writer.BeginExtendedType();
        Assert.Equal(
            "Empty extended type block or broken write sequence",
            Assert.Throws<InvalidOperationException>(() => writer.EndExtendedType(1)).Message);
    }

    public static TheoryData<string, Func<PlayerProto.Reader, object?>, object?> Accepted => new()
    {
        { "CC FF", static reader => reader.Read4ByteSignedInteger(), 255 },
        { "D0 FF", static reader => reader.Read4ByteSignedInteger(), -1 },
        { "CE FF FF FF FF", static reader => reader.Read4ByteSignedInteger(), -1 },
        { "CC C8", static reader => reader.Read1ByteSignedInteger(), (sbyte)-56 },
        { "D2 FF FF FF FF", static reader => reader.Read8ByteSignedInteger(), -1L },
        { "DB 00 00 00 01 07", static reader => reader.ReadBin()![0], (byte)7 },
        { "DF 00 00 00 02", static reader => reader.ReadCollectionHeader(out _, out var isMap) + (isMap ? 10 : 0), 12 },
        { "93", static reader => reader.TestIsNull() ? -1 : reader.ReadCollectionHeader(out _, out _), 3 },
    };

    [Theory]
    [MemberData(nameof(Accepted))]
    public void ReaderAcceptsOtherEncodings(string bytes, Func<PlayerProto.Reader, object?> read, object? value) =>
        Assert.Equal(value, read(Reader(bytes)));

    public static TheoryData<string, Action<PlayerProto.Reader>, string> Refused => new()
    {
        { "CF 00 00 00 00 00 00 00 00", static reader => reader.Read4ByteSignedInteger(), "Unexpected code 0xcf at 1" },
        { "E5", static reader => reader.Read4ByteUnsignedInteger(), "Unexpected code 0x2 at 1" },
        { "", static reader => reader.ReadString(), "Unexpected code 0xff at 0" },
        { "", static reader => reader.TestIsNull(), "Unexpected code 0xff at 0" },
        { "C1", static reader => reader.TestIsNull(), "Unexpected code 0x0 at 1" },
        { "DA 00", static reader => reader.ReadString(), "Unexpected end of stream at position 2" },
        { "A5 41", static reader => reader.ReadString(), "Unexpected end of stream at position 2" },
        { "D9 01 41", static reader => reader.ReadBin(), "Unexpected code 0xd9 at 1" },
        { "CB", static reader => reader.ReadFloat32(), "Unexpected code 0xcb at 1" },
        { "D7 02", static reader => reader.ReadDateTime(), "Got unexpected extended type code 2 for 'DateTime'" },
        { "D6 01 00 00 00 00", static reader => reader.ReadDateTime(), "Got unexpected extended type length 4 for 'DateTime'" },
        {
            "95 01 01 01 01 01", static reader => UserBadgesEntry.ReadProto(reader),
            "Expected 6 items, got 5 while reading entity 'Game.Common.Entities.Badges.UserBadgesEntry'"
        },
        { "86", static reader => UserBadgesEntry.ReadProto(reader), "Map serialization type is not supported" },
        { "C0", static reader => reader.ReadRect(), "Unexpected code 0xc0 at 1" },
        { "D4 28 00", static reader => PlayerMessage.ReadProto(reader), "Got unexpected extended type code 40 for 'Game.Common.Protocol.PlayerMessage'" },
        {
            "D4 28 00", static reader => NetEventDtoBase.ReadProto(reader),
            "Got unexpected extended type code 40 for 'Game.Common.Fight.Generated.NetEventDtoBase'"
        },
    };

    [Theory]
    [MemberData(nameof(Refused))]
    public void InvalidInputThrowsWithTheCodeAndPosition(string bytes, Action<PlayerProto.Reader> read, string message) =>
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => read(Reader(bytes))).Message);

    private static PlayerProto.Reader Reader(string bytes) => new(new BufferStream(Bytes(bytes)));

    private static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    private static void Block(Writer writer, int size)
    {
        writer.BeginExtendedType();
        for (var i = 0; i < size; i++)
            writer.Write(5);
        writer.EndExtendedType(9);
    }

    private static byte[] Write(Action<Writer> write)
    {
        var writer = new Writer(new BufferStream(0));
        write(writer);
        return writer.Stream.ToArray();
    }
}
