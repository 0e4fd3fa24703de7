/*
 * Holds the observable state of the wardrobe in three layers: an item with the player's progress,
 * a wrapper with its selection, equipment and default flags, and a collection that counts owned
 * items. Fixed data is read from the definitions, while changing values have private setters and
 * go through the update methods. A collection doesn't listen to its items, so UpdateItemCounter
 * must be called after UpdateState has changed one of them.
 */
using Core.Reflection;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;

namespace Lobby.Customization;

/// <summary>A grave, pedestal or skin, with the player's progress.</summary>
public interface ICustomizationItemRx : IReactiveObject<ICustomizationItemRx>
{
    int Id { get; }

    string Name { get; }

    RarenessCode Rareness { get; }

    /// <summary>Whether the item isn't available to players yet.</summary>
    bool IsHidden { get; }

    InventoryItemType ItemType { get; }

    WayOfReceiving WayOfReceiving { get; }

    /// <summary>0 without a collection.</summary>
    int Collection { get; }

    bool HasCollection { get; }

    /// <summary>The characters that can use the item. If there are none, all characters can.</summary>
    IReadOnlyList<int>? Characters { get; }

    bool IsUniversal { get; }

    /// <summary>0 until the player owns it.</summary>
    int Level { get; }

    /// <summary>
    /// Means owned, that is, level 1 or higher, and not that the highest level is reached.
    /// </summary>
    bool IsComplete { get; }

    int CurrentCards { get; }

    /// <summary>The cards needed for the next level, or to unlock the item. 0 if the profile doesn't contain the item.</summary>
    int RequiredCards { get; }

    AttentionMarkerType AttentionMarkerType { get; }

    BaseUpgradableItemDef ItemDef { get; }

    /// <summary>
    /// Replaces the marker with the given one. CustomizationCache calls it for each item whenever
    /// the profile sends a new calculator, and None clears the marker.
    /// </summary>
    void UpdateAttentionMarkerType(AttentionMarkerType marker);

    void UpdateState(int cards, byte level);
}

public sealed partial class CustomizationItemRx : ReactiveObject<ICustomizationItemRx>, ICustomizationItemRx
{
    /// <summary>
    /// A definition that isn't an ISlotInventory is logged and leaves Characters null, which makes
    /// the item count as universal. CustomizationCache filters such definitions out before it gets
    /// here.
    /// </summary>
    public CustomizationItemRx(BaseUpgradableItemDef itemDef, ILogger log)
    {
        ItemDef = itemDef;
        if (itemDef is ISlotInventory slot)
            Characters = slot.ValidCharacters;
        else
            log.Error($"Can't cast def of type {itemDef.GetTypeName()} to type {nameof(ISlotInventory)}");
    }

    public BaseUpgradableItemDef ItemDef { get; }

    public IReadOnlyList<int>? Characters { get; }

    public int Id => ItemDef.Id;

    public string Name => ItemDef.Name;

    public RarenessCode Rareness => ItemDef.Rareness;

    public bool IsHidden => ItemDef.IsHiddenInArsenal;

    public InventoryItemType ItemType => ItemDef.ItemType;

    public WayOfReceiving WayOfReceiving => ItemDef.WayOfReceiving;

    public int Collection => ItemDef.CollectionId;

    public bool HasCollection => Collection > 0;

    /// <summary>
    /// True for a null list as well as an empty one, the same rule by which
    /// CanItemBeEquippedOnCharacter admits everyone.
    /// </summary>
    public bool IsUniversal => Characters is not { Count: > 0 };

    [Observable] public partial int Level { get; private set; }

    [Observable] public partial bool IsComplete { get; private set; }

    [Observable] public partial int CurrentCards { get; private set; }

    [Observable] public partial int RequiredCards { get; private set; }

    [Observable] public partial AttentionMarkerType AttentionMarkerType { get; private set; }

    public void UpdateAttentionMarkerType(AttentionMarkerType marker) => AttentionMarkerType = marker;

    /// <summary>
    /// Sets the progress from a profile entry. Items missing from the profile don't get this call
    /// and keep zero in all numbers.
    /// </summary>
    public void UpdateState(int cards, byte level)
    {
        CurrentCards = cards;
        Level = level;
        // Level must be assigned first, since this line and the next read it back.
        IsComplete = Level > 0;
        // The index is the current level, so entry 0 holds the cost of unlocking. The cap keeps
        // the index in range: with MaxLevel 5, levels 5 and 7 both read entry 5, so the list needs
        // an entry at MaxLevel itself.
        RequiredCards = ItemDef.UpgradeLevelsDef.LevelRequirements[Math.Min(Level, ItemDef.MaxLevel)].CardsAmount;
    }
}

/// <summary>An item in the wardrobe of a character.</summary>
public interface IInventoryCustomizationItemRx : IReactiveObject<IInventoryCustomizationItemRx>
{
    ICustomizationItemRx Item { get; }

    /// <summary>Whether the player has selected the item in the list.</summary>
    bool IsSelected { get; }

    bool IsEquipped { get; }

    /// <summary>Whether the character has the item from the start.</summary>
    bool IsDefault { get; }

    /// <summary>
    /// Sets the flag of this item alone. The caller has to deselect the one selected before.
    /// </summary>
    void UpdateSelection(bool isSelected);

    /// <summary>
    /// CustomizationCache.EquipItem calls this together with its slot dictionary. A direct call
    /// would make the flag disagree with what GetEquipped returns and what is saved.
    /// </summary>
    void UpdateEquipment(bool isEquipped);

    /// <summary>
    /// There is no way back: the flag lasts as long as the object, and loading a character creates
    /// new objects.
    /// </summary>
    void MarkAsDefault();
}

public sealed partial class InventoryCustomizationItemRx(ICustomizationItemRx item)
    : ReactiveObject<IInventoryCustomizationItemRx>, IInventoryCustomizationItemRx
{
    public ICustomizationItemRx Item => item;

    [Observable] public partial bool IsSelected { get; private set; }

    [Observable] public partial bool IsEquipped { get; private set; }

    [Observable] public partial bool IsDefault { get; private set; }

    public void UpdateSelection(bool isSelected) => IsSelected = isSelected;

    public void UpdateEquipment(bool isEquipped) => IsEquipped = isEquipped;

    public void MarkAsDefault() => IsDefault = true;
}

/// <summary>A collection of items, without those that the character can't use.</summary>
public interface IItemCollectionRx : IReactiveObject<IItemCollectionRx>
{
    int Id { get; }

    int Order { get; }

    bool IsExclusive { get; }

    RarenessCode Rareness { get; }

    int Total { get; }

    /// <summary>The number of items that the player owns.</summary>
    int Unlocked { get; }

    bool IsComplete { get; }

    IReadOnlyCollection<ICustomizationItemRx> CollectionItems { get; }

    /// <summary>
    /// Recounts from the items' present state. Call it after their UpdateState, or the numbers lag
    /// behind.
    /// </summary>
    void UpdateItemCounter();
}

public sealed partial class ItemCollectionRx : ReactiveObject<IItemCollectionRx>, IItemCollectionRx
{
    private readonly CustomizationCollectionDef _definition;

    public ItemCollectionRx(CustomizationCollectionDef definition, IReadOnlyCollection<ICustomizationItemRx> items)
    {
        (_definition, CollectionItems) = (definition, items);
        // Makes Total right from the start. In a freshly loaded wardrobe Unlocked is still 0,
        // until the profile's entries are applied.
        UpdateItemCounter();
    }

    public int Id => _definition.Id;

    public int Order => _definition.Order;

    public bool IsExclusive => _definition.IsExclusive;

    public RarenessCode Rareness => _definition.Rareness;

    [Observable] public partial int Total { get; private set; }

    [Observable] public partial int Unlocked { get; private set; }

    [Observable] public partial bool IsComplete { get; private set; }

    public IReadOnlyCollection<ICustomizationItemRx> CollectionItems { get; }

    public void UpdateItemCounter()
    {
        Total = CollectionItems.Count;
        Unlocked = CollectionItems.Count(static item => item.IsComplete);
        // Needs the two values above. With 2 of 3 items owned it is false, with 3 of 3 true; an
        // empty collection would count as complete, but grouping yields no empty ones.
        IsComplete = Unlocked >= Total;
    }
}
