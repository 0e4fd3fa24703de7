/*
 * Sorts special offers for display by criteria that come from a config. Two rules are fixed and
 * come first: expired offers lead, and larger goods precede smaller ones. The configured steps
 * then break the remaining ties, each translated by GetKey into a numeric sort key. Without a
 * config, the offers are sorted by priority alone.
 */
using Client.Platform;
using Core.Logging;
using Core.Time;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Microsoft.Extensions.Logging;

namespace Client.Features;

/// <summary>The criteria by which offers are sorted.</summary>
public enum OrderingSteps
{
    BySlots = 0,
    ByCurrency = 1,
    ByContentType = 2,
    ByPriority = 3,
    ByExpireTime = 4,
    ByProfitability = 5,
    ByPrice = 6,
}

public enum OrderingDirection
{
    Ascending = 0,
    Descending = 1,
}

public interface IOfferOrderingConfig : IBaseScriptableConfig
{
    IReadOnlyList<(OrderingSteps Step, OrderingDirection Direction)> OrderingStepsInfo { get; }

    /// <summary>The weights by group of offers.</summary>
    IReadOnlyDictionary<int, int> SlotsWeights { get; }

    int DefaultSlotWeight { get; }

    IReadOnlyDictionary<ResourceType, int> CurrencyWeights { get; }

    int DefaultCurrencyWeight { get; }

    IReadOnlyDictionary<ContentTypeCode, int> ContentTypeWeights { get; }

    int DefaultContentTypeWeight { get; }
}

public interface IOfferOrderingSettings
{
    /// <summary>Sorts the offers: expired ones first, then the largest ones, and then by the configured criteria.</summary>
    IEnumerable<SpecialOffer>? OrderOffersDueToSettings(IEnumerable<SpecialOffer>? notSortedOffers);
}

public sealed class OfferOrderingSettingsAdapter(IScriptableConfigFactory configFactory, ILogger log)
    : BaseSettingsAdapter<IOfferOrderingConfig>(configFactory), IOfferOrderingSettings
{
    /// <summary>Whether the offer has expired, and stays only until the player closes it.</summary>
    public static bool IsLastChance(SpecialOffer? offer) => offer is not null && offer.ExpireTime <= PreciseDateTime.Now;

    /// <summary>
    /// Returns null for null. Otherwise the result is a deferred query: it is sorted when it is
    /// enumerated, and expiry is judged by the time at that moment.
    /// </summary>
    public IEnumerable<SpecialOffer>? OrderOffersDueToSettings(IEnumerable<SpecialOffer>? notSortedOffers)
    {
        if (notSortedOffers is null)
            return null;
        if (ConfigHolder is not { } config)
        {
            log.Error("Offer ordering IOfferOrderingConfig config wasn't found");
            return notSortedOffers.OrderBy(static offer => offer.Priority);
        }
        // Descending puts true, and thus expired offers, first. Offers without a good get -1 and
        // so come after goods of size 0 or more.
        var ordered = notSortedOffers.OrderByDescending(IsLastChance).ThenByDescending(static offer => offer.GoodDef is { } good ? (long)good.Size : -1L);
        // Earlier steps outrank later ones. With slots ascending and then price descending, offers
        // with the weights 1, 1, 2 and the prices 5, 9, 7 end up in the price order 9, 5, 7.
        foreach (var (step, direction) in config.OrderingStepsInfo)
        {
            // A step without a key is logged and skipped, and the other steps still apply.
            if (GetKey(step, config) is not { } key)
                log.Error($"Unknown offer ordering step {step}");
            else
                ordered = direction == OrderingDirection.Ascending ? ordered.ThenBy(key) : ordered.ThenByDescending(key);
        }
        return ordered;
    }

    /// <summary>
    /// All keys are long, so steps can be chained in any order. Groups, currencies and content
    /// types missing from the tables get the configured default weight. An offer without a good
    /// counts as having the price 0.
    /// </summary>
    private static Func<SpecialOffer, long>? GetKey(OrderingSteps step, IOfferOrderingConfig config) => step switch
    {
        OrderingSteps.BySlots => offer => config.SlotsWeights.GetValueOrDefault(offer.GroupId, config.DefaultSlotWeight),
        OrderingSteps.ByCurrency => offer => config.CurrencyWeights.GetValueOrDefault(offer.GoodDef?.Currency ?? default, config.DefaultCurrencyWeight),
        OrderingSteps.ByContentType => offer => config.ContentTypeWeights.GetValueOrDefault(offer.ContentType, config.DefaultContentTypeWeight),
        OrderingSteps.ByPriority => static offer => offer.Priority,
        OrderingSteps.ByExpireTime => static offer => offer.ExpireTime.Ticks,
        OrderingSteps.ByProfitability => static offer => offer.Profitability,
        OrderingSteps.ByPrice => static offer => offer.GoodDef?.CurrencyAmount ?? 0,
        _ => null,
    };
}
