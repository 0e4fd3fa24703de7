/*
 * Runs the wardrobe of one character: lists its items by section, handles clicks, unlocks items
 * with cards and saves the choices. OnInitialize gets the context and creates the subjects and the
 * cache, so it must run before InitWithData, which loads a character and opens a section.
 * SetSection rebuilds the segments, whose clicks come back to OnItemClicked or
 * OnCollectionClicked. These change the equipment in the CustomizationCache, and OnDispose has it
 * saved. SelectedInventoryItem, SelectedItemInfo and the Presented ids are separate states: the
 * item picked, the description shown and what the character displays.
 */
using Client.Events.Analytics;
using Core.Rx.IoC;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.Customization;

/// <summary>The wardrobe of a character, as other screens open it.</summary>
public interface ICustomizeModel
{
    void InitWithData(int characterId, CustomizationSection sectionType);
}

/// <summary>
/// The wardrobe of a character. A click equips an item that the player owns, or tries it on if they don't. Changes are saved when the screen
/// closes.
/// </summary>
public sealed partial class CustomizeModel(
    IRoomController roomController,
    IUserProfileController profile,
    ISeenEntitiesManager seenEntities,
    ModelCollection<CustomizeSectionModel> sections,
    ModelCollection<CustomizeSegmentModel> segments,
    ILogger log) : ModelBase<CustomizeModel>(log), ICustomizeModel
{
    /// <summary>
    /// A stuff definition with this slot and the item's id as its EntityId is the one that
    /// TryUpgradeItem announces as the reward.
    /// </summary>
    private const SlotCode WholeItemSlotId = SlotCode.InventorySelf;

    /// <summary>
    /// Sets which sections exist and the order in which they are added. Each type also needs a case
    /// in FillSegmentsCache, which throws for unknown ones.
    /// </summary>
    private readonly CustomizationSection[] _sectionTypes =
        [CustomizationSection.Grave, CustomizationSection.Pedestal, CustomizationSection.Skin, CustomizationSection.Collection];

    /// <summary>
    /// Built for the current character by FillSegmentsCache. SetSection reads it without checking
    /// the key, so only sections from _sectionTypes can be opened, and only after InitWithData.
    /// </summary>
    private readonly Dictionary<CustomizationSection, ISegmentInfo[]> _segmentsCache = [];
    private ICustomizeContext _customizeContext = null!;
    private CustomizationCache _customizationCache = null!;
    /// <summary>
    /// The last value of the cache's marker stream, kept so that InitWithData can apply it once the
    /// segments exist.
    /// </summary>
    private bool _isAnyNewItemInCustomizationCache;
    /// <summary>
    /// Starts as true, so that closing the model before InitWithData saves nothing.
    /// </summary>
    private bool _isCurrentCharacterLocked = true;
    /// <summary>
    /// Emits before the segments are replaced, and _segmentChangedEnd after it, so that listeners
    /// know when the lists are complete.
    /// </summary>
    private ISubject<CustomizationSection> _segmentChangedBegin = null!;
    private ISubject<CustomizationSection> _segmentChangedEnd = null!;
    private ISubject<(CustomizationSection Section, bool IsEquipped)> _onItemClick = null!;
    private ISubject<StuffRewardDescription> _onItemUpgraded = null!;
    private ISubject<Exception?> _itemUpgradeError = null!;
    private ISubject<Exception> _itemEquippedServerError = null!;

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    /// <summary>Null if there is nothing to describe.</summary>
    [Observable] public partial SelectedItemInfo? SelectedItemInfo { get; private set; }

    /// <summary>The item that the player has selected in the list.</summary>
    [Observable] public partial IInventoryCustomizationItemRx? SelectedInventoryItem { get; private set; }

    [Observable] public partial CustomizationSection ActiveSectionType { get; private set; }

    [Observable] public partial int HardCurrency { get; private set; }

    // The items shown on the character, which are equipped or only tried on.
    [Observable] public partial int PresentedPedestalId { get; private set; }

    [Observable] public partial int PresentedGraveId { get; private set; }

    [Observable] public partial int PresentedSkinId { get; private set; }

    [Observable] public partial int CurrentCharacterId { get; private set; }

    [Observable] public partial int UnlockedItemsCount { get; private set; }

    [Observable] public partial int TotalItemsCount { get; private set; }

    /// <summary>Whether the player is trying on an item for which they have all cards.</summary>
    public bool CanUpgradeSelectedItem => SelectedItemInfo is { IsLocked: true }
        && SelectedInventoryItem?.Item is { Level: 0, IsHidden: false, RequiredCards: > 0 and var required, CurrentCards: var cards } && cards >= required;

    /// <summary>Whether the player is trying on an item that they can buy.</summary>
    public bool IsSelectedItemSold => SelectedItemInfo is { IsLocked: true } && SelectedInventoryItem is { Item.ItemDef.DirectBuyGoodId: > 0 };

    public ModelCollection<CustomizeSectionModel> Sections => sections;

    public ModelCollection<CustomizeSegmentModel> Segments => segments;

    public IObservable<CustomizationSection> SegmentChangedBegin => _segmentChangedBegin;

    public IObservable<CustomizationSection> SegmentChangedEnd => _segmentChangedEnd;

    /// <summary>Emits when the player has equipped an item or collection that they own, or taken an item off.</summary>
    public IObservable<(CustomizationSection Section, bool IsEquipped)> OnItemClick => _onItemClick;

    /// <summary>Emits when an item has been unlocked with its cards.</summary>
    public IObservable<StuffRewardDescription> OnItemUpgraded => _onItemUpgraded;

    /// <summary>Emits when an item couldn't be unlocked: null if the server has refused, or if the definitions don't contain the item.</summary>
    public IObservable<Exception?> ItemUpgradeError => _itemUpgradeError;

    public IObservable<Exception> ItemEquippedServerError => _itemEquippedServerError;

    public void InitWithData(int characterId, CustomizationSection sectionType)
    {
        CurrentCharacterId = characterId;
        // A character missing from the profile isn't owned. Its wardrobe still opens, but
        // OnDispose won't save the choices.
        _isCurrentCharacterLocked = !profile.Characters.ContainsKey(characterId);
        // Comes before the rest, because the equipped items, the counts and the segments below are
        // read from the cache.
        _customizationCache.FillCacheData(characterId);
        PresentEquippedItems();
        var items = _customizationCache.CustomizationItems.Values;
        TotalItemsCount = _customizationCache.CustomizationItems.Count;
        // Counted in full only here. Later unlocks are added to it by OnNewItemsUnlocked.
        UnlockedItemsCount = items.Count(static item => item.Item is { IsComplete: true, IsHidden: false });
        FillSegmentsCache();
        // A marker value that arrived before FillSegmentsCache was checked against missing or
        // earlier segments, so it is applied again.
        OnAttentionMarkersUpdated(_isAnyNewItemInCustomizationCache);
        SetSection(sectionType);
    }

    /// <summary>Unlocks an item if the player has all of its cards.</summary>
    public void TryUpgradeItem(IInventoryCustomizationItemRx selectedItem)
    {
        var item = selectedItem.Item;
        // Only the first unlock passes: level 0 with 10 of 10 cards goes on, while level 1, or 9
        // of 10 cards, returns without emitting anything.
        if (item.Level != 0 || item.CurrentCards < item.RequiredCards)
            return;
        // Looked up before the request, so that a missing definition is reported without the
        // server unlocking the item.
        if (_customizeContext.StuffDefs.Values.FirstOrDefault(stuff => stuff.EntityId == item.Id && stuff.SlotId == WholeItemSlotId) is not { } whole)
        {
            _itemUpgradeError.OnNext(null);
            return;
        }
        var reward = new StuffRewardDescription { StuffId = whole.Id, Amount = 1 };
        _customizeContext.UpgradeItem(item.Id).Subscribe(
            isUpgraded =>
            {
                // A refusal arrives as a value and is passed on as null. A failed request goes to
                // the error handler below, which passes on its exception.
                if (!isUpgraded)
                {
                    _itemUpgradeError.OnNext(null);
                    return;
                }
                CustomizeAnalyticExtension.SendGameViewEventItemReceived(item.Id);
                // Only announces the reward. Equipping the item, if it is still being tried on, is
                // left to OnNewItemsUnlocked.
                _onItemUpgraded.OnNext(reward);
            },
            _itemUpgradeError.OnNext).AddTo(CompositeDisposable);
    }

    protected override void OnInitialize()
    {
        // A missing room and a missing context both end in this exception, so the model fails on
        // opening and not at the first click.
        _customizeContext = roomController.Room?.RequestContext<ICustomizeContext>()
            ?? throw new InvalidOperationException("Customization is not available in this room");
        _onItemUpgraded = RxExtensions.CreateSubject<StuffRewardDescription>().AddTo(CompositeDisposable);
        _itemUpgradeError = RxExtensions.CreateSubject<Exception?>().AddTo(CompositeDisposable);
        _itemEquippedServerError = RxExtensions.CreateSubject<Exception>().AddTo(CompositeDisposable);
        _onItemClick = RxExtensions.CreateSubject<(CustomizationSection Section, bool IsEquipped)>().AddTo(CompositeDisposable);
        _segmentChangedBegin = RxExtensions.CreateSubject<CustomizationSection>().AddTo(CompositeDisposable);
        _segmentChangedEnd = RxExtensions.CreateSubject<CustomizationSection>().AddTo(CompositeDisposable);
        _customizationCache = new CustomizationCache(_customizeContext, profile, Log).AddTo(CompositeDisposable);
        _customizationCache.Initialize();
        _customizationCache.AttentionMarkersWasUpdate.Subscribe(OnAttentionMarkersUpdated).AddTo(CompositeDisposable);
        _customizationCache.NewItemsWasUnlocked.Subscribe(OnNewItemsUnlocked).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(amount => HardCurrency = amount).AddTo(CompositeDisposable);
        // The collection is passed in from outside and may still hold sections, to which AddNew
        // would append.
        sections.Clear();
        foreach (var type in _sectionTypes)
        {
            sections.AddNew(type, static (type, section) => section.InitializeFromData(type))
                .OnSectionSelected.Subscribe(section => SetSection(section.Type)).AddTo(CompositeDisposable);
        }
    }

    /// <summary>
    /// Rebuilds the description from the selected item and emits only the end of a section change,
    /// since the segments stay as they are.
    /// </summary>
    protected override void OnRefresh()
    {
        SelectedItemInfo = SelectedInventoryItem is { } selected ? new(selected.Item) : null;
        _segmentChangedEnd.OnNext(ActiveSectionType);
    }

    protected override void OnDispose()
    {
        if (!_isCurrentCharacterLocked)
            _customizationCache.SaveSelectedItemsToServer();
        // Back to the initial value, so that disposing again doesn't save until InitWithData has
        // found an owned character.
        _isCurrentCharacterLocked = true;
        ResetSelection();
        sections.Clear();
        segments.Clear();
    }

    private void FillSegmentsCache()
    {
        _segmentsCache.Clear();
        foreach (var section in _sectionTypes)
        {
            // The default item of each type is left out and so appears in no segment. The rest is
            // narrowed to items with a collection for the Collection section, and to the section's
            // own item type for the others.
            IInventoryCustomizationItemRx[] items =
            [
                .. _customizationCache.CustomizationItems.Values.Where(item => _customizationCache.DefaultItems[item.Item.ItemType] != item.Item.Id
                    && (section == CustomizationSection.Collection ? item.Item.HasCollection : item.Item.ItemType == section.GetItemType())),
            ];
            // The Collection section gets one segment for each collection, the others a fixed
            // three. All segments of a section receive the same items, and SetSection leaves out
            // those that end up with none.
            _segmentsCache[section] = section switch
            {
                CustomizationSection.Collection => [.. _customizationCache.Collections.Values.Select(collection => new SegmentInfo(collection, items, Log))],
                CustomizationSection.Grave or CustomizationSection.Pedestal or CustomizationSection.Skin =>
                [
                    new SegmentInfo(SegmentsType.ItemsFromCollection, items, Log),
                    new SegmentInfo(SegmentsType.Universal, items, Log),
                    new SegmentInfo(SegmentsType.Other, items, Log),
                ],
                _ => throw new InvalidOperationException($"Unknown section {section}"),
            };
        }
    }

    private void SetSection(CustomizationSection sectionType)
    {
        _segmentChangedBegin.OnNext(sectionType);
        foreach (var section in sections)
            section.IsActive = section.Type == sectionType;
        ActiveSectionType = sectionType;
        segments.Clear();
        segments.AddRange(_segmentsCache[sectionType].Where(static info => info.Items.Count > 0), (info, segment) =>
        {
            // The order matters as it does for CustomizeItemModel: initialize first, then give the
            // data, then subscribe to the clicks.
            segment.Initialize();
            segment.InitializeWithData(info, _isCurrentCharacterLocked);
            segment.OnItemClicked.Subscribe(OnItemClicked).AddTo(CompositeDisposable);
            segment.OnCollectionClicked.Subscribe(OnCollectionClicked).AddTo(CompositeDisposable);
        });
        // Ends any try-on from the section shown before, by putting the equipped items back on the
        // character.
        PresentEquippedItems();
        ResetSelection();
        // A collection has no single equipped item, so that section opens without a description.
        // The others describe the equipped item without marking it as selected.
        SelectedItemInfo = sectionType != CustomizationSection.Collection && _customizationCache.GetEquipped(sectionType.GetItemType()) is { } equipped
            ? new(equipped.Item)
            : null;
        _segmentChangedEnd.OnNext(sectionType);
    }

    private void PresentEquippedItems()
    {
        foreach (var slot in CustomizationCache.Slots)
            PresentEquippedItem(slot);
    }

    private void PresentEquippedItem(InventoryItemType slot)
    {
        // If GetEquipped returns null, the slot keeps the id that it presented before.
        if (_customizationCache.GetEquipped(slot) is { } equipped)
            PresentItem(equipped.Item);
    }

    private void PresentItem(ICustomizationItemRx item)
    {
        switch (item.ItemType)
        {
            case InventoryItemType.Pedestal:
                PresentedPedestalId = item.Id;
                break;
            case InventoryItemType.Grave:
                PresentedGraveId = item.Id;
                break;
            case InventoryItemType.Skin:
                PresentedSkinId = item.Id;
                var descriptor = PlayerDescriptor.FromSkinId(item.Id);
                // Replaced only if it differs or is still null, so presenting the same skin again
                // doesn't report a new descriptor.
                if (PlayerDescriptor?.IsEquals(descriptor) is not true)
                    PlayerDescriptor = descriptor;
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(item), item.ItemType, null);
        }
    }

    private void OnItemClicked(IInventoryCustomizationItemRx inventoryItem)
    {
        var item = inventoryItem.Item;
        // Must be sent before anything changes, because the event tells whether the item was
        // selected or equipped at the time of the click.
        CustomizeAnalyticExtension.SendGameViewEventItemPreview(inventoryItem, ActiveSectionType, SelectedInventoryItem);
        bool isSelected;
        if (item.IsComplete)
        {
            if (inventoryItem.IsEquipped)
                _customizationCache.Unequip(item.ItemType);
            else
                _customizationCache.EquipItem(inventoryItem);
            // Read back from the item after the cache has acted, so the selection follows what the
            // cache really did.
            isSelected = inventoryItem.IsEquipped;
        }
        else
        {
            // Trying on works as a toggle too. The first click on a locked item selects it, and
            // the second finds its id in SelectedItemInfo and takes it off. This has to be read
            // before the description is changed below.
            isSelected = SelectedItemInfo?.ItemId != item.Id;
        }
        ResetSelection();
        if (isSelected)
        {
            Select(inventoryItem);
        }
        else
        {
            SelectedItemInfo = null;
            // Puts the equipped item of this slot back in place of the one just taken off. Other
            // slots aren't touched.
            PresentEquippedItem(item.ItemType);
        }
        MarkAsSeen(item);
        if (item.IsComplete)
            _onItemClick.OnNext((item.ItemType.GetSectionType(), isSelected));
    }

    private void OnCollectionClicked(IItemCollectionRx? collection)
    {
        // Only a complete collection can be put on as a whole. For null or an incomplete one,
        // nothing changes and nothing is emitted.
        if (collection is not { IsComplete: true })
            return;
        foreach (var item in collection.CollectionItems)
        {
            // An item missing from the cache is logged and skipped, so the rest of the collection
            // is still equipped.
            if (!_customizationCache.CustomizationItems.TryGetValue(item.Id, out var inventoryItem))
            {
                Log.Error($"Cant find inventory item in cache with id {item.Id}");
                continue;
            }
            PresentItem(item);
            _customizationCache.EquipItem(inventoryItem);
            MarkAsSeen(item);
        }
        CustomizeAnalyticExtension.SendGameViewEventColletionSelectAll(collection, ActiveSectionType);
        SelectedItemInfo = new(collection);
        // Clears only the selected item. The description set just before stays and shows the
        // collection.
        ResetSelection();
        _onItemClick.OnNext((CustomizationSection.Collection, true));
    }

    /// <summary>
    /// Expects ResetSelection to have run, since it overwrites the reference without clearing the
    /// flag of the item selected before.
    /// </summary>
    private void Select(IInventoryCustomizationItemRx inventoryItem)
    {
        SelectedInventoryItem = inventoryItem;
        inventoryItem.UpdateSelection(true);
        SelectedItemInfo = new(inventoryItem.Item);
        CustomizeAnalyticExtension.SendGameViewEventItemSelected(inventoryItem, ActiveSectionType);
        PresentItem(inventoryItem.Item);
    }

    private void ResetSelection()
    {
        // The flag is kept on the item itself, so it must be cleared while the reference is still
        // there.
        SelectedInventoryItem?.UpdateSelection(false);
        SelectedInventoryItem = null;
    }

    private void MarkAsSeen(ICustomizationItemRx item)
    {
        if (item.AttentionMarkerType != AttentionMarkerType.None)
            seenEntities.MarkAsSeen(Category.CustomizationItem, item.Id);
    }

    private void OnAttentionMarkersUpdated(bool isAnyNew)
    {
        _isAnyNewItemInCustomizationCache = isAnyNew;
        foreach (var section in sections)
        {
            // Both must hold: the cache reports something new, and a segment of this section
            // contains it. A section that isn't in _segmentsCache yet shows nothing new.
            section.IsContainsNew = isAnyNew && _segmentsCache.TryGetValue(section.Type, out var infos)
                && infos.Any(static info => info.IsAnyNewItemsInSegment());
        }
    }

    private void OnNewItemsUnlocked(int count)
    {
        UnlockedItemsCount += count;
        // An item that the player was trying on stays on the character once they own it.
        if (SelectedInventoryItem is not { Item.IsComplete: true, IsEquipped: false } selected)
            return;
        _customizationCache.EquipItem(selected);
        // The earlier description was made while the item was still locked, so it is built again
        // from the unlocked one.
        SelectedItemInfo = new(selected.Item);
        // Without this, the item would get a marker a moment later.
        seenEntities.MarkAsSeen(Category.CustomizationItem, selected.Item.Id);
    }
}
