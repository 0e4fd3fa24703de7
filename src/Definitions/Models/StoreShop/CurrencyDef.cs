using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.StoreShop;

/// <summary>The goods that sell currency.</summary>
[ProtoRecord]
public partial class CurrencyDef
{
    public int[] SoftCurrencyGameStoreGoodIds;
    public int[] SoftCurrencyExternalStoreGoodIds;
    public int[] HardCurrencyExternalStoreGoodIds;
}
