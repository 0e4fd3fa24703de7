using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using GameServer.Players;

namespace GameServer.Tests;

public class GrantTests
{
    /// <summary>A row that never comes would be missed by nobody but players.</summary>
    [Fact]
    public void The_last_row_of_each_group_in_a_chest_can_be_drawn()
    {
        TestContent.Load();
        var now = new DateTime(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
        foreach (var chest in BaseDataFacade.Instance.ChestDefs.Values)
        {
            var change = new ProfileChange(new Player(NewPlayers.Create(now, new Random(1))));
            var given = change.Grant(new() { StuffId = StuffModel.StuffId(StuffTypeCode.Chest, SlotCode.Any, chest.Id), Amount = 1 }, now, new HighestTicket());
            Assert.Subset(
                given.Select(static reward => reward.StuffId).ToHashSet(),
                chest.Items.GroupBy(static item => item.Group).Select(static group => group.Last().StuffId).ToHashSet());
        }
    }

    private sealed class HighestTicket : Random
    {
        public override int Next(int maxValue) => maxValue - 1;

        public override int Next(int minValue, int maxValue) => maxValue - 1;
    }
}
