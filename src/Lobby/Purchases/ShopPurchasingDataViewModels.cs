/*
 * Turns the submodels of the purchase window into what its views show: colours, a figure or
 * picture, texts and content lines. The shared base class owns the figure, the picture and the
 * lines, and replaces or releases them through ShowItem and ShowLines. The derived view models
 * follow the good in their model and call these helpers on each change. Offers first pick their
 * items with FindItems, which differs between offers with one item and those with several, and
 * then UpdateGood lays them out.
 */
using System.ComponentModel;
using System.Globalization;
using Client.Rewards;
using Client.Skeletons;
using Engine;
using Engine.Graphics;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Purchases;

public interface IShopPurchasingDataViewModel : ISubViewModel
{
    /// <summary>Whether the player can skip to all rewards at once, since there are several.</summary>
    bool RequiredCollectAllRewardsButton { get; }
}

/// <summary>The members that the views of offers use.</summary>
public interface IShopPurchasingOffer : INotifyPropertyChanged
{
    Color ShopPopupBackgroundColor { get; }

    Color ShopPopupRightColor { get; }

    ISkeltaSkeletonBuilderResult? VisitorSkeltaSkeletonBuilderResult { get; }

    SceneObject? StuffTemplateInstance { get; }

    string Title { get; }

    string Caption { get; }

    IReadOnlyList<PurchaseLine> Lines { get; }

    string TimerLabel { get; }

    bool IsLastChance { get; }
}

/// <summary>A good with its colours and its contents, line by line.</summary>
public abstract partial class ShopPurchasingDataViewModel<TModel, TSelf>(TModel model, PurchaseShowcase showcase)
    : SubViewModelBase<TModel, TSelf>(model, showcase.Log)
    where TModel : class, ISubModel
    where TSelf : class, ISubViewModel<TSelf, TModel>
{
    /// <summary>
    /// Created by the first ShowItem and then reused, so that a later Show replaces the figure of
    /// the earlier good.
    /// </summary>
    private PlayerFigure? _figure;

    [Observable] public partial Color ShopPopupBackgroundColor { get; private set; }

    [Observable] public partial Color ShopPopupRightColor { get; private set; }

    /// <summary>The figure if a character or skin is sold, or null.</summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? VisitorSkeltaSkeletonBuilderResult { get; private set; }

    /// <summary>The picture of the good, or null if a figure is shown.</summary>
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    [Observable] public partial IReadOnlyList<PurchaseLine> Lines { get; private set; } = [];

    protected PurchaseShowcase Showcase => showcase;

    /// <summary>
    /// Showing nothing goes through the same paths as a change of good, so the figure, the picture
    /// and the lines are released without separate clean-up code.
    /// </summary>
    protected override void OnDispose()
    {
        ShowItem(null, default);
        ShowLines([]);
    }

    /// <summary>
    /// The rareness is a separate parameter because an offer can have its own, which takes
    /// precedence over that of its contents.
    /// </summary>
    protected void ShowColors(StuffData stuff, RarenessCode rareness)
    {
        var theme = showcase.Themes.GetTheme(stuff.Type, rareness);
        (ShopPopupBackgroundColor, ShopPopupRightColor) = (theme.ShopPopupBackgroundSprite, theme.ShopPopupRightSprite);
    }

    /// <summary>
    /// Shows either a figure or a picture. If FindVisitor recognises the item as a character or
    /// skin, the picture is replaced by null. Otherwise the figure gets null and the item gets a
    /// picture. A null item clears both.
    /// </summary>
    protected void ShowItem(StuffData? item, StuffContextType context)
    {
        var visitor = showcase.FindVisitor(item);
        // Cleared before the new figure is requested, since the callback alone sets it again.
        // Otherwise the old figure could stay visible next to the new good.
        VisitorSkeltaSkeletonBuilderResult = null;
        _figure ??= new PlayerFigure(showcase.Skeletons, Log, figure => VisitorSkeltaSkeletonBuilderResult = figure);
        _figure.Show(visitor);
        StuffTemplateInstance = showcase.Templates.Replace(StuffTemplateInstance, context, visitor is null ? item : null);
    }

    /// <summary>
    /// Takes ownership of the lines: they are disposed when the next ones are shown or the view
    /// model is disposed. Callers must not pass lines that are already on display.
    /// </summary>
    protected void ShowLines(IEnumerable<PurchaseLine> lines)
    {
        var before = Lines;
        // The new list is built and published before the old lines are disposed, so that the view
        // isn't left bound to disposed lines.
        Lines = [.. lines];
        foreach (var line in before)
            line.Dispose();
    }
}

/// <summary>An ordinary good.</summary>
public sealed partial class ShopPurchasingDataCommonViewModel(ShopPurchasingDataCommonModel model, PurchaseShowcase showcase)
    : ShopPurchasingDataViewModel<ShopPurchasingDataCommonModel, ShopPurchasingDataCommonViewModel>(model, showcase), IShopPurchasingDataViewModel
{
    public bool RequiredCollectAllRewardsButton => false;

    public string Title => Model.GoodStuff?.GetLine(Showcase.Localizer) ?? "";

    public string Caption => Model.GoodStuff?.GetReason(Showcase.Localizer) ?? "";

    public string InsideCaption => Showcase.GetInsideCaption(Model.GoodStuff);

    /// <summary>
    /// A missing good or score compares as false, so the championship hint only appears for a score
    /// of at least 1 during a championship.
    /// </summary>
    public bool IsHaveImpactToChampionshipScore => Model.IsChampionshipActive && Model.CurrentGood?.ChampScore >= 1;

    public string ChampionshipScoreAmountLabel => (Model.CurrentGood?.ChampScore ?? 0).ToStringInvariant();

    /// <summary>
    /// StartWith handles the good that the model may already have, and later changes arrive through
    /// When. With no good, the item and lines are cleared but the colours stay.
    /// </summary>
    protected override void OnInitialize() => Model.When(model => model.GoodStuff).StartWith(Model.GoodStuff).Subscribe(stuff =>
    {
        ShowItem(stuff, StuffContextType.PurchaseBigWindow);
        ShowLines(Showcase.DescribeInside(stuff));
        if (stuff is not null)
            ShowColors(stuff, stuff.Rareness);
    }).AddTo(Model.CompositeDisposable);
}

/// <summary>An offer. The character in it, or else the most valuable item, stands on a pedestal.</summary>
public abstract partial class ShopPurchasingDataOfferViewModelBase<TModel, TSelf>(TModel model, PurchaseShowcase showcase)
    : ShopPurchasingDataViewModel<TModel, TSelf>(model, showcase), IShopPurchasingDataViewModel, IShopPurchasingOffer
    where TModel : ShopPurchasingDataOfferModelBase<TModel>, ISubModel<TModel>
    where TSelf : class, ISubViewModel<TSelf, TModel>
{
    public bool RequiredCollectAllRewardsButton => true;

    /// <summary>The name of the character in the offer, or null.</summary>
    [Observable] public partial string? Visitor { get; private set; }

    [Observable] public partial string Caption { get; private set; } = "";

    /// <summary>
    /// The localized text serves as a format string for the name. Visitor must therefore be set by
    /// UpdateGood before the title names anyone; until then the description is used.
    /// </summary>
    public string Title => Visitor is null ? DescriptionLabel
        : string.Format(CultureInfo.InvariantCulture, Showcase.Localizer.Localize("PURCHASE_VISITOR"), Visitor);

    /// <summary>
    /// The switch binds more tightly than the plus, so it only picks the suffix. KrobleDoubler and
    /// BpDoubler both give SPECIAL_OFFER_DESCRIPTION_LABEL_TYPE_DOUBLERS, and a type without its
    /// own text ends in BASE.
    /// </summary>
    public string DescriptionLabel => Showcase.Localizer.Localize("SPECIAL_OFFER_DESCRIPTION_LABEL_TYPE_" + Model.ContentType switch
    {
        ContentTypeCode.Character => "CHARACTER",
        ContentTypeCode.KrobleDoubler or ContentTypeCode.BpDoubler => "DOUBLERS",
        ContentTypeCode.SlickChest => "SLICKCHEST",
        ContentTypeCode.EpicChest => "EPICCHEST",
        _ => "BASE",
    });

    public string TimerLabel => Model.SecondsToRefresh.SecondsToUIFormat(Showcase.Localizer);

    public bool IsLastChance => Model.IsLastChance;

    protected override void OnInitialize() =>
        Model.CompositeDisposable.Follow(Model, model => model.CurrentGood, UpdateGood);

    /// <summary>The log message for an offer with the wrong number of items.</summary>
    protected abstract string MisfitMessage { get; }

    /// <returns>The items, the most valuable first. Null if their number is wrong.</returns>
    protected abstract StuffData[]? FindItems(StuffData stuff);

    /// <summary>
    /// Runs again for each change of the good. Without a good, or with a wrong number of items, the
    /// list stays empty, which clears the figure, the picture and the lines instead of leaving
    /// those of the previous offer.
    /// </summary>
    private void UpdateGood(GoodData? good)
    {
        StuffData[] items = [];
        if (good?.StuffData is { } stuff)
        {
            // The colours are set before the items are checked, so even an offer whose items can't
            // be shown gets its own colours.
            ShowColors(stuff, good.Offer?.Rareness ?? stuff.Rareness);
            if (FindItems(stuff) is { } offerItems)
                items = offerItems;
            else
                Log.Error(MisfitMessage);
        }
        // A character is shown wherever it stands in the list. For a chest followed by a
        // character, the character gets the pedestal and the title, while the lines still describe
        // both.
        var visitor = Array.Find(items, static item => item.Type == ClientStuffType.Character);
        Visitor = visitor is null ? null : Showcase.Localizer.Localize(visitor.LabelLocalizationKey);
        ShowItem(visitor ?? items.FirstOrDefault(), StuffContextType.OfferLarge);
        // A single item leaves room for its contents.
        var inside = items is [var only] ? Showcase.DescribeInside(only) : [];
        // Reading items[0] can't fail here, because inside is only filled if there is exactly one
        // item.
        Caption = inside.Count == 0 ? Showcase.Localizer.Localize("PURCHASE_TOGETHER") : Showcase.GetInsideCaption(items[0]);
        // A single chest is described by its contents. A single item without contents, or several
        // items, get lines for the items themselves.
        ShowLines(inside.Count > 0 ? inside : Showcase.Describe(items));
    }
}

/// <summary>An offer with two or three items.</summary>
public sealed class ShopPurchasingDataOfferViewModel(ShopPurchasingDataOfferModel model, PurchaseShowcase showcase)
    : ShopPurchasingDataOfferViewModelBase<ShopPurchasingDataOfferModel, ShopPurchasingDataOfferViewModel>(model, showcase)
{
    protected override string MisfitMessage => $"{nameof(ShopPurchasingDataOfferViewModel)} VM supports only two or three stuffs in offer";

    /// <summary>
    /// The length is checked before null entries are dropped: an array of three with one null gives
    /// two items, while an array of four gives null and the error message. A missing SetData also
    /// counts as a misfit. The order of SetData is kept, and the first item is the one shown if
    /// there is no character.
    /// </summary>
    protected override StuffData[]? FindItems(StuffData stuff) =>
        stuff.Data.GetValueOrDefault("SetData") is StuffData?[] { Length: 2 or 3 } items ? [.. items.OfType<StuffData>()] : null;
}

/// <summary>An offer with one item.</summary>
public sealed class ShopPurchasingDataOfferMediumViewModel(ShopPurchasingDataOfferMediumModel model, PurchaseShowcase showcase)
    : ShopPurchasingDataOfferViewModelBase<ShopPurchasingDataOfferMediumModel, ShopPurchasingDataOfferMediumViewModel>(model, showcase)
{
    protected override string MisfitMessage => $"This {nameof(ShopPurchasingDataOfferMediumViewModel)} VM support only one stuff in offer";

    /// <summary>
    /// Without SetData the good is itself the item. With it, the array must hold exactly one entry
    /// that isn't null; an empty array, two entries or a value of another type give null.
    /// </summary>
    protected override StuffData[]? FindItems(StuffData stuff) => !stuff.Data.TryGetValue("SetData", out var items) ? [stuff]
        : items is StuffData?[] and [{ } only] ? [only]
        : null;
}
