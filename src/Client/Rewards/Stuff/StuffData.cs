using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Rewards;

/// <summary>
/// So many of one thing, as it is shown. What else there is to say stands in <see cref="Data"/> by names that the templates of things
/// know; it stays as it was when the thing was described.
/// </summary>
/// <param name="Type">What it is.</param>
/// <param name="Rareness">Decides about the colours around it.</param>
/// <param name="LabelLocalizationKey">What is written on it; for currencies the text itself.</param>
/// <param name="Amount">As it was asked for.</param>
/// <param name="Data">Numbers, texts, switches, resources, rarenesses, types of chests, lists of things, or nothing.</param>
public sealed record StuffData(
    ClientStuffType Type, RarenessCode Rareness, string LabelLocalizationKey, int Amount, IReadOnlyDictionary<string, object?> Data);

/// <summary>What one request has brought in.</summary>
public sealed class RewardBundle(IEnumerable<StuffRewardDescription>? rewards)
{
    public IReadOnlyList<StuffRewardDescription> Rewards { get; } = [.. rewards ?? []];
}

public static class ClientStuffTypeExtensions
{
    extension(ClientStuffType type)
    {
        /// <summary>Things to wear, and those who wear them.</summary>
        public bool IsItCustomization() => type is ClientStuffType.InventoryPedestal or ClientStuffType.InventoryGrave
            or ClientStuffType.InventorySkin or ClientStuffType.Character;

        /// <summary>The best comes last.</summary>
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
