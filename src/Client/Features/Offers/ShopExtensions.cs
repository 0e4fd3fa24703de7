using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;

namespace Client.Features;

public static class ShopExtensions
{
    /// <summary>The price before the discount. What is given away has none to tell.</summary>
    public static decimal CalculateOldPrice(this GoodDef good) =>
        good.DiscountPercents == 100 ? good.CurrencyAmount : (decimal)good.CurrencyAmount / (100 - good.DiscountPercents) * 100;

    /// <summary>What is written on its sticker: a text with its argument, or nothing.</summary>
    public static string GetSaleLocalizationKey(this GoodDef good)
    {
        var key = good.MarkerType.GetLocalisationKey();
        return good.MarkerType is GoodMarkerType.Discount or GoodMarkerType.NPercentLarger or GoodMarkerType.Benefit
            ? key.ToLocalizedFormatString(good.MarkerParams[0])
            : key;
    }
}
