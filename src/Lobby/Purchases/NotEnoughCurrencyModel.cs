using Client.Rewards;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;

namespace Lobby.Purchases;

/// <summary>The window for a player who can't afford something. It offers a pack with the missing currency.</summary>
/// <example>
/// <code>uiManager.ShowView&lt;NotEnoughCurrencyViewModel, NotEnoughCurrencyModel&gt;()?.InitializeFromData(price, ResourceType.Krobles);</code>
/// </example>
public sealed partial class NotEnoughCurrencyModel(
    IPurchasingContext purchasingContext,
    IUserProfileController profile,
    IStuffExtractorService stuffs,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<NotEnoughCurrencyModel>(subModelFactory, log)
{
    /// <summary>The full price.</summary>
    [Observable] public partial (int Amount, ResourceType Currency) RequiredResource { get; private set; }

    /// <summary>The pack with the missing currency.</summary>
    [Observable] public partial GoodDef? GoodDefCurrency { get; private set; }

    /// <summary>What the player wants to buy, or null if it isn't a good.</summary>
    [Observable] public partial StuffData? WantedStuff { get; private set; }

    [Observable] public partial StuffData? CurrencyStuffData { get; private set; }

    [Observable] public partial PurchaseButtonSubModel? PurchaseButton { get; private set; }

    [Observable] public partial INotEnoughCurrencyDataModel? NotEnoughCurrencyData { get; private set; }

    /// <summary>Whether the player has come from the window for the other currency, which is still open below this one.</summary>
    public bool IsFromOtherCurrency { get; set; }

    public void InitializeFromData(GoodDef goodDef)
    {
        ArgumentNullException.ThrowIfNull(goodDef);
        var stuff = stuffs.GetData(goodDef.StuffId, goodDef.Amount);
        // Sets have no name. Their most valuable item comes first.
        WantedStuff = stuff?.Data.GetValueOrDefault("SetData") is StuffData?[] { Length: > 0 } set ? set[0] : stuff;
        InitializeFromData(goodDef.CurrencyAmount, goodDef.Currency);
    }

    public void InitializeFromData(int amount, ResourceType currency)
    {
        if (currency is not (ResourceType.Krobles or ResourceType.GoldKrobles))
            throw new ArgumentException(nameof(currency));
        RequiredResource = (amount, currency);
        GoodDefCurrency = FindGood(amount - Owned(currency), currency);
        if (GoodDefCurrency is { } good)
        {
            CurrencyStuffData = stuffs.GetData(good.StuffId, good.Amount);
            PurchaseButton!.InitializeFromData(good);
        }
        else
        {
            Log.Error($"Can't find any currency good for buy ({amount}-{currency})");
        }

        // Removing it also disposes it.
        if (NotEnoughCurrencyData is { } before)
            CompositeDisposable.Remove(before);
        INotEnoughCurrencyDataModel data = currency == ResourceType.GoldKrobles
            ? CreateSubModel<NotEnoughGoldKroblesDataModel>()
            : CreateSubModel<NotEnoughKroblesDataModel>();
        CompositeDisposable.Add(data);
        NotEnoughCurrencyData = data;
        data.Setup(amount);
    }

    protected override void OnInitialize()
    {
        PurchaseButton = CreateSubModel<PurchaseButtonSubModel>();
        CompositeDisposable.Add(PurchaseButton);
    }

    private int Owned(ResourceType currency) => profile.Resources.GetValueOrDefault(currency);

    /// <summary>Returns the smallest pack that is enough, or the largest. If possible, krobles are paid for with gold krobles.</summary>
    private GoodDef? FindGood(int shortfall, ResourceType currency)
    {
        if (purchasingContext.CurrencyModel is not { } packs)
            return null;
        if (currency == ResourceType.GoldKrobles)
            return FindEnough(packs.HardCurrencyExternalStoreGoodDefs);
        return Array.Find(packs.SoftCurrencyGameStoreGoodDefs, good => good.Amount >= shortfall && Owned(good.Currency) >= good.CurrencyAmount)
            ?? FindEnough(packs.SoftCurrencyExternalStoreGoodDefs);

        GoodDef? FindEnough(GoodDef[] goods) => Array.Find(goods, good => good.Amount >= shortfall) ?? goods.LastOrDefault();
    }
}
