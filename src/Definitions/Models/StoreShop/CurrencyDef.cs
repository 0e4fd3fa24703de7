using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>The goods that sell currency.</summary>
[ProtoRecord]
public partial class CurrencyDef
{
    /// <summary>Packs of krobles. Players who lack krobles see the smallest one that is enough and that they can afford.</summary>
    public int[] SoftCurrencyGameStoreGoodIds;

    /// <summary>
    /// Packs of krobles for players who can afford none of <see cref="SoftCurrencyGameStoreGoodIds"/> that is enough. They see the smallest one that
    /// is enough, or the largest.
    /// </summary>
    public int[] SoftCurrencyExternalStoreGoodIds;

    /// <summary>Packs of gold. Players who lack gold see the smallest one that is enough, or the largest.</summary>
    public int[] HardCurrencyExternalStoreGoodIds;
}
