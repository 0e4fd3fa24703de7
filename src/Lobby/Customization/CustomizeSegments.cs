/*
 * Fills one wardrobe segment with sorted item models and turns its state into labels, colors and
 * tile sizes. The model must be initialized before InitializeWithData, which fills in the items,
 * passes their clicks on to OnItemClicked and recounts when a lock changes. The view model binds
 * its tiles to the same item collection and derives the rest from the model. Whether the segment
 * has a linked collection decides where the counts come from and which name is shown.
 */
using System.Numerics;
using Client.Themes;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Customization;

/// <summary>A group of items in the wardrobe, with the number of those that the player owns.</summary>
public sealed partial class CustomizeSegmentModel(ModelCollection<CustomizeItemModel> items, ILogger log) : ModelBase<CustomizeSegmentModel>(log)
{
    /// <summary>
    /// Holds the subscriptions to the current items apart from CompositeDisposable, so that a
    /// refill can drop them while the subjects and their subscribers live on.
    /// </summary>
    private ICompositeDisposable _itemCollectionDisposable = null!;
    private ISubject<IInventoryCustomizationItemRx> _onItemClicked = null!;
    private ISubject<IItemCollectionRx?> _onCollectionClicked = null!;

    public ModelCollection<CustomizeItemModel> Items => items;

    [Observable] public partial IItemCollectionRx? Collection { get; private set; }

    [Observable] public partial SegmentsType SegmentsType { get; private set; }

    [Observable] public partial int Total { get; private set; }

    [Observable] public partial int Current { get; private set; }

    [Observable] public partial bool HasNewItems { get; private set; }

    public IObservable<IInventoryCustomizationItemRx> OnItemClicked => _onItemClicked;

    /// <summary>Emits null if the segment isn't a collection.</summary>
    public IObservable<IItemCollectionRx?> OnCollectionClicked => _onCollectionClicked;

    /// <summary>
    /// Can be called again to refill the segment: the old subscriptions and item models are removed
    /// before the new ones are added.
    /// </summary>
    public void InitializeWithData(ISegmentInfo segmentInfo, bool isCurrentCharacterLocked)
    {
        Collection = segmentInfo.LinkedCollection;
        SegmentsType = segmentInfo.Type;
        // The item type is compared first, so an equipped pedestal still comes after every skin.
        // Within a type, default items lead, then equipped ones, then those with a higher
        // ownership weight: a complete item of level 3 weighs 13, an incomplete visible one 1 and
        // a hidden one 0. The attention marker only breaks the remaining ties.
        IInventoryCustomizationItemRx[] sorted =
        [
            .. segmentInfo.Items.OrderBy(GetItemTypeWeight)
                .ThenByDescending(static item => item.IsDefault)
                .ThenByDescending(static item => item.IsEquipped)
                .ThenByDescending(static item => GetOwnershipWeight(item.Item))
                .ThenByDescending(static item => item.Item.AttentionMarkerType.GetSortingWeight()),
        ];
        // Ends the subscriptions to the previous items before these are removed, so that they
        // can't forward clicks or trigger a recount during the refill.
        _itemCollectionDisposable.Clear();
        items.Clear();
        items.AddRange(sorted, (item, model) =>
        {
            model.Initialize();
            model.InitializeFromData(item, isCurrentCharacterLocked);
            model.OnItemClicked.Subscribe(_onItemClicked.OnNext).AddTo(_itemCollectionDisposable);
            // Unlocking an item changes the counter without a refill, so each lock change triggers
            // a recount.
            model.When(model => model.IsLocked).Subscribe(_ => UpdateItemCountInfo()).AddTo(_itemCollectionDisposable);
        });
        // A collection brings its own total, which needn't match the number of tiles here. Without
        // one, the tiles are counted, so this has to follow AddRange.
        Total = Collection?.Total ?? items.Count;
        UpdateItemCountInfo();
        HasNewItems = segmentInfo.IsAnyNewItemsInSegment();
    }

    public void OnClick() => _onCollectionClicked.OnNext(Collection);

    public void UpdateItemCountInfo()
    {
        // Refreshes the collection's counter before Unlocked is read below. Without a collection
        // the models are counted instead: 5 items of which 2 are locked give 3.
        Collection?.UpdateItemCounter();
        Current = Collection?.Unlocked ?? items.Count(static item => !item.IsLocked);
    }

    /// <summary>
    /// Lower weights come first in the ascending sort: skins, pedestals, graves, then all other
    /// types, which share 100 and are ordered by the later criteria.
    /// </summary>
    public static int GetItemTypeWeight(IInventoryCustomizationItemRx item) => item.Item.ItemType switch
    {
        InventoryItemType.Skin => 1,
        InventoryItemType.Pedestal => 2,
        InventoryItemType.Grave => 3,
        _ => 100,
    };

    protected override void OnInitialize()
    {
        // Owned by CompositeDisposable like the two subjects, so the item subscriptions end
        // together with the segment.
        _itemCollectionDisposable = RxExtensions.CreateCompositeDisposable().AddTo(CompositeDisposable);
        _onItemClicked = RxExtensions.CreateSubject<IInventoryCustomizationItemRx>().AddTo(CompositeDisposable);
        _onCollectionClicked = RxExtensions.CreateSubject<IItemCollectionRx?>().AddTo(CompositeDisposable);
    }

    protected override void OnDispose() => items.Clear();

    /// <summary>Returns the highest weight for items that the player owns, and the lowest for items that aren't available yet.</summary>
    private static int GetOwnershipWeight(ICustomizationItemRx item) => item switch
    {
        { IsComplete: true } => item.Level + 10,
        { IsHidden: true } => 0,
        _ => 1,
    };
}

public sealed partial class CustomizeSegmentViewModel(
    ViewModelCollection<CustomizeItemViewModel, CustomizeItemModel> items,
    CustomizeSegmentModel model,
    IColorThemeConfigs colorThemes,
    ILocalizer localizer,
    ILogger log) : ViewModelBase<CustomizeSegmentModel, CustomizeSegmentViewModel>(model, log)
{
    // The size of a tile. A collection fills one row with small ones. Other segments have few items, so theirs are tall.
    private static readonly Vector2 LargeCell = new(360f, 434f);
    private static readonly Vector2 SmallCell = new(360f, 278f);

    /// <summary>
    /// Goes by SegmentsType, while the name, the rareness and the cell size go by whether
    /// Collection is null. The two have to agree, or a segment gets the header of one kind and the
    /// tiles of the other.
    /// </summary>
    public string HeaderStates => Model.SegmentsType == SegmentsType.Collection ? "SuitItem-State" : "OthersItem-State";

    public bool IsSuitExclusive => Model.Collection is { IsExclusive: true };

    /// <summary>
    /// Stays false without a collection, even if the counter shows 3/3.
    /// </summary>
    public bool IsAllItemsReceived => Model.Collection is not null && Model.Current == Model.Total;

    /// <summary>
    /// Meant to be read through NameLabel, which picks it only if there is a collection. With null
    /// the id is left out of the key.
    /// </summary>
    public string SuitNameLabel => localizer.Localize($"CUSTOMIZE_COLLECTION_{Model.Collection?.Id.ToStringInvariant()}_NAME");

    public string SegmentNameLabel => localizer.Localize($"CUSTOMIZE_SEGMENT_TYPE_{Model.SegmentsType.ToString().ToUpperInvariant()}");

    public string CounterValueLabel => $"{Model.Current.ToStringInvariant()}/{Model.Total.ToStringInvariant()}";

    public string NameLabel => Model.Collection is null ? SegmentNameLabel : SuitNameLabel;

    public string? RarenessLabel =>
        Model.Collection is { } collection ? localizer.Localize($"RARENESS_{collection.Rareness.ToString().ToUpperInvariant()}_NAME") : null;

    public Color RarenessColor => Model.Collection is { } collection ? colorThemes.GetThemeForRareness(collection.Rareness).ShopPopupFooterSprite : default;

    public Vector2 CellSize => Model.Collection is null ? LargeCell : SmallCell;

    /// <summary>Whether another segment contains all items of this one.</summary>
    [Observable] public partial bool IsRepetition { get; set; }

    public ViewModelCollection<CustomizeItemViewModel, CustomizeItemModel> Items => items;

    public void Select() => Model.OnClick();

    /// <summary>
    /// The tiles follow the model's collection from here on, including refills, until OnDispose
    /// unbinds them.
    /// </summary>
    protected override void OnInitialize() => items.Bind(Model.Items);

    protected override void OnDispose() => items.Unbind();
}
