/*
 * Resolves the ids in three lists of the currency definition to goods once, on creation.
 */
using Game.Common.Definitions.Models.StoreShop;

namespace Game.Common.Definitions.Derived;

/// <summary>The goods that sell currency, the smallest pack first.</summary>
public sealed class CurrencyModel(CurrencyDef currencyDef, IReadOnlyDictionary<int, GoodDef> goods)
{
    public GoodDef[] SoftCurrencyGameStoreGoodDefs { get; } = GetGoodDefs(currencyDef.SoftCurrencyGameStoreGoodIds, goods);

    public GoodDef[] SoftCurrencyExternalStoreGoodDefs { get; } = GetGoodDefs(currencyDef.SoftCurrencyExternalStoreGoodIds, goods);

    public GoodDef[] HardCurrencyExternalStoreGoodDefs { get; } = GetGoodDefs(currencyDef.HardCurrencyExternalStoreGoodIds, goods);

    /// <summary>
    /// An unknown id throws, so that a pack can't silently go missing. OrderBy is stable, so goods
    /// with equal amounts keep their order from the definition.
    /// </summary>
    private static GoodDef[] GetGoodDefs(int[] goodIds, IReadOnlyDictionary<int, GoodDef> goods) =>
        [
            .. goodIds.Select(id => goods.GetValueOrDefault(id) ?? throw new InvalidOperationException($"No good {id} to sell currency"))
                .OrderBy(good => good.Amount),
        ];
}
