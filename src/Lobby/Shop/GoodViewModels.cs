/*
 * Defines the concrete card for each kind of good on top of the shared medium, small and offer
 * cards. Many of them only bind a model type to its view model and inherit all behaviour. The
 * chest card also lists its contents, and the two present cards replace the name, the reason and
 * the footer with fixed texts. The offer cards implement the template hooks of their base class:
 * both the filling and the clearing go through a single Show method, so slots that get no item are
 * emptied.
 */
using Client.Rewards;
using Engine;
using Game.Common.Definitions.Models.StoreShop;

namespace Lobby.Shop;

/// <summary>
/// Adds nothing to its base class. The pair of type arguments ties the model to this view model.
/// </summary>
public sealed class SoftCurrencyGoodViewModel(SoftCurrencyGoodModel model, GoodCardServices services)
    : GoodSmallTemplateViewModel<SoftCurrencyGoodModel, SoftCurrencyGoodViewModel>(model, services);

public sealed class HardCurrencyGoodViewModel(HardCurrencyGoodModel model, GoodCardServices services)
    : GoodSmallTemplateViewModel<HardCurrencyGoodModel, HardCurrencyGoodViewModel>(model, services);

public sealed class SkinsGoodViewModel(SkinsGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<SkinsGoodModel, SkinsGoodViewModel>(model, services);

public sealed class KrobleMultipliersGoodViewModel(KrobleMultipliersGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<KrobleMultipliersGoodModel, KrobleMultipliersGoodViewModel>(model, services);

public sealed class BpMultipliersGoodViewModel(BpMultipliersGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<BpMultipliersGoodModel, BpMultipliersGoodViewModel>(model, services);

public sealed class ChampionshipGoodViewModel(ChampionshipGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<ChampionshipGoodModel, ChampionshipGoodViewModel>(model, services);

public sealed partial class ChestGoodViewModel(ChestGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<ChestGoodModel, ChestGoodViewModel>(model, services)
{
    /// <summary>The contents of a chest. Empty for character cards, which are sold in the same block.</summary>
    [Observable] public partial IReadOnlyList<InsideLine> Inside { get; private set; } = [];

    /// <summary>
    /// Computed from Inside, so it is false until UpdateGood has found contents.
    /// </summary>
    public bool HasInside => Inside.Count > 0;

    protected override void UpdateGood(GoodDef? goodDef)
    {
        // The base call comes first and renews the balance subscription for the new good.
        base.UpdateGood(goodDef);
        // The contents come from the model's current stuff and not from goodDef, so the model must
        // already hold the matching stuff when its good changes.
        Inside = Model.CurrentStuff.GetInside(Services.Localizer);
    }
}

public sealed partial class DailyRewardGoodViewModel(DailyRewardGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<DailyRewardGoodModel, DailyRewardGoodViewModel>(model, services)
{
    /// <summary>
    /// The card is named after the present itself and not after the item that it contains today.
    /// </summary>
    public override string Name => Services.Localizer.Localize("SHOP_DAILY_GIFT_NAME");

    public override string Reason => Services.Localizer.Localize("SHOP_DAILY_GIFT_ABOUT");

    /// <summary>
    /// The timer of a present counts down to the next one, while other goods show how long they are
    /// still sold.
    /// </summary>
    protected override string TimeKey => "SHOP_TIME_TO_NEXT";

    public bool IsNew => Model.IsAvailable;

    /// <summary>
    /// A present shows its footer in both states, so this text can't be empty while it is
    /// available, as it is in the base class.
    /// </summary>
    public override string FooterLabel => Services.Localizer.Localize(Model.IsAvailable ? "ITEM_FREE" : "RECEIVED_LABEL");
}

public sealed partial class VipPassRewardGoodViewModel(VipPassRewardGoodModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<VipPassRewardGoodModel, VipPassRewardGoodViewModel>(model, services)
{
    public override string Name => Services.Localizer.Localize("SHOP_VIP_GIFT_NAME");

    public override string Reason => Services.Localizer.Localize("SHOP_VIP_GIFT_ABOUT");

    protected override string TimeKey => "SHOP_TIME_TO_NEXT";

    public bool IsVipPassMember => Model.IsVipPassActive;

    /// <summary>
    /// Checks the pass as well, because an unavailable present doesn't mean that a player without
    /// the pass has received it.
    /// </summary>
    public bool IsVipRewardReceived => Model.IsVipPassActive && !Model.IsAvailable;

    /// <summary>
    /// The pass decides first: without it, the footer says "ITEM_ONLY_FOR" whether or not the
    /// present is available.
    /// </summary>
    public override string FooterLabel => Services.Localizer.Localize((Model.IsVipPassActive, Model.IsAvailable) switch
    {
        (true, true) => "ITEM_FREE",
        (true, false) => "RECEIVED_LABEL",
        _ => "ITEM_ONLY_FOR",
    });
}

/// <summary>An offer with two or three items. The first one is the largest.</summary>
public sealed partial class OffersGoodViewModel(OffersGoodModel model, GoodCardServices services)
    : GoodOfferTemplateViewModel<OffersGoodModel, OffersGoodViewModel>(model, services)
{
    /// <summary>
    /// The three slots are filled by position: the first item gets the large template and the other
    /// two get small ones.
    /// </summary>
    [Observable] public partial SceneObject? StuffTemplateInstanceOffer3_1 { get; private set; }

    [Observable] public partial SceneObject? StuffTemplateInstanceOffer3_2 { get; private set; }

    [Observable] public partial SceneObject? StuffTemplateInstanceOffer3_3 { get; private set; }

    /// <summary>
    /// False for an offer with two items, since the third slot then has no item to show.
    /// </summary>
    public bool IsStuff3_3Active => StuffTemplateInstanceOffer3_3 is not null;

    /// <summary>The name of an item.</summary>
    [Observable] public partial string Name3_1 { get; private set; } = "";

    /// <inheritdoc cref="Name3_1"/>
    [Observable] public partial string Name3_2 { get; private set; } = "";

    /// <inheritdoc cref="Name3_1"/>
    [Observable] public partial string Name3_3 { get; private set; } = "";

    /// <summary>
    /// The layout only supports two or three items. A set of one or four clears all slots instead
    /// of showing a part of the offer.
    /// </summary>
    protected override void UpdateOfferStuffTemplates(StuffData?[] setData) => Show(setData.Length is 2 or 3 ? setData : []);

    /// <summary>
    /// An empty array has no item for any slot, so each template is replaced with nothing and each
    /// name becomes empty.
    /// </summary>
    protected override void DestroyTemplates() => Show([]);

    /// <summary>
    /// Updates all slots on each call, so that nothing remains of the previous offer. After three
    /// items, a set of two fills the slots 1 and 2, and clears the third template and Name3_3.
    /// </summary>
    private void Show(StuffData?[] items)
    {
        StuffTemplateInstanceOffer3_1 = Replace(StuffTemplateInstanceOffer3_1, StuffContextType.OfferLarge, 0);
        StuffTemplateInstanceOffer3_2 = Replace(StuffTemplateInstanceOffer3_2, StuffContextType.OfferSmall, 1);
        StuffTemplateInstanceOffer3_3 = Replace(StuffTemplateInstanceOffer3_3, StuffContextType.OfferSmall, 2);
        Name3_1 = GetName(0);
        Name3_2 = GetName(1);
        Name3_3 = GetName(2);

        // An index beyond the end gives null instead of an exception, which is how short sets
        // empty their remaining slots.
        SceneObject? Replace(SceneObject? before, StuffContextType context, int index) =>
            Services.Templates.Replace(before, context, items.ElementAtOrDefault(index));

        string GetName(int index) => items.ElementAtOrDefault(index)?.GetName(Services.Localizer) ?? "";
    }
}

/// <summary>An offer with a single item.</summary>
public sealed partial class OffersMediumGoodViewModel(OffersMediumGoodModel model, GoodCardServices services)
    : GoodOfferTemplateViewModel<OffersMediumGoodModel, OffersMediumGoodViewModel>(model, services)
{
    [Observable] public partial SceneObject? StuffTemplateInstanceOffer1_1 { get; private set; }

    /// <summary>The layout of the card: characters and customization items stand on it, and other goods lie.</summary>
    public string MediumCardState => Model.CurrentStuff?.Type.IsItCustomization() == true ? "Kid-Group" : "Product-Group";

    /// <summary>
    /// Only the first item of a set is displayed, and an empty set clears the card.
    /// </summary>
    protected override void UpdateOfferStuffTemplates(StuffData?[] setData) => Show(setData.FirstOrDefault());

    protected override void DestroyTemplates() => Show(null);

    /// <summary>
    /// The instance must be both passed and reassigned here, since Replace needs the previous one
    /// to exchange it.
    /// </summary>
    private void Show(StuffData? item) =>
        StuffTemplateInstanceOffer1_1 = Services.Templates.Replace(StuffTemplateInstanceOffer1_1, StuffContextType.OfferLarge, item);
}
