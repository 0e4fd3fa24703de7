using System.Globalization;
using Core.Client.UI;
using Game.Common.Definitions.Models.Chests;

namespace Client.Rewards;

public static class StuffReasons
{
    /// <summary>Returns a sentence about the use of the item, or an empty string for kinds that have none.</summary>
    /// <param name="together">The items that are given together with this one.</param>
    public static string GetReason(this StuffData item, ILocalizer localizer, IReadOnlyList<StuffData>? together = null)
    {
        ArgumentNullException.ThrowIfNull(item);
        ArgumentNullException.ThrowIfNull(localizer);
        return item.Type switch
        {
            ClientStuffType.Resources_Krobles => Localize("PURCHASE_WHY_KROBLES"),
            ClientStuffType.Resources_GoldKrobles => Localize("PURCHASE_WHY_GOLDKROBLES"),
            ClientStuffType.Resources_KrobleMultipliers => Localize("PURCHASE_WHY_KROBLE_DOUBLERS"),
            ClientStuffType.Resources_BpMultipliers => Localize("PURCHASE_WHY_POINT_DOUBLERS"),
            ClientStuffType.Resources_Booster_Insurance => Localize("TOOLTIP_MULTIPLY_KROBLE_INSURANCE_MESSAGE"),
            ClientStuffType.Resources_Booster_Kroble => string.Format(
                CultureInfo.InvariantCulture, Localize("PURCHASE_WHY_KROBLE_BONUS"), item.Data["BonusAmount"], item.Amount),
            ClientStuffType.Character => Localize($"CHARACTER_{item.Data["Id"]}_DESCRIPTION"),
            ClientStuffType.CharactersCard => string.Format(
                CultureInfo.InvariantCulture, Localize(IsMet() ? "PURCHASE_WHY_CARDS" : "PURCHASE_WHY_EARLY_CARDS"), Localize(item.LabelLocalizationKey)),
            // The names of these items describe their look, not their purpose.
            ClientStuffType.InventoryPedestal => $"{Localize("PEDESTAL_LABEL")}\n{DescribeItem()}",
            ClientStuffType.InventoryGrave => $"{Localize("GRAVE_LABEL")}\n{DescribeItem()}",
            ClientStuffType.InventorySkin => DescribeItem(),
            ClientStuffType.Chest or ClientStuffType.ChestCustomize => Localize(
                $"{((ChestType)item.Data["ChestType"]!).ToWords().ToUpperInvariant()}_CHEST_DESCRIPTION_LABEL"),
            ClientStuffType.TreasuryMultipliers => Localize("PURCHASE_WHY_TREASURY"),
            ClientStuffType.KroblePass => Localize("PURCHASE_WHY_KROBLE_PASS"),
            ClientStuffType.VipPass => Localize("PURCHASE_WHY_VIP"),
            _ => "",
        };

        // Cards are only counted for characters that the player has. Others may be given together with their cards.
        bool IsMet() => item.Data["LevelProgressBarLabel"] is not ""
            || together?.Any(other => other.Type == ClientStuffType.Character && Equals(other.Data["Id"], item.Data["Id"])) == true;

        string DescribeItem() => Localize($"CUSTOMIZE_ITEM_{item.Data["Id"]}_DESCRIPTION");

        string Localize(string key) => localizer.Localize(key);
    }
}
