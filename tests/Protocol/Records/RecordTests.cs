/*
 * Compares records with their exact MessagePack bytes, so that a change of the format makes a test
 * fail. Read and Hex convert between records and hex text with spaces, and the tests write
 * samples, read them back or feed in malformed bytes. Records are arrays without member names, so
 * the number and order of members are part of the format. Full is shared by several tests and must
 * not be changed by them.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace Protocol.Tests.Records;

public class RecordTests
{
    /// <summary>
    /// Sorted and SortedMap are filled out of order to show the sorting. Numbers and Bin hold the
    /// same byte but are written differently.
    /// </summary>
    private static readonly Collections Full = new()
    {
        List = [1, -1, 300],
        Texts = ["a", null],
        Numbers = [200],
        Bin = [200],
        Sorted = [3, 1, 2],
        Map = new() { ["a"] = 1 },
        SortedMap = new() { [GameModeCode.CoopHotSpot] = [-200], [GameModeCode.BattleForKrobles] = [] },
        Set = [5],
    };

    [Fact]
    public void CollectionsAreWrittenAsArraysAndMapsInTheirOrder()
    {
        // 98 starts the record with 8 members. 93 01 FF D1 01 2C is [1, -1, 300], 91 CC C8 is the
        // list with 200, and C4 01 C8 the byte array with 200. In the sorted map, key 14 comes
        // before 65, although Full adds them the other way round.
        const string bytes = "98 93 01 FF D1 01 2C 92 A1 61 C0 91 CC C8 C4 01 C8 93 01 02 03 81 A1 61 01 82 14 90 65 91 D1 FF 38 91 05";
        Assert.Equal(bytes, Hex(Full));
        Assert.Equal(bytes, Hex(Read<Collections>(bytes)));

        // Empty collections must stay distinct from missing ones, which are sent as C0.
        const string empty = "98 90 90 90 C4 00 90 80 80 90";
        Assert.Equal(empty, Hex(Read<Collections>(empty)));
        Assert.NotNull(Read<Collections>(empty)!.Map);

        Assert.Equal("98 C0 C0 C0 C0 C0 C0 C0 C0", Hex(new Collections()));
        Assert.Null(Read<Collections>("98 C0 C0 C0 C0 C0 C0 C0 C0")!.Map);
        Assert.Equal("C0", Hex<Collections>(null));
        Assert.Null(Read<Collections>("C0"));
    }

    [Fact]
    public void MembersOfTheBaseClassComeFirstAndExcludedOnesAreNotSent()
    {
        // First, from the base class, is CC C8. Then come the pair 92 01 FF and the identifier as
        // one number, 0x10065, where 0x65 is the mode and the rest gives slot C1.
        const string bytes = "93 CC C8 92 01 FF D2 00 01 00 65";
        Assert.Equal(bytes, Hex(Mixed.Of(0x10065)));
        var read = Read<Mixed>(bytes)!;
        // Note isn't in the bytes and keeps the value of its initializer.
        Assert.Equal((200, (sbyte)1, -1L, "kept"), (read.First, read.Pair.Left, read.Pair.Right, read.Note));
        Assert.Equal((GameModeCode.CoopHotSpot, GameModeConfigSlot.C1), (read.Ident.Mode, read.Ident.Slot));
    }

    /// <summary>
    /// Huge sizes must fail right after the size is read: in 98 DD 7F FF FF FF, at position 6. A
    /// wrong kind of collection, a wrong number of members and a record sent as a map each have
    /// their own message.
    /// </summary>
    [Theory]
    [InlineData("98 81 01 02", "Expected Array collection while reading entity 'System.Collections.Generic.List<System.Int32>'")]
    [InlineData("98 90 80", "Expected Array collection while reading entity 'System.String[]'")]
    [InlineData("98 C0 C0 C0 C0 C0 90", "Expected Map collection while reading entity 'System.Collections.Generic.Dictionary<System.String, System.Int32>'")]
    [InlineData("98 DD 7F FF FF FF", "Unexpected end of stream at position 6")]
    [InlineData("98 DD FF FF FF FF", "Unexpected end of stream at position 6")]
    [InlineData("98 C0 C0 C0 C6 7F FF FF FF", "Unexpected end of stream at position 9")]
    [InlineData("98 C0 C0 C0 C0 C0 DF 40 00 00 00", "Unexpected end of stream at position 11")]
    [InlineData("97", "Expected 8 items, got 7 while reading entity 'Protocol.Tests.Records.Collections'")]
    [InlineData("88", "Map serialization type is not supported")]
    public void InvalidCollectionsThrowWithTheNameOfTheEntity(string bytes, string message) =>
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => Read<Collections>(bytes)).Message);

    /// <summary>
    /// In the first row the key A1 61 occurs twice, with the values 1 and 2. The whole message is
    /// compared, so the key can't slip into it.
    /// </summary>
    [Theory]
    [InlineData("98 C0 C0 C0 C0 C0 82 A1 61 01 A1 61 02 C0 C0", "Dictionary<System.String, System.Int32>")]
    [InlineData("98 C0 C0 C0 C0 C0 C0 82 14 90 14 90 C0", "SortedDictionary<Game.Common.Definitions.Models.GameModes.GameModeCode, System.Int16[]>")]
    public void DuplicateKeysThrowWithoutNamingTheKey(string bytes, string map) => Assert.Equal(
        $"Duplicate key while reading entity 'System.Collections.Generic.{map}'",
        Assert.Throws<ArgumentException>(() => Read<Collections>(bytes)).Message);

    [Fact]
    public void DeepCopySharesNoMutableState()
    {
        var copy = Full.DeepClone();
        Assert.Equal(Hex(Full), Hex(copy));
        // Each change hits another kind of storage. The last is an array inside a map, which a
        // copy of only the map would still share.
        copy.List!.Clear();
        copy.Texts![0] = "changed";
        copy.Bin![0] = 0;
        copy.SortedMap![GameModeCode.CoopHotSpot][0] = 0;
        Assert.NotEqual(Hex(Full), Hex(copy));
        Assert.Equal((3, "a", 200, -200), (Full.List!.Count, Full.Texts![0], Full.Bin![0], Full.SortedMap![GameModeCode.CoopHotSpot][0]));
        Assert.Null(new Collections().DeepClone().List);
    }

    /// <summary>
    /// C7 03 28 announces 3 bytes of type 28: the class code 04 and its content 91 C0. In the last
    /// row code 0E has no known class, so its content is skipped by size, while Code still becomes
    /// 14.
    /// </summary>
    [Theory]
    [InlineData("92 C7 03 28 04 91 C0 07", typeof(RoomExtendDescriptor.Meta), 4)]
    [InlineData("92 C0 07", null, 0)]
    [InlineData("92 C7 05 28 0E 93 01 02 03 07", null, 14)]
    public void MembersOfAnUnknownClassAreSkipped(string bytes, Type? type, int code)
    {
        // After is 7 only if the reader continues exactly behind the descriptor.
        var room = Read<Room>(bytes)!;
        Assert.Equal((type, code, 7), (room.Descriptor?.GetType(), (int)room.Code, room.After));
    }

    /// <summary>
    /// The size claims 2^31 - 1 bytes, but only three follow the type.
    /// </summary>
    [Fact]
    public void UnknownClassWithATooLargeSizeThrows() =>
        Assert.Throws<InvalidDataException>(() => Read<Room>("92 C9 7F FF FF FF 28 0E 93 01"));

    [Fact]
    public void FamiliesContainClassesOfOtherProjects()
    {
        // 0A is the class code and 94 starts four members, with SenderNodeId from the base class
        // first and D1 00 FA, which is 250, last. These are 8 bytes, which D7 announces, followed
        // by the type 46.
        const string inner = "0A 94 07 5A 03 D1 00 FA";
        var change = new HealthChanged { SenderNodeId = 7, PropertyTypeId = 90, PropertyId = 3, NewValue = 250 };
        Assert.Equal($"D7 46 {inner}", Hex<NetEventDtoBase>(change));
        Assert.Equal(250, Assert.IsType<HealthChanged>(Read<NetEventDtoBase>($"D7 46 {inner}")).NewValue);

        // The inner form lacks the header D7 46, and ReadInner returns the class code separately.
        var writer = new PlayerProto.Writer(new BufferStream(0));
        change.WriteInner(writer);
        Assert.Equal(inner, Hex(writer.Stream.ToArray()));
        var read = NetEventDtoBase.Family.ReadInner(Reader(inner), out var code);
        Assert.Equal((NetEventTypeCode.FcInt32Dto, 7), (code, read!.SenderNodeId));
        Assert.Throws<InvalidDataException>(() => NetEventDtoBase.Family.ReadInner(Reader("02 90"), out _));

        // The code already belongs to HealthChanged, so adding another class must fail and name
        // both.
        var error = Assert.Throws<InvalidOperationException>(() => NetEventDtoBase.Family.Add(code, typeof(Room), static _ => null));
        Assert.Contains("Records.Room and Protocol.Tests.Records.HealthChanged have the same code", error.Message, StringComparison.Ordinal);
    }

    [Fact]
    public void TooManyNestedRecordsThrow()
    {
        // Each 91 opens an array with one item, so records and lists nest until the limit stops
        // them. Without a limit, this depth would exhaust the stack.
        var endless = new byte[1_000_000];
        Array.Fill(endless, (byte)0x91);
        var reader = new PlayerProto.Reader(new BufferStream(endless));
        // The same reader is used again, so an exception must not spoil it for the next attempt.
        for (var i = 0; i < 3; i++)
        {
            reader.Stream.Position = 0;
            Assert.StartsWith(
                "More than 64 nested records",
                Assert.Throws<InvalidDataException>(() => Chain.ReadProto(reader)).Message,
                StringComparison.Ordinal);
        }
    }

    private static PlayerProto.Reader Reader(string bytes) => new(new BufferStream(Convert.FromHexString(bytes.Replace(" ", ""))));

    private static T? Read<T>(string bytes)
        where T : IProtoRecord<T> => T.ReadProto(Reader(bytes));

    /// <summary>
    /// The inner call gets a byte array and so picks the overload below, not this one again.
    /// </summary>
    private static string Hex<T>(T? value)
        where T : IProtoRecord<T> => Hex(Proto.ToBytes(value));

    private static string Hex(byte[] bytes) => BitConverter.ToString(bytes).Replace('-', ' ');
}
