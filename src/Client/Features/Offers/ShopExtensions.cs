using Game.Common.Definitions.Models.StoreShop;

namespace Client.Features;

public static class ShopExtensions
{
    /// <summary>The price before the discount. What is given away has none to tell.</summary>
    public static decimal CalculateOldPrice(this GoodDef good) =>
        good.DiscountPercents == 100 ? good.CurrencyAmount : (decimal)good.CurrencyAmount / (100 - good.DiscountPercents) * 100;
}
