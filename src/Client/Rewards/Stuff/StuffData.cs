using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Rewards;

/// <summary>
/// An item with its amount, as it is displayed. <see cref="Data"/> contains further values, by the names that templates use. They don't change after
/// the item has been described.
/// </summary>
/// <param name="Rareness">Determines the colours.</param>
/// <param name="LabelLocalizationKey">The localization key of the label; for currencies the text itself.</param>
/// <param name="Data">The values are numbers, strings, booleans, resources, rarenesses, chest types, lists of items, or null.</param>
public sealed record StuffData(
    ClientStuffType Type, RarenessCode Rareness, string LabelLocalizationKey, int Amount, IReadOnlyDictionary<string, object?> Data);

/// <summary>The rewards of one request.</summary>
public sealed class RewardBundle(IEnumerable<StuffRewardDescription>? rewards)
{
    public IReadOnlyList<StuffRewardDescription> Rewards { get; } = [.. rewards ?? []];
}

public static class ClientStuffTypeExtensions
{
    extension(ClientStuffType type)
    {
        /// <summary>Whether it is a character, or something that changes the look of one.</summary>
        public bool IsItCustomization() => type is ClientStuffType.InventoryPedestal or ClientStuffType.InventoryGrave
            or ClientStuffType.InventorySkin or ClientStuffType.Character;

        /// <summary>Returns the position in the order of presentation. The best rewards come last.</summary>
        public int GetClientStuffTypeWeight() => type switch
        {
            ClientStuffType.Chest or ClientStuffType.ChestCustomize => 0,
            ClientStuffType.InventoryPedestalCards => 10,
            ClientStuffType.InventoryGraveCards => 20,
            ClientStuffType.CharactersCard => 30,
            ClientStuffType.InventorySkinCards => 35,
            ClientStuffType.Resources_BpMultipliers => 37,
            ClientStuffType.Resources_KrobleMultipliers => 39,
            ClientStuffType.Resources_Krobles => 40,
            ClientStuffType.Resources_BattlePoints => 41,
            ClientStuffType.Resources_Booster_Kroble => 42,
            ClientStuffType.Resources_Booster_Insurance => 43,
            ClientStuffType.Resources_GoldKrobles => 50,
            ClientStuffType.Treasury => 60,
            ClientStuffType.InventoryPedestal => 70,
            ClientStuffType.InventoryGrave => 80,
            ClientStuffType.Character => 90,
            ClientStuffType.InventorySkin => 100,
            ClientStuffType.GameMode => 110,
            _ => int.MaxValue,
        };
    }
}
