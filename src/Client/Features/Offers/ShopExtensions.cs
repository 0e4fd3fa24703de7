using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;

namespace Client.Features;

public static class ShopExtensions
{
    /// <summary>Returns the price before the discount, or the current price if the discount is 100 %: the old one can't be calculated then.</summary>
    public static decimal CalculateOldPrice(this GoodDef good) =>
        good.DiscountPercents == 100 ? good.CurrencyAmount : (decimal)good.CurrencyAmount / (100 - good.DiscountPercents) * 100;

    /// <summary>
    /// Returns the text of the good's sticker: a localization key, with a number if the text needs one, or an empty string if there is no sticker.
    /// </summary>
    public static string GetSaleLocalizationKey(this GoodDef good)
    {
        var key = good.MarkerType.GetLocalisationKey();
        return good.MarkerType is GoodMarkerType.Discount or GoodMarkerType.NPercentLarger or GoodMarkerType.Benefit
            ? key.ToLocalizedFormatString(good.MarkerParams[0])
            : key;
    }
}
