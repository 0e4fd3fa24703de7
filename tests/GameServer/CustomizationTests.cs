using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;
using Game.Common.Protocol;

namespace GameServer.Tests;

/// <summary>Tests how players wear customization items and craft them from cards.</summary>
public sealed class CustomizationTests : IDisposable
{
    private const int Cake = 4002;
    private const int TreasureChest = 4003;

    private readonly LobbyPlayer _player = new(new DateTime(2030, 1, 2, 0, 0, 0, DateTimeKind.Utc), static save =>
    {
        save.Profile.CustomizationItems[Cake] = new CustomizationItemEntry { Level = 1 };
        save.Profile.CustomizationItems[TreasureChest] = new CustomizationItemEntry { Cards = 3 };
        // The party skin of another character.
        save.Profile.CustomizationItems[6208] = new CustomizationItemEntry { Level = 1 };
    });

    [Theory]
    [InlineData(InventoryItemType.Pedestal, Cake, StatusCode.Ok)]
    // Default items are always available.
    [InlineData(InventoryItemType.Pedestal, 4001, StatusCode.Ok)]
    [InlineData(InventoryItemType.Skin, 6101, StatusCode.Ok)]
    // The player only has cards for it.
    [InlineData(InventoryItemType.Pedestal, TreasureChest, StatusCode.Error)]
    [InlineData(InventoryItemType.Grave, Cake, StatusCode.Error)]
    [InlineData(InventoryItemType.Skin, 6208, StatusCode.Error)]
    [InlineData(InventoryItemType.Grave, 0, StatusCode.Error)]
    public void ItemsCanBeWornIfOwnedAndSuitable(InventoryItemType slot, int item, StatusCode expected)
    {
        var character = _player.Profile.InventorySlot.Character;
        var answer = _player.Ask(new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [slot] = item }, TargetCharacterId = character });
        Assert.Equal(expected, answer.StatusCode);
        var worn = _player.Profile.Characters[character];
        var wornItem = slot switch { InventoryItemType.Pedestal => worn.Pedestal, InventoryItemType.Grave => worn.Grave, _ => worn.Skin };
        Assert.Equal(expected == StatusCode.Ok, wornItem == item);
    }

    [Fact]
    public void ItemsAreCraftedOnceFromTheirCards()
    {
        Assert.Equal(StatusCode.Ok, PutTogether(TreasureChest));
        var chest = _player.Profile.CustomizationItems[TreasureChest];
        // The other two cards are useless and are sold.
        Assert.Equal((1, 0, 2 * TestContent.Rules.Doubles.KroblesForLookCard), (chest.Level, chest.Cards, _player.Profile.Resources[ResourceType.Krobles]));
        // The chest has no further level, and the player has no cards for the balloons.
        Assert.Equal([StatusCode.Error, StatusCode.Error], [PutTogether(TreasureChest), PutTogether(5002)]);

        StatusCode PutTogether(int item) => _player.Ask(new PlayerMessage.UpgradeInventoryItemC2S { ItemId = item }).StatusCode;
    }

    public void Dispose() => _player.Dispose();
}
