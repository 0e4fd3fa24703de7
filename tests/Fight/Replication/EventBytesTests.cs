/*
 * Pins the bytes of network events: for each tested type code it formats one sample event,
 * compares the result with a written-out hex string, reads it back and formats it again, and then
 * feeds damaged versions to the reader. Codes supplies the cases from the enum, and Find turns
 * each one into an event with its expected bytes, from the Records table or, for entity
 * references, by reflection. The bytes are MessagePack: the type code comes first, then an array
 * with the sender and the rest. The strings assume a certain sender and member, so the test has to
 * set these before it formats.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Entities;
using Game.Common.Entities.Badges;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Generated;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.Tutorial;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Protocol;

namespace Fight.Tests.Replication;

/// <summary>The format of all events, on which other programs of the game rely.</summary>
public class EventBytesTests
{
    /// <summary>
    /// Both bounds are inclusive, and Records has no rows for the codes between them. Find builds
    /// those events from the enum name and expects a plain entity id as their value, so a code of
    /// another kind numbered into this range would be tested against the wrong bytes.
    /// </summary>
    private const NetEventTypeCode FirstReference = NetEventTypeCode.FcActivatorBaseDto;
    private const NetEventTypeCode LastReference = NetEventTypeCode.FcStatusEffectHolderBaseDto;

    /// <summary>
    /// Shared by all cases, so what one call leaves in it must not change the bytes of a later one.
    /// </summary>
    private static readonly ListNetEventDtoProtoFormatter Formatter = new();

    // All events have the sender 7. Changes and signals are of member 3 of the player, whose type code is 90.
    private static readonly (NetEventDtoBase Record, string Bytes)[] Records =
    [
        (new ContainerNetEventDto { EventType = ContainerEventType.DestroyPoolable, TypeId = EntityTypeCode.PlayerTeam }, "01 93 07 04 D1 00 80"),
        (new ParameterlessSignalNetEventDto(), "03 93 07 5A 03"),
        (new FcSyncedKinematicsPvDto { NewValue = new(1, -1, 300, 4) }, "05 94 07 5A 03 94 01 FF D1 01 2C 04"),
        (new FcTimeSpanDto { NewValue = TimeSpan.FromMilliseconds(1) }, "06 94 07 5A 03 D7 02 00 00 00 00 00 00 27 10"),
        (new FcBooleanDto { NewValue = true }, "07 94 07 5A 03 C3"),
        (new FcByteDto { NewValue = 200 }, "08 94 07 5A 03 CC C8"),
        (new FcSByteDto { NewValue = -33 }, "09 94 07 5A 03 D0 DF"),
        (new FcInt32Dto { NewValue = 40000 }, "0A 94 07 5A 03 D2 00 00 9C 40"),
        (new FcUInt32Dto { NewValue = 200 }, "0B 94 07 5A 03 CC C8"),
        (new FcInt64Dto { NewValue = 5_000_000_000 }, "0C 94 07 5A 03 D3 00 00 00 01 2A 05 F2 00"),
        (new FcUInt64Dto { NewValue = 256 }, "0D 94 07 5A 03 CD 01 00"),
        (new FcSingleDto { NewValue = 1.5f }, "0E 94 07 5A 03 CA 3F C0 00 00"),
        (new FcDoubleDto { NewValue = 1.5 }, "0F 94 07 5A 03 CB 3F F8 00 00 00 00 00 00"),
        (new FcStringDto { NewValue = "é" }, "10 94 07 5A 03 A2 C3 A9"),
        (new FcVector2Dto { NewValue = new(1.5f, -2f) }, "11 94 07 5A 03 92 CA 3F C0 00 00 CA C0 00 00 00"),
        (new FcRectDto { NewValue = new(1f, 2f, 3f, 4f) }, "12 94 07 5A 03 94 CA 3F 80 00 00 CA 40 00 00 00 CA 40 40 00 00 CA 40 80 00 00"),
        (new FcEnemySettingsInfoDto { NewValue = new(EnemySettingsSources.Wave, 4, 2, 3) }, "13 94 07 5A 03 94 01 02 03 04"),
        (
            new FcEnemyTrapDescriptorDto { NewValue = new(Vector2.zero, 3f, 4, 5, 6, 200, ActorType.Enemy, 8) },
            "14 94 07 5A 03 99 92 CA 00 00 00 00 CA 00 00 00 00 CA 40 40 00 00 CA 3F C0 00 00 04 05 06 CC C8 02 08"),
        (new FcPlayerGameStateDto { NewValue = PlayerGameState.Normal }, "15 94 07 5A 03 01"),
        (new FcEnemyStateDto { NewValue = EnemyState.Throwing }, "16 94 07 5A 03 03"),
        (new FcMatchStateDto { NewValue = MatchState.Finishing }, "17 94 07 5A 03 02"),
        (new FcProfileStateDto { NewValue = ProfileState.Connected }, "18 94 07 5A 03 01"),
        (new FcCapabilitiesDto { NewValue = Capabilities.PlayerCapabilitySet }, "19 94 07 5A 03 7E"),
        (new FcInputAxisStateDto { NewValue = InputAxisState.ManualShootHold }, "1A 94 07 5A 03 06"),
        (new FcActiveAttackAxisDto { NewValue = ActiveAttackAxis.Rage }, "1B 94 07 5A 03 02"),
        (new FcWeaponServerStatesDto { NewValue = WeaponServerStates.Canceled }, "1C 94 07 5A 03 FF"),
        (new FcUserBadgesFlagsDto { NewValue = UserBadgesFlags.Champion }, "1D 94 07 5A 03 08"),
        (new SignalWeaponUsedParametersDto { Arguments = new(false, 3, 1201) }, "36 94 07 5A 03 93 C2 03 D1 04 B1"),
        (new SignalApplyPerkParametersDto { Arguments = new(2, new(1.5f, -2f)) }, "37 94 07 5A 03 92 02 92 CA 3F C0 00 00 CA C0 00 00 00"),
        (new SignalKroblesCollectedParametersDto { Arguments = new() { PlayerId = 1, CollectorId = 2, Krobles = 3 } }, "38 94 07 5A 03 93 01 02 03"),
        (
            new SignalActivityRewardParametersDto { Arguments = new() { NetPlayerId = 200, RewardType = RewardType.Krobles, RewardValue = 9 } },
            "39 94 07 5A 03 94 CC C8 00 02 09"),
        (
            new SignalPlayerDeadParametersDto { Arguments = new() { VictimId = 1, ReasonId = 3, RewardType = RewardType.TransferredKrobles, RewardValue = 5 } },
            "3A 94 07 5A 03 95 01 00 03 03 05"),
        (new SignalVector2Dto { Arguments = new(1.5f, -2f) }, "3B 94 07 5A 03 92 CA 3F C0 00 00 CA C0 00 00 00"),
        (new SignalBooleanDto(), "3C 94 07 5A 03 C2"),
        (
            new SignalListGameEntityStatDto
            {
                Arguments = [new() { Type = GameEntityStatType.HealthChange, OwnerEntityId = 15, Delta = -20, ReasonEntityId = 31 }, null],
            },
            "3D 94 07 5A 03 92 94 01 0F EC 1F C0"),
        (new SignalScenarioStepStateDto { Arguments = ScenarioStepState.Finished }, "3E 94 07 5A 03 02"),
        (new SignalGameViewEventTutorialStepsDto { Arguments = GameViewEventTutorialSteps.PlayerInBusFinal }, "3F 94 07 5A 03 13"),
        (
            new SignalSeveralSettingsContainerDto { Arguments = new() { AnimationStepSettings = [new() { IsLastAnimationIdle = true, TrackNamesList = [] }] } },
            "40 94 07 5A 03 91 91 95 C2 C3 C0 90 CA 00 00 00 00"),
        (new SignalSeveralAnimationToHideDto { Arguments = new() { AnimationToHide = ["a", null] } }, "41 94 07 5A 03 91 92 A1 61 C0"),
        (
            new SignalTutorialIntroDto { Arguments = new() { FirstHintKey = "a", CameraTransitDuration = 1.5f } },
            "42 94 07 5A 03 96 A1 61 CA 00 00 00 00 CA 00 00 00 00 CA 3F C0 00 00 CA 00 00 00 00 92 CA 00 00 00 00 CA 00 00 00 00"),
        (new SignalFingersTooltipsDto { Arguments = FingersTooltips.RageTooltip }, "43 94 07 5A 03 06"),
        (
            new SignalHintShowContainerDto { Arguments = new() { LeftHint = "a", PerkHint = "b" } },
            "44 94 07 5A 03 9C C2 C0 C0 A1 61 C0 C0 C0 C0 C2 C2 A1 62 00"),
        (new SignalInt32Dto { Arguments = 128 }, "45 94 07 5A 03 D1 00 80"),
        (new SignalTutorialBoolBoolParametersDto { Arguments = new() { Item2 = true } }, "46 94 07 5A 03 92 C2 C3"),
        (new SignalPerksCooldownChangedParametersDto { Arguments = new() { PerkCooldown = 5, ResetCooldown = true } }, "47 94 07 5A 03 92 05 C3"),
        (new SignalPickupTypeDto { Arguments = PickupType.Krobles100 }, "48 94 07 5A 03 0A"),
        (
            new CollectionItemStatusEffectTypeIBaseStatusEffectDto
            {
                EventType = ItemEventType.Removed,
                JointId = 4,
                Key = StatusEffectType.FlagOwner,
                Item = 300,
            },
            "49 96 07 01 00 04 0E D1 01 2C"),
        (new CollectionItemBasePerkBasePerkDto { Index = 2, JointId = 4, Item = 300 }, "4A 96 07 00 02 04 00 D1 01 2C"),
    ];

    // The first of the two has no record. The second one is only needed in tutorial matches.
    public static TheoryData<NetEventTypeCode> Codes =>
        [.. Enum.GetValues<NetEventTypeCode>().Except([NetEventTypeCode.CollectionSimpleNetEventDto, NetEventTypeCode.FcBaseScenarioStepDto])];

    /// <summary>
    /// For FcInt32Dto with 40000 the bytes are 0A for the code, 94 for an array of four, 07 for the
    /// sender, 5A 03 for type code 90 and member 3, and D2 00 00 9C 40 for the value as a 32-bit
    /// integer, since it exceeds the signed 16-bit range. The width depends on the type as well:
    /// 200 is D1 00 C8 as a signed integer, but CC C8 as a byte or an unsigned one.
    /// </summary>
    [Theory]
    [MemberData(nameof(Codes))]
    public void EventsHaveTheirFixedBytesAndInvalidOnesAreRejected(NetEventTypeCode code)
    {
        // For a row of Records this is the instance in the static table, not a copy, so the
        // assignments below stay on it.
        var (record, expected) = Find(code);
        record.SenderNodeId = 7;
        // Changes and signals also name the member they belong to. Container and collection events
        // don't, and their bytes have no 5A 03: in 01 93 07 04 D1 00 80, sender 7 is followed
        // directly by event type 4 and type code 128.
        if (record is MemberNetEventDto change)
            (change.PropertyTypeId, change.PropertyId) = (EntityTypeCode.Player, 3);
        // The codes are below 128 and take one byte, so the array header is at index 1, which the
        // altered headers at the end rely on. They turn 94 into 93, 95 and 84, the last of which
        // announces a map of four pairs.
        var bytes = Formatter.FormatEvents([record]);
        Assert.Equal(expected, string.Join(' ', bytes.Select(static value => value.ToString("X2"))));
        // Comparing bytes instead of fields works for every event class alike. A field that the
        // reader drops shows up only where the sample has a value other than the default.
        Assert.Equal(bytes, Formatter.FormatEvents(Formatter.ReadEvents(bytes, 1)));

        // Cuts the event at each possible place, from no bytes at all to all but the last one. A
        // cut within a value or between two values must give InvalidDataException, not another
        // exception or a half-filled event.
        for (var length = 0; length < bytes.Length; length++)
            Assert.Throws<InvalidDataException>(() => Formatter.ReadEvents(bytes[..length], 1));
        // Headers with one item too few and too many, and that of a map instead of a list.
        foreach (var header in new[] { bytes[1] - 1, bytes[1] + 1, bytes[1] - 0x10 })
            Assert.ThrowsAny<SystemException>(() => Formatter.ReadEvents([bytes[0], (byte)header, .. bytes[2..]], 1));
    }

    /// <summary>Returns the record for a code, and its bytes. All references are sent in the same way, as the id of an entity.</summary>
    private static (NetEventDtoBase Record, string Bytes) Find(NetEventTypeCode code)
    {
        // Single throws when a code has no row or more than one, so a new enum value outside the
        // range needs its own row in Records.
        if (code is < FirstReference or > LastReference)
            return Records.Single(row => row.Record.ClassType == code);
        // The event class has the name of the enum value and the namespace of FcPlayerDto. Without
        // such a class GetType returns null and CreateInstance throws, which fails the case.
        var type = typeof(FcPlayerDto).Assembly.GetType($"{typeof(FcPlayerDto).Namespace}.{code}")!;
        var record = (NetEventDtoBase)Activator.CreateInstance(type)!;
        // NewValue has to be a public field that takes an int, the id of the referenced entity. As
        // 200 is above 127, it doesn't fit in a single byte and is written as D1 00 C8.
        type.GetField("NewValue")!.SetValue(record, 200);
        return (record, $"{(int)code:X2} 94 07 5A 03 D1 00 C8");
    }
}
