/*
 * Turns an item into a phrase by choosing a localized format for its type and filling in the
 * amount and the label. Types without a format of their own use a general one when the amount is
 * above 1, and otherwise the plain name from GetName.
 */
using System.Globalization;
using Core.Client.UI;

namespace Client.Rewards;

public static class StuffLines
{
    /// <summary>Returns an item with its amount as a phrase, such as "3 Blotta cards".</summary>
    public static string GetLine(this StuffData item, ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(item);
        ArgumentNullException.ThrowIfNull(localizer);
        return item.Type switch
        {
            ClientStuffType.Resources_Krobles => Count("LINE_KROBLES"),
            ClientStuffType.Resources_GoldKrobles => Count("LINE_GOLDKROBLES"),
            ClientStuffType.Resources_BattlePoints => Count("LINE_BATTLEPOINTS"),
            ClientStuffType.CharactersCard => Count("LINE_CARDS"),
            ClientStuffType.TreasuryLevel => localizer.Localize("LINE_TREASURY"),
            _ when item.Amount > 1 => Count("LINE_SEVERAL"),
            _ => item.GetName(localizer),
        };

        // The text receives the amount as {0} and the localized label as {1}. It may leave either
        // out, but a higher placeholder throws a FormatException.
        string Count(string key) =>
            string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), item.Amount, localizer.Localize(item.LabelLocalizationKey));
    }
}
