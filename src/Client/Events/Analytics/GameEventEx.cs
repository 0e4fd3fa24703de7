/*
 * Maps definitions and typed values of the game to the flat values of the analytics events, so
 * that conversions such as the currency rule are the same for a shop purchase and a lobby click.
 */
using Client.Features;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Events.Analytics;

/// <summary>Creates events from the data of the game.</summary>
public static class GameEventEx
{
    // The currency of daily rewards, which cost nothing.
    private const int NoCurrency = 99;

    /// <summary>
    /// A null list gives an empty array, and OfType drops null entries. Rewards with ids 5, null, 5
    /// give [5, 5]: order and duplicates are kept.
    /// </summary>
    public static int[] ToStuffIdsArray(IEnumerable<StuffRewardDescription?>? rewards) =>
        [.. (rewards ?? []).OfType<StuffRewardDescription>().Select(static reward => reward.StuffId)];

    public static GameEventAppException GameEventAppException(int code) => new(code);

    public static GameEventShopItemBuy GameEventShopItemBuy(GoodDef good) =>
        new(good.Id, (int)good.MarkerType, CurrencyOf(good), good.CurrencyAmount, (float)good.CalculateOldPrice());

    public static GameEventLobbyItemBuyClick GameEventLobbyItemBuyClick(GoodDef good) =>
        new(good.Id, (int)good.MarkerType, CurrencyOf(good), good.CurrencyAmount, (float)good.CalculateOldPrice());

    public static GameViewEventOfferScreenEnabled GameViewEventOfferScreenEnabled(bool isLastChance, int timeMs, string? productId) =>
        new(isLastChance ? "last_chance" : "standard", timeMs, productId);

    public static GameViewEventNotEnoughCurrencyScreenAction GameViewEventNotEnoughCurrencyScreenAction(int goodId, ActionName action) =>
        new(goodId, action.ToString());

    /// <summary>
    /// The daily reward check comes first, so the good's own currency is ignored for such a good.
    /// </summary>
    private static int CurrencyOf(GoodDef good) => good.IsDailyReward ? NoCurrency : (int)good.Currency;
}
