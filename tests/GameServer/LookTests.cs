/*
 * Checks through requests to the lobby which items a character can wear, and how an item is made
 * from its cards. xUnit creates the class anew for each test case, so each case starts with the
 * same stock in its own LobbyPlayer, and Dispose removes that player's store and folder.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>What characters wear.</summary>
public sealed class LookTests : IDisposable
{
    private const int Cake = 4002;
    private const int TreasureChest = 4003;

    /// <summary>
    /// The cake has a level and can be worn. The chest only has cards, so it is rejected until it
    /// is put together.
    /// </summary>
    private readonly LobbyPlayer _player = new(new DateTime(2030, 1, 2, 0, 0, 0, DateTimeKind.Utc), static save =>
    {
        save.Profile.CustomizationItems[Cake] = new CustomizationItemEntry { Level = 1 };
        save.Profile.CustomizationItems[TreasureChest] = new CustomizationItemEntry { Cards = 3 };
        // The party costume of somebody else.
        save.Profile.CustomizationItems[6208] = new CustomizationItemEntry { Level = 1 };
    });

    [Theory]
    [InlineData(InventoryItemType.Pedestal, Cake, StatusCode.Ok)]
    // His own things are always there.
    [InlineData(InventoryItemType.Pedestal, 4001, StatusCode.Ok)]
    [InlineData(InventoryItemType.Skin, 6101, StatusCode.Ok)]
    // Only its cards are.
    [InlineData(InventoryItemType.Pedestal, TreasureChest, StatusCode.Error)]
    [InlineData(InventoryItemType.Grave, Cake, StatusCode.Error)]
    [InlineData(InventoryItemType.Skin, 6208, StatusCode.Error)]
    [InlineData(InventoryItemType.Grave, 0, StatusCode.Error)]
    public void ThingsAreWornByWhomTheyFitOnceThePlayerHasThem(InventoryItemType slot, int item, StatusCode expected)
    {
        var character = _player.Profile.InventorySlot.Character;
        var answer = _player.Ask(new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [slot] = item }, TargetCharacterId = character });
        Assert.Equal(expected, answer.StatusCode);
        var worn = _player.Profile.Characters[character];
        // Slots other than pedestal and grave are read as skins, so a case for a further slot
        // needs its own arm here.
        var there = slot switch { InventoryItemType.Pedestal => worn.Pedestal, InventoryItemType.Grave => worn.Grave, _ => worn.Skin };
        // This works in both directions: a rejected request must also leave the item unworn.
        Assert.Equal(expected == StatusCode.Ok, there == item);
    }

    [Fact]
    public void ThingsArePutTogetherOnceFromTheirCards()
    {
        // One of the 3 cards makes the chest, which gets level 1. The other 2 are exchanged for
        // KroblesForLookCard each, so no card is left.
        Assert.Equal(StatusCode.Ok, PutTogether(TreasureChest));
        var chest = _player.Profile.CustomizationItems[TreasureChest];
        // The other two are of no use any more.
        Assert.Equal((1, 0, 2 * TestContent.Host.Doubles.KroblesForLookCard), (chest.Level, chest.Cards, _player.Profile.Resources[ResourceType.Krobles]));
        // It can't get any better, and of the balloons there are no cards.
        Assert.Equal([StatusCode.Error, StatusCode.Error], [PutTogether(TreasureChest), PutTogether(5002)]);

        StatusCode PutTogether(int item) => _player.Ask(new PlayerMessage.UpgradeInventoryItemC2S { ItemId = item }).StatusCode;
    }

    public void Dispose() => _player.Dispose();
}
