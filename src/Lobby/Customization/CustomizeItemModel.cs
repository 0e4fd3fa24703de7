/*
 * Wraps one inventory item for a wardrobe tile and raises property notifications when that item
 * changes. Most properties hold no copy but read through _inventoryItem, so BindProperty watches
 * the item and reports the matching property name here. Initialize creates the click subject, the
 * container for the bindings and the purchase button. InitializeFromData then attaches an item and
 * can be called again to show another one.
 */
using System.Runtime.CompilerServices;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.Inventory;

namespace Lobby.Customization;

/// <summary>An item in the wardrobe, with the button that buys it. Most properties read the current state of the item.</summary>
public sealed partial class CustomizeItemModel(IRxFacade rxFacade, ISubModelFactory subModelFactory, ILogger log)
    : ModelWithSubModelBase<CustomizeItemModel>(subModelFactory, log)
{
    private IInventoryCustomizationItemRx _inventoryItem = null!;
    /// <summary>
    /// Holds only the subscriptions to the current item, apart from CompositeDisposable, so that
    /// they can be replaced while the model lives on.
    /// </summary>
    private ICompositeDisposable _propertyBindingCompositeDisposable = null!;
    private ISubject<IInventoryCustomizationItemRx> _onItemClicked = null!;

    public int Id => RxItem.Id;

    public ICustomizationItemRx RxItem => _inventoryItem.Item;

    /// <summary>Whether the player has selected the item in the list.</summary>
    public bool IsSelected => _inventoryItem.IsSelected;

    public bool IsEquipped => _inventoryItem.IsEquipped;

    public bool IsHiddenInArsenal => RxItem.IsHidden;

    public InventoryItemType ItemType => RxItem.ItemType;

    public WayOfReceiving WayOfReceiving => RxItem.WayOfReceiving;

    public int Level => RxItem.Level;

    public bool IsLocked => !RxItem.IsComplete;

    public int CurrentCards => RxItem.CurrentCards;

    public int RequiredCards => RxItem.RequiredCards;

    public AttentionMarkerType AttentionMarkerType => RxItem.AttentionMarkerType;

    /// <summary>
    /// Also true if no cards are required, since 0 &gt;= 0.
    /// </summary>
    public bool AreAllCardsCollected => CurrentCards >= RequiredCards;

    /// <summary>Whether the player doesn't own the character whose wardrobe this is.</summary>
    [Observable] public partial bool IsCharacterLocked { get; private set; }

    [Observable] public partial bool IsDirectBuyAvailable { get; private set; }

    [Observable] public partial PurchaseButtonSubModel? PurchaseButton { get; private set; }

    public IObservable<IInventoryCustomizationItemRx> OnItemClicked => _onItemClicked;

    /// <summary>Shows an item. Call <see cref="ModelBase{TSelf}.Initialize"/> first.</summary>
    public void InitializeFromData(IInventoryCustomizationItemRx itemRx, bool isCharacterLocked)
    {
        // Without this, the item shown before would keep raising notifications here.
        _propertyBindingCompositeDisposable.Clear();
        // Must be set before the bindings, because BindProperty notifies at once and listeners
        // then read the properties through this field.
        _inventoryItem = itemRx;
        IsCharacterLocked = isCharacterLocked;
        var item = itemRx.Item;
        BindProperty(item, item => item.Id, nameof(Id));
        BindProperty(item, item => item.IsHidden, nameof(IsHiddenInArsenal));
        BindProperty(item, item => item.ItemType, nameof(ItemType));
        BindProperty(item, item => item.WayOfReceiving, nameof(WayOfReceiving));
        BindProperty(item, item => item.Level, nameof(Level));
        BindProperty(item, item => item.IsComplete, nameof(IsLocked));
        BindProperty(item, item => item.CurrentCards, nameof(CurrentCards));
        BindProperty(item, item => item.RequiredCards, nameof(RequiredCards));
        BindProperty(item, item => item.AttentionMarkerType, nameof(AttentionMarkerType));
        // Depends on two values, so it is bound to both: it changes when the cards go from 9 to 10
        // of 10, and also when the requirement drops to 9.
        BindProperty(item, item => item.CurrentCards, nameof(AreAllCardsCollected));
        BindProperty(item, item => item.RequiredCards, nameof(AreAllCardsCollected));
        BindProperty(itemRx, item => item.IsEquipped, nameof(IsEquipped));
        BindProperty(itemRx, item => item.IsSelected, nameof(IsSelected));
        UpdateDirectBuyInfo(item.ItemDef);
    }

    public void UpdateDirectBuyInfo(BaseUpgradableItemDef itemDef)
    {
        // Without a positive id there is nothing to buy directly, and the button keeps whatever it
        // was given last.
        IsDirectBuyAvailable = itemDef.DirectBuyGoodId > 0;
        if (IsDirectBuyAvailable)
            PurchaseButton!.InitializeFromData(itemDef.DirectBuyGoodId);
    }

    public void OnClick() => _onItemClicked.OnNext(_inventoryItem);

    protected override void OnInitialize()
    {
        _onItemClicked = rxFacade.CreateSubject<IInventoryCustomizationItemRx>().AddTo(CompositeDisposable);
        _propertyBindingCompositeDisposable = rxFacade.CreateCompositeDisposable();
        PurchaseButton = CreateSubModel<PurchaseButtonSubModel>().AddTo(CompositeDisposable);
    }

    /// <summary>
    /// The container was not added to CompositeDisposable, so it has to be disposed here.
    /// </summary>
    protected override void OnDispose() => _propertyBindingCompositeDisposable.Dispose();

    /// <summary>
    /// The compiler fills accessor with the text of the lambda, for example "item =&gt;
    /// item.Level", so callers leave it out.
    /// </summary>
    private void BindProperty<TSource, TProperty>(
        IReactiveObject<TSource> source,
        Func<TSource, TProperty> itemProperty,
        string bindedPropertyName,
        [CallerArgumentExpression(nameof(itemProperty))] string accessor = "")
    {
        source.When(itemProperty, accessor).Subscribe(_ => OnPropertyChanged(bindedPropertyName)).AddTo(_propertyBindingCompositeDisposable);
        // Notifies without waiting for a change, so that listeners refresh when a reused model
        // gets another item.
        OnPropertyChanged(bindedPropertyName);
    }
}
