/*
 * Tests the values that view events derive from their constructor arguments: the postfix of their
 * id, the start and key-off flags of loops, and their parameters. The events are plain objects
 * here, so no game or sound system has to run. Loop events share one interface, which lets a
 * single test find and check them by reflection.
 */
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.InteractiveObjects;
using Game.Client.Vellum.GameViewEvents.Scoring;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Chests;
using Game.Common.Protocol;
using Screens.Events;

namespace Client.Tests.Events;

public class GameViewEventTests
{
    private static readonly object Source = new();

    /// <summary>
    /// Timer ticks are clamped to 0 to 15, so 20 gives "15" and -3 gives "0". Speed stages count
    /// from zero but are named from one and end at five: 0 gives "1", 9 gives "5". Chest events
    /// join type and name with a slash, and a chest loop made from only its source has no postfix.
    /// </summary>
    public static TheoryData<IGameEventIdPostfix, string?> Postfixes => new()
    {
        { new GameViewEventFinalTimerTick(20), "15" },
        { new GameViewEventFinalTimerTick(7), "7" },
        { new GameViewEventFinalTimerTick(-3), "0" },
        { new GameViewEventFlagSpeedStageChanged(0), "1" },
        { new GameViewEventFlagSpeedStageChanged(9), "5" },
        { new GameViewEventOpenChests(ChestType.ChampionshipEpic, "Appear"), "ChampionshipEpic/Appear" },
        { new GameViewEventOpenChestLoop(Source, ChestType.Epic, "Idle", true, false, null), "Epic/Idle" },
        { new GameViewEventOpenChestLoop(Source), null },
        { new GameViewEventPromocodeSound(ActivateBonusCodeStatus.Success), "Success" },
        { new GameViewEventPromocodeSound(ActivateBonusCodeStatus.Expired), "Denied" },
    };

    [Theory]
    [MemberData(nameof(Postfixes), DisableDiscoveryEnumeration = true)]
    public void PostfixesDependOnTheValuesOfTheEvent(IGameEventIdPostfix gameEvent, string? postfix) => Assert.Equal(postfix, gameEvent.Postfix);

    [Fact]
    public void LoopsCanBeEndedWithOnlyTheirSource()
    {
        // A Guid is boxed anew for each constructor call, so the comparison below works by value
        // and not by reference.
        var source = Guid.NewGuid();
        var ends = from type in typeof(GameViewEventCollectorActive).Assembly.GetTypes()
                   where typeof(IGameEventSoundLoop).IsAssignableFrom(type)
                   let constructor = type.GetConstructor([typeof(object)])
                   where constructor is not null
                   select (IGameEventSoundLoop)constructor.Invoke([source]);
        // The count is needed because Assert.All also passes on an empty sequence. A new loop
        // event with such a constructor changes it.
        Assert.Equal(9, ends.Count());
        Assert.All(ends, end => Assert.Equal((source, false, false, null), (end.SourceId, end.IsStart, end.IsKeyOff, end.Parameters)));
    }

    [Fact]
    public void LoopEventsStartWithTheExpectedDefaults()
    {
        var appears = new GameViewEventInteractiveObjectLoop("Wall/Appear", default, Source);
        Assert.Equal((true, true), (appears.IsStart, appears.IsKeyOff));
        // Not given parameters, this event has an empty list, while the steal zone event below has
        // null. Readers of Parameters must handle both.
        Assert.Empty(appears.Parameters!);
        var steals = new GameViewEventStealZoneActive(null, Source);
        Assert.Equal((true, false, null), (steals.IsStart, steals.IsKeyOff, steals.Parameters));
    }

    /// <summary>
    /// The enum value is sent as a float, because parameters are pairs of a name and a number.
    /// </summary>
    [Fact]
    public void FlyingPointsSendTheTypeOfTheirResource() => Assert.Equal(
        [KeyValuePair.Create("ResourceType", 2f)], new GameViewEventScoringFlyPointsCountResource(ResourceType.GoldKrobles).Parameters!);
}
