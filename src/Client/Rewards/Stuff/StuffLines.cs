using System.Globalization;
using Core.Client.UI;

namespace Client.Rewards;

public static class StuffLines
{
    /// <summary>Returns an item with its amount as a phrase, such as "3 Blotta cards".</summary>
    public static string GetLine(this StuffData thing, ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(thing);
        ArgumentNullException.ThrowIfNull(localizer);
        return thing.Type switch
        {
            ClientStuffType.Resources_Krobles => Count("LINE_KROBLES"),
            ClientStuffType.Resources_GoldKrobles => Count("LINE_GOLDKROBLES"),
            ClientStuffType.Resources_BattlePoints => Count("LINE_BATTLEPOINTS"),
            ClientStuffType.CharactersCard => Count("LINE_CARDS"),
            ClientStuffType.TreasuryLevel => localizer.Localize("LINE_TREASURY"),
            _ when thing.Amount > 1 => Count("LINE_SEVERAL"),
            _ => thing.GetName(localizer),
        };

        string Count(string key) =>
            string.Format(CultureInfo.InvariantCulture, localizer.Localize(key), thing.Amount, localizer.Localize(thing.LabelLocalizationKey));
    }
}
