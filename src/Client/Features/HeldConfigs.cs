/*
 * Turns settings lists into the lookup tables that the client reads through config interfaces. The
 * public properties take the raw data, in which the list or single entries may be null. Init then
 * builds private tables from them with the shared ToTable helper, and the explicitly implemented
 * interface properties return those tables. Reading through an interface before Init therefore
 * gives empty tables, not an error. The config for mode cards has no such step and searches its
 * lists on each call.
 */
using System.Text.Json.Serialization;
using Client.Platform;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.StoreShop;

namespace Client.Features;

/// <summary>Configures the order of the offers.</summary>
public sealed class OfferOrderingConfig : BaseScriptableConfig, IOfferOrderingConfig
{
    /// <summary>
    /// Starts empty so that the interface can be read before Init has run; the same holds for the
    /// three weight tables below.
    /// </summary>
    private IReadOnlyList<(OrderingSteps, OrderingDirection)> _orderingSteps = [];
    private IReadOnlyDictionary<int, int> _slotsWeights = new Dictionary<int, int>();
    private IReadOnlyDictionary<ResourceType, int> _currencyWeights = new Dictionary<ResourceType, int>();
    private IReadOnlyDictionary<ContentTypeCode, int> _contentTypeWeights = new Dictionary<ContentTypeCode, int>();

    public IReadOnlyList<OfferOrderingStepsInfo?>? OrderingStepsInfo { get; init; }

    public IReadOnlyList<SlotsWeightsInfo?>? SlotsWeights { get; init; }

    /// <summary>
    /// Stands in for groups that have no entry in SlotsWeights. It isn't copied by Init, because
    /// the interface reads this property directly, and it is 0 if not set.
    /// </summary>
    public int DefaultSlotWeight { get; init; }

    public IReadOnlyList<CurrencyWeightsInfo?>? CurrencyWeights { get; init; }

    public int DefaultCurrencyWeight { get; init; }

    public IReadOnlyList<ContentTypeWeightsInfo?>? ContentTypeWeights { get; init; }

    public int DefaultContentTypeWeight { get; init; }

    /// <summary>
    /// This explicit implementation has the same name as the raw list above. Code that holds the
    /// class gets the raw entries, and code that holds the interface gets the converted ones.
    /// </summary>
    IReadOnlyList<(OrderingSteps Step, OrderingDirection Direction)> IOfferOrderingConfig.OrderingStepsInfo => _orderingSteps;

    IReadOnlyDictionary<int, int> IOfferOrderingConfig.SlotsWeights => _slotsWeights;

    IReadOnlyDictionary<ResourceType, int> IOfferOrderingConfig.CurrencyWeights => _currencyWeights;

    IReadOnlyDictionary<ContentTypeCode, int> IOfferOrderingConfig.ContentTypeWeights => _contentTypeWeights;

    /// <summary>
    /// Rebuilds all four tables from the raw lists and replaces the previous ones, so a repeated
    /// call gives the same content.
    /// </summary>
    public override void Init()
    {
        // OfType drops null entries, and a missing list counts as empty. The order is kept because
        // it decides which criterion is applied first, and duplicates stay in the list.
        _orderingSteps = [.. (OrderingStepsInfo ?? []).OfType<OfferOrderingStepsInfo>().Select(static info => (info.OrderingStep, info.OrderingDirection))];
        _slotsWeights = SlotsWeights.ToTable(static info => info.SlotsId, static info => info.Weight);
        _currencyWeights = CurrencyWeights.ToTable(static info => info.ResourceType, static info => info.Weight);
        _contentTypeWeights = ContentTypeWeights.ToTable(static info => info.ContentType, static info => info.Weight);
    }
}

public sealed record OfferOrderingStepsInfo(OrderingSteps OrderingStep, OrderingDirection OrderingDirection);

/// <param name="SlotsId">The group of the offer.</param>
public sealed record SlotsWeightsInfo(int SlotsId, int Weight);

/// <param name="ResourceType">The currency of the price.</param>
public sealed record CurrencyWeightsInfo(ResourceType ResourceType, int Weight);

public sealed record ContentTypeWeightsInfo(ContentTypeCode ContentType, int Weight);

/// <summary>Configures the address that invitation links begin with.</summary>
public sealed class DeepLinkConfig : BaseScriptableConfig, IDeepLinkConfig
{
    public string DeepLinkUrl { get; init; } = "";
}

/// <summary>Lists the leagues that have a picture. Their background types have no effect.</summary>
public sealed class ChampionshipLeagueSpritesConfig : BaseScriptableConfig, IChampionshipLeaguesSpritesConfig
{
    private IReadOnlyDictionary<int, LeagueBackground> _leagueSprites = new Dictionary<int, LeagueBackground>();

    public IReadOnlyList<LeagueBackgrounds?>? LeagueBackgrounds { get; init; }

    IReadOnlyDictionary<int, LeagueBackground> IChampionshipLeaguesSpritesConfig.LeagueSprites => _leagueSprites;

    /// <summary>
    /// The dictionary's keys tell which leagues are listed. For a league that is listed twice, the
    /// first entry is kept.
    /// </summary>
    public override void Init() => _leagueSprites = LeagueBackgrounds.ToTable(static info => info.LeagueId, static info => info.BackgroundType);
}

public sealed record LeagueBackgrounds(int LeagueId, LeagueBackground BackgroundType);

public enum ItemSize
{
    Medium = 0,
    Large = 1,
}

/// <summary>Configures the cards of the game modes.</summary>
public interface IZoviModeItemViewConfig : IBaseScriptableConfig
{
    ItemSize GetItemSize(GameModeCode gameMode);

    /// <returns>The number of modes before this one in its series, and the length of the series. Both are 0 for modes without a series.</returns>
    (int Progress, int Count) CalculateGmProgress(GameModeCode currentGm);
}

public sealed class ZoviModeItemViewConfig : BaseScriptableConfig, IZoviModeItemViewConfig
{
    /// <summary>
    /// Is Medium if not set, since that is the enum's value 0.
    /// </summary>
    public ItemSize Fallback { get; init; }

    public IReadOnlyList<GameModeEntry>? Entries { get; init; }

    /// <summary>
    /// A row must contain its list of modes: reading a row without it from JSON fails, so
    /// CalculateGmProgress can search the list without a check.
    /// </summary>
    public IReadOnlyList<GameModeProgressEntry>? ProgressEntries { get; init; }

    /// <summary>
    /// The first entry for the mode wins. A missing list and a missing entry both lead to Fallback,
    /// as the whole chain gives null then.
    /// </summary>
    public ItemSize GetItemSize(GameModeCode gameMode) => Entries?.FirstOrDefault(entry => entry.GameMode == gameMode)?.ItemSize ?? Fallback;

    /// <summary>
    /// Uses the first row whose list contains the mode. The position is the difference between the
    /// numeric codes, not the index in the list, so the codes of a series must follow one another.
    /// With an initial code of 20 and the modes 20, 21 and 22, mode 21 gives (1, 3).
    /// </summary>
    public (int Progress, int Count) CalculateGmProgress(GameModeCode currentGm) =>
        ProgressEntries?.FirstOrDefault(entry => entry.RuleForGameModes.Contains(currentGm)) is { } row
            ? (currentGm - row.InitialGameMode, row.RuleForGameModes.Count)
            : default;
}

public sealed record GameModeEntry(GameModeCode GameMode, ItemSize ItemSize);

/// <param name="InitialGameMode">The first mode of the series, which has the position 0.</param>
public sealed record GameModeProgressEntry(GameModeCode InitialGameMode, [property: JsonRequired] IReadOnlyList<GameModeCode> RuleForGameModes);

/// <summary>
/// ToDictionary throws on a repeated key, so DistinctBy has to come before it. The entries (5, 10),
/// null and (5, 20) become a table with the single pair 5 and 10.
/// </summary>
file static class Tables
{
    /// <summary>Converts entries to a dictionary. If several have the same key, the first one is used.</summary>
    public static Dictionary<TKey, TValue> ToTable<T, TKey, TValue>(this IReadOnlyList<T?>? entries, Func<T, TKey> getKey, Func<T, TValue> getValue)
        where T : class
        where TKey : notnull => (entries ?? []).OfType<T>().DistinctBy(getKey).ToDictionary(getKey, getValue);
}
