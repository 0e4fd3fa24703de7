/*
 * Checks complete byte strings of chosen events and entity states, where each event row sets its
 * own sender and member. Each sample is written, compared with its hex string, read and written
 * again. Events go through the list formatter, which has to be told their number when reading,
 * while states go through Proto. The last test passes wrong counts and cut data to the event
 * reader and expects InvalidDataException.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Generated;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.Tutorial;
using Game.Common.Protocol;

namespace Fight.Tests.Replication;

public class RecordBytesTests
{
    private readonly ListNetEventDtoProtoFormatter _formatter = new();

    /// <summary>
    /// In the second row, 93 starts an array of three: D1 00 C8 is sender 200, 01 the event type
    /// and 5A type code 90. Values that aren't set are written too, as 00, C2 or C0, so the last
    /// row has 00 in place of a type code.
    /// </summary>
    public static TheoryData<string, NetEventDtoBase> Events => new()
    {
        { "0A 94 07 5A 03 D1 00 FA", new FcInt32Dto { SenderNodeId = 7, PropertyTypeId = EntityTypeCode.Player, PropertyId = 3, NewValue = 250 } },
        { "01 93 D1 00 C8 01 5A", new ContainerNetEventDto { SenderNodeId = 200, EventType = ContainerEventType.Create, TypeId = EntityTypeCode.Player } },
        {
            "36 94 28 5A 11 93 C2 03 D1 04 B1",
            new SignalWeaponUsedParametersDto
            {
                SenderNodeId = 40, PropertyTypeId = EntityTypeCode.Player, PropertyId = 17, Arguments = new WeaponUsedParameters(false, 3, 1201),
            }
        },
        {
            "3D 94 01 D1 00 85 01 92 94 01 0F EC 1F C0",
            new SignalListGameEntityStatDto
            {
                SenderNodeId = 1,
                PropertyTypeId = EntityTypeCode.GameEntityStatsTracker,
                PropertyId = 1,
                Arguments = [new GameEntityStat { Type = GameEntityStatType.HealthChange, OwnerEntityId = 15, Delta = -20, ReasonEntityId = 31 }, null],
            }
        },
        {
            "44 94 01 3E 01 9C C2 C0 C0 C0 C0 C0 C0 C0 C2 C2 C0 00",
            new SignalHintShowContainerDto
            {
                SenderNodeId = 1, PropertyTypeId = EntityTypeCode.HintScenarioStep, PropertyId = 1, Arguments = new HintShowContainer(),
            }
        },
        {
            "1C 94 05 00 03 FF",
            new FcWeaponServerStatesDto { SenderNodeId = 5, PropertyId = 3, NewValue = Game.Common.Fight.WeaponSystem.WeaponServerStates.Canceled }
        },
    };

    /// <summary>
    /// C7 starts a MessagePack extension, followed by its length and its type byte 3C. In the first
    /// row the six bytes are 64 for type code 100, 92 for an array of two, 03 for the node and D1
    /// 00 FA for 250. The second row has seven, as type code 128 alone takes three.
    /// </summary>
    public static TheoryData<string, EntityDtoBase> States => new()
    {
        { "C7 06 3C 64 92 03 D1 00 FA", new TimersServiceDto { NodeId = 3, GameTickNow = 250 } },
        { "C7 07 3C D1 00 80 93 07 01 00", new PlayerTeamDto { NodeId = 7, Id = 1 } },
    };

    [Theory]
    [MemberData(nameof(Events))]
    public void EventsHaveTheirFixedFormat(string bytes, NetEventDtoBase record)
    {
        // Writing the same event twice shows that events follow each other directly, with no count
        // or separator, which is why the reader is given the 2.
        var written = _formatter.FormatEvents([record, record]);
        Assert.Equal($"{bytes} {bytes}", Hex(written));
        Assert.Equal(written, _formatter.FormatEvents(_formatter.ReadEvents(written, 2)));
    }

    [Theory]
    [MemberData(nameof(States))]
    public void EntityStatesHaveTheirFixedFormat(string bytes, EntityDtoBase record)
    {
        var written = Proto.ToBytes(record);
        Assert.Equal(bytes, Hex(written));
        // Reading as the base class works because the type code in the bytes tells which class to
        // create.
        Assert.Equal(written, Proto.ToBytes(Proto.FromBytes<EntityDtoBase>(written)));
    }

    [Fact]
    public void EventListsWithAWrongCountOrMissingBytesAreRejected()
    {
        var bytes = _formatter.FormatEvents([new FcVector2Dto { NewValue = Vector2.one }]);
        // The data holds one event. Even int.MaxValue has to end in InvalidDataException, not in a
        // failed attempt to reserve memory for so many.
        foreach (var count in new[] { -1, 2, int.MaxValue })
            Assert.Throws<InvalidDataException>(() => _formatter.ReadEvents(bytes, count));
        for (var length = 0; length < bytes.Length; length++)
            Assert.Throws<InvalidDataException>(() => _formatter.ReadEvents(bytes[..length], 1));
        // An event without a record, so its length is unknown.
        Assert.Throws<InvalidDataException>(() => _formatter.ReadEvents([2, 0x93, 1, 1, 1], 1));
    }

    private static string Hex(byte[] bytes) => string.Join(' ', bytes.Select(static value => value.ToString("X2")));
}
