/*
 * Pins down what the analytics events send: the catalogue of event types with their names, and the
 * keys, values and order of their parameters. The parameter test formats an event's list as "key
 * value" pairs and compares it with one string, so a renamed, reordered or missing parameter
 * fails. Good builds the shop item that several of the events share.
 */
using Client.Events.Analytics;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;

namespace Client.Tests.Events;

public class AnalyticsEventTests
{
    [Fact]
    public void CatalogueContainsAllEventsInOrder()
    {
        var catalogue = AnalyticsEvent.Enumerate().ToArray();
        // The count and the entries picked from the start, the middle and the end reveal an
        // inserted or moved event. Adding one means adapting the count and the positions behind
        // it.
        Assert.Equal(97, catalogue.Length);
        Assert.Equal((typeof(GameEventAdVideoError), "AdVideoError", true), catalogue[0]);
        Assert.Equal((typeof(GameEventTreasurySpending), "TreasurySpending", true), catalogue[28]);
        Assert.Equal((typeof(GameViewEventFirstGameStart), "FirstLaunch", false), catalogue[56]);
        Assert.Equal((typeof(GameViewEventUpgradeCharacter), "CharacterUpgrade", true), catalogue[96]);
        Assert.Equal(97, catalogue.DistinctBy(entry => entry.Name).Count());
        // An event that isn't listed would never be sent.
        Assert.Equal(
            typeof(AnalyticsEvent).Assembly.GetTypes().Count(type => !type.IsAbstract && type.IsAssignableTo(typeof(IAnalyticsEvent))),
            catalogue.Length);
    }

    /// <summary>
    /// The old price is derived from the discount: 90 at 10 percent off gives 90 / 0.9 = 100. At
    /// 100 percent that division has no result, so the price itself is sent. A daily reward sends
    /// 99 in place of its own currency, a null product id becomes empty text, and an array is
    /// passed on as an object, which is why its type name appears here.
    /// </summary>
    public static TheoryData<AnalyticsEventWithParams, string> Events => new()
    {
        { GameEventEx.GameEventShopItemBuy(Good()), "item_id 7, marker_type 1, currency_type 1, price 90, price_old 100" },
        { GameEventEx.GameEventLobbyItemBuyClick(Good(GoodType.DailyReward)), "item_id 7, marker_type 1, currency_type 99, price 90, price_old 100" },
        { GameEventEx.GameEventShopItemBuy(Good(discount: 100)), "item_id 7, marker_type 1, currency_type 1, price 90, price_old 90" },
        { GameEventEx.GameViewEventOfferScreenEnabled(true, 5, null), "offer_mode last_chance, time_ms 5, product_id " },
        {
            GameEventAdEx.GameEventAdVideoStarted(GameEventAdEx.Placement.Store, ScreenType.ItemShopScreen, ActionName.FreeButton, 3, 4),
            "placement Store, screen_id 60, action_name FreeButton, stuff_id 3, amount 4"
        },
        {
            GameEventAdEx.GameEventAdVideoError(GameEventAdEx.Placement.Booster, ScreenType.MatchResultScreen, -1),
            "placement Booster, screen_id 30, code -1, stuff_id 0, amount 0"
        },
        {
            new GameEventTreasurySpending(1, 2, 3, 4, 5, 6, 7, 8, false, true),
            "reward_factor 1, battle_id 2, treasury_kroble_spent 3, treasury_bpoint_spent 4, treasury_kroble_percent 5, "
            + "treasury_bpoint_percent 6, boost_kroble_spent 7, boost_bpoint_spent 8, is_kroble_empty False, is_bpoint_empty True"
        },
        { new GameViewEventChampionshipResultScreenAppear(1, []) { Postfix = "Up" }, "place 1, stuff_ids System.Int32[]" },
    };

    /// <summary>
    /// Without enumeration at discovery, xUnit creates the events when the test runs instead of
    /// listing them as separate cases beforehand.
    /// </summary>
    [Theory]
    [MemberData(nameof(Events), DisableDiscoveryEnumeration = true)]
    public void ParametersAreSentInTheOrderOfTheirDeclaration(AnalyticsEventWithParams sent, string parameters) =>
        Assert.Equal(parameters, string.Join(", ", sent.Parameters.Select(parameter => $"{parameter.Key} {parameter.Value}")));

    [Fact]
    public void MissingRewardsHaveNoIds()
    {
        // A null entry is skipped and takes no place in the result, and a null list gives an empty
        // array.
        Assert.Equal([5], GameEventEx.ToStuffIdsArray([null, new StuffRewardDescription { StuffId = 5 }]));
        Assert.Empty(GameEventEx.ToStuffIdsArray(null));
    }

    /// <summary>
    /// The defaults describe an item that costs 90 after a discount of 10 percent.
    /// </summary>
    private static GoodDef Good(GoodType type = GoodType.Regular, int discount = 10) => new()
    {
        Id = 7,
        MarkerType = (GoodMarkerType)1,
        Currency = (ResourceType)1,
        CurrencyAmount = 90,
        DiscountPercents = discount,
        GoodType = type,
    };
}
