/*
 * Builds and keeps the items, collections and equipped choices of one character at a time.
 * Initialize must run first, since it creates the subjects that the observables expose and the
 * subscription holder that FillCacheData needs. FillCacheData then rebuilds the dictionaries from
 * the definitions, equips what the profile says the character wears and subscribes to the profile,
 * whose updates change the same item objects in place. EquipItem and Unequip change local state,
 * and SaveSelectedItemsToServer sends the slots that differ from the profile.
 */
using Core.Reflection;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Inventory;

namespace Lobby.Customization;

/// <summary>
/// A character's wardrobe while its screen is open. Equipped items stay here until they are saved; what the player owns follows the profile.
/// </summary>
public sealed class CustomizationCache(ICustomizeContext context, IUserProfileController profile, ILogger log)
    : ReactiveObject<CustomizationCache>, IDisposable
{
    /// <summary>
    /// Keyed by item id. The collections and the equipped slots refer to the same item objects, so
    /// progress written through this dictionary shows there too.
    /// </summary>
    private readonly Dictionary<int, IInventoryCustomizationItemRx> _customizationItems = [];
    private readonly Dictionary<int, IItemCollectionRx> _collections = [];
    private readonly Dictionary<InventoryItemType, IInventoryCustomizationItemRx> _equippedItems = [];
    private CharacterDef? _characterDef;
    private ICompositeDisposable? _compositeDisposable;
    private ISubject<bool>? _attentionMarkersWasUpdate;
    private ISubject<int>? _newItemsWasUnlocked;

    /// <summary>
    /// Loading equips these three slots and looks up their defaults. Other types get no entry in
    /// DefaultItems, so Unequip throws for them.
    /// </summary>
    public static InventoryItemType[] Slots { get; } = [InventoryItemType.Grave, InventoryItemType.Pedestal, InventoryItemType.Skin];

    /// <summary>
    /// 0 until the first FillCacheData. Dispose leaves the last character in place.
    /// </summary>
    public int CharacterId => _characterDef?.Id ?? 0;

    public IReadOnlyDictionary<int, IInventoryCustomizationItemRx> CustomizationItems => _customizationItems;

    public IReadOnlyDictionary<int, IItemCollectionRx> Collections => _collections;

    /// <summary>The items that the character wears unless others are equipped.</summary>
    public IReadOnlyDictionary<InventoryItemType, int> DefaultItems { get; private set; } = new Dictionary<InventoryItemType, int>();

    /// <summary>Emits whether any item has an attention marker.</summary>
    public IObservable<bool> AttentionMarkersWasUpdate => _attentionMarkersWasUpdate!;

    /// <summary>Emits the number of items that the player has just unlocked, and of all owned ones when the wardrobe is loaded.</summary>
    public IObservable<int> NewItemsWasUnlocked => _newItemsWasUnlocked!;

    public static int GetItemIdForSlot(CharacterDef.CharacterDefaultItems defaultItems, InventoryItemType itemType) => itemType switch
    {
        InventoryItemType.Perk => defaultItems.Perk,
        InventoryItemType.MainWeapon => defaultItems.MainWeapon,
        InventoryItemType.RageWeapon => defaultItems.RageWeapon,
        InventoryItemType.Pedestal => defaultItems.Pedestal,
        InventoryItemType.Grave => defaultItems.Grave,
        InventoryItemType.Skin => defaultItems.Skin,
        _ => throw new ArgumentOutOfRangeException(nameof(itemType), itemType, null),
    };

    /// <summary>
    /// Reads what the profile's character wears, while the other overload reads the defaults of the
    /// definition. Types without a slot, such as Character or None, throw in both.
    /// </summary>
    public static int GetItemIdForSlot(UserCharacterDto userDto, InventoryItemType itemType) => itemType switch
    {
        InventoryItemType.Perk => userDto.Perk,
        InventoryItemType.MainWeapon => userDto.MainWeapon,
        InventoryItemType.RageWeapon => userDto.RageWeapon,
        InventoryItemType.Pedestal => userDto.Pedestal,
        InventoryItemType.Grave => userDto.Grave,
        InventoryItemType.Skin => userDto.Skin,
        _ => throw new ArgumentOutOfRangeException(nameof(itemType), itemType, null),
    };

    public void Initialize()
    {
        // Ends the former subjects and subscriptions, so calling this twice doesn't leave two sets
        // of handlers. Whoever listened to the old subjects must subscribe again.
        Dispose();
        _compositeDisposable = RxExtensions.CreateCompositeDisposable();
        _attentionMarkersWasUpdate = RxExtensions.CreateSubject<bool>();
        _newItemsWasUnlocked = RxExtensions.CreateSubject<int>();
    }

    /// <summary>Loads the wardrobe of a character, whether the player owns it or not.</summary>
    public void FillCacheData(int characterId)
    {
        // Drops the former character's profile subscriptions before the dictionaries that their
        // handlers use are rebuilt.
        _compositeDisposable!.Clear();
        _characterDef = context.CharacterDefs[characterId];
        // The order matters: collections group the items created here, EquipWornItems falls back
        // on DefaultItems, and the profile subscriptions come last because their handlers update
        // the finished items and collections.
        CreateItems(characterId);
        CreateCollections();
        DefaultItems = Slots.ToDictionary(static slot => slot, slot => GetItemIdForSlot(_characterDef.DefaultItems, slot));
        foreach (var id in DefaultItems.Values)
            _customizationItems.GetValueOrDefault(id)?.MarkAsDefault();
        EquipWornItems(characterId);
        // StartWith runs the handler at once with the current calculator, so the markers are set
        // without waiting for a change.
        profile.OnAttentionMarkersUpdate.StartWith(profile.AttentionMarkersCalculator).Subscribe(OnAttentionMarkersUpdate).AddTo(_compositeDisposable);
        _compositeDisposable.Follow(profile, profile => profile.CustomizationItems, OnProfileUpdate);
    }

    /// <summary>
    /// Puts the item in the slot of its own type, one item per slot, without telling the server. An
    /// item whose id isn't in the loaded wardrobe is logged and ignored.
    /// </summary>
    public void EquipItem(IInventoryCustomizationItemRx item)
    {
        if (_characterDef is null)
        {
            log.Error("Call initialization for CustomizationRx first!");
            return;
        }
        var (id, slot) = (item.Item.Id, item.Item.ItemType);
        if (!_customizationItems.ContainsKey(id))
        {
            log.Error($"Trying to equip {slot} with Id: {id} but this item cannot be equipped on character {CharacterId}");
            return;
        }
        if (_equippedItems.TryGetValue(slot, out var equipped))
        {
            if (equipped == item)
                return;
            // The slot holds the reference to the old item, so its flag has to be cleared before
            // the slot is overwritten. Otherwise two items of one type would show as equipped.
            equipped.UpdateEquipment(false);
        }
        _equippedItems[slot] = item;
        item.UpdateEquipment(true);
    }

    /// <summary>Replaces the item with the character's default one.</summary>
    public void Unequip(InventoryItemType slot)
    {
        // If the default item isn't in the wardrobe, the slot keeps what it has, which may be
        // nothing.
        if (_customizationItems.TryGetValue(DefaultItems[slot], out var item))
            EquipItem(item);
    }

    /// <summary>Returns null if not even the default item is known.</summary>
    public IInventoryCustomizationItemRx? GetEquipped(InventoryItemType slot) => _equippedItems.GetValueOrDefault(slot);

    /// <summary>Saves the changes. The player must own the character.</summary>
    /// <returns>Emits true when the server has replied, even if it has refused, or else an error. Null if there is nothing to save.</returns>
    public IObservable<bool>? SaveSelectedItemsToServer()
    {
        var changed = CompareWithProfile();
        if (changed.Count == 0)
            return null;
        var result = RxExtensions.CreateSubject<bool>();
        // This subscription isn't added to _compositeDisposable, so loading another character or
        // disposing the cache doesn't cancel a save under way.
        context.SaveSelectedItems(changed, CharacterId).Subscribe(
            _ =>
            {
                result.OnNext(true);
                result.Dispose();
            },
            error =>
            {
                result.OnError(error);
                result.Dispose();
            });
        return result;
    }

    /// <summary>
    /// A null or empty list of characters admits everyone. With the list [3], character 3 passes
    /// and character 5 doesn't.
    /// </summary>
    public bool CanItemBeEquippedOnCharacter(BaseUpgradableItemDef itemDef, int characterId)
    {
        if (itemDef is ISlotInventory slot)
            return slot.ValidCharacters is not { Count: > 0 } characters || characters.Contains(characterId);
        log.Error($"Can't cast {itemDef.GetTypeName()} to def type {nameof(ISlotInventory)}");
        return false;
    }

    /// <summary>
    /// Can be called repeatedly, as the fields are set to null. The dictionaries stay filled, but
    /// FillCacheData needs Initialize again.
    /// </summary>
    public void Dispose()
    {
        _attentionMarkersWasUpdate?.Dispose();
        _newItemsWasUnlocked?.Dispose();
        _compositeDisposable?.Dispose();
        _attentionMarkersWasUpdate = null;
        _newItemsWasUnlocked = null;
        _compositeDisposable = null;
    }

    private void CreateItems(int characterId)
    {
        _customizationItems.Clear();
        foreach (var (id, definition) in context.InventoryModel.UpgradableInventoryItems)
        {
            if (CanItemBeEquippedOnCharacter(definition, characterId))
                _customizationItems.Add(id, new InventoryCustomizationItemRx(new CustomizationItemRx(definition, log)));
        }
    }

    /// <summary>
    /// Groups just the items that fit the character, so a collection's total leaves out the rest.
    /// Items whose collection has no definition stay in the wardrobe without a collection object.
    /// </summary>
    private void CreateCollections()
    {
        _collections.Clear();
        var groups = _customizationItems.Values
            .Select(static item => item.Item).Where(static item => item.Collection != 0).GroupBy(static item => item.Collection);
        foreach (var group in groups)
        {
            if (context.CollectionDefs.TryGetValue(group.Key, out var definition))
                _collections.Add(group.Key, new ItemCollectionRx(definition, [.. group]));
            else
                log.Error($"There are no def for collection Id {group.Key}");
        }
    }

    private void EquipWornItems(int characterId)
    {
        // Without this, a slot with neither a worn nor a default item would keep the former
        // character's item.
        _equippedItems.Clear();
        profile.Characters.TryGetValue(characterId, out var character);
        foreach (var slot in Slots)
        {
            // Items may have been removed from the definitions, or not fit this character.
            if (character is not null && _customizationItems.TryGetValue(GetItemIdForSlot(character, slot), out var worn) && worn.Item.ItemType == slot)
                EquipItem(worn);
            else
                Unequip(slot);
        }
    }

    /// <summary>
    /// Maps each changed slot to its new item id. If the profile has grave 10 and skin 20 while
    /// grave 10 and skin 25 are equipped, the result is skin 25 alone. A default that replaced an
    /// unusable worn item counts as a change too.
    /// </summary>
    private Dictionary<InventoryItemType, int> CompareWithProfile()
    {
        var character = profile.Characters[CharacterId];
        return _equippedItems.Values.Select(static item => item.Item)
            .Where(item => item.Id != GetItemIdForSlot(character, item.ItemType))
            .ToDictionary(static item => item.ItemType, static item => item.Id);
    }

    private void OnProfileUpdate(IReadOnlyDictionary<int, CustomizationItemEntry> items)
    {
        var unlocked = 0;
        foreach (var (id, entry) in items)
        {
            // The profile also lists items that this character can't use.
            if (!_customizationItems.TryGetValue(id, out var inventoryItem))
                continue;
            var item = inventoryItem.Item;
            var wasComplete = item.IsComplete;
            item.UpdateState(entry.Cards, entry.Level);
            // The counter reads IsComplete, so it must follow UpdateState. Items without a
            // collection have number 0, which CreateCollections leaves out, so nothing is found
            // for them.
            if (_collections.TryGetValue(item.Collection, out var collection))
                collection.UpdateItemCounter();
            // Counts the step from level 0 to a higher one. New items start at 0, so an owned item
            // counts on the first pass, while a later rise from 2 to 3 doesn't.
            if (!wasComplete && item.IsComplete)
                unlocked++;
        }
        // Sent once after the loop, so listeners find all items and collections up to date.
        if (unlocked > 0)
            _newItemsWasUnlocked!.OnNext(unlocked);
    }

    private void OnAttentionMarkersUpdate(AttentionMarkerTypeCalculator calculator)
    {
        var hasNew = false;
        foreach (var (id, item) in _customizationItems)
        {
            item.Item.UpdateAttentionMarkerType(calculator.GetMarkerForId(id));
            // Collects the flag without leaving the loop, as the remaining items need their
            // markers too.
            hasNew |= item.Item.AttentionMarkerType != AttentionMarkerType.None;
        }
        _attentionMarkersWasUpdate?.OnNext(hasNew);
    }
}
