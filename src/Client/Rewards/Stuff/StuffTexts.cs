/*
 * Finds the localized name of an item by its type: cards put their label into a format text, some
 * types have a fixed key, and the rest use the item's own label key. GetLine falls back to this
 * name for amounts of 1 or less.
 */
using System.Globalization;
using Core.Client.UI;

namespace Client.Rewards;

public static class StuffTexts
{
    /// <summary>Returns the name of an item without its amount.</summary>
    public static string GetName(this StuffData item, ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(item);
        ArgumentNullException.ThrowIfNull(localizer);
        // Cards return early because they need two lookups, while the switch below yields a single
        // key.
        if (item.Type == ClientStuffType.CharactersCard)
            return string.Format(CultureInfo.InvariantCulture, localizer.Localize("STUFF_CARDS_OF"), localizer.Localize(item.LabelLocalizationKey));
        return localizer.Localize(item.Type switch
        {
            ClientStuffType.Resources_Krobles => "KROBLES_LABEL",
            ClientStuffType.Resources_GoldKrobles => "GOLDKROBLES_LABEL",
            ClientStuffType.Resources_BattlePoints => "BATTLE_POINTS_LABEL",
            ClientStuffType.TreasuryMultipliers => "TREASURY_MULTIPLIERS_LABEL",
            ClientStuffType.KroblePass => "KROBLE_PASS_LABEL",
            _ => item.LabelLocalizationKey,
        });
    }
}
