/*
 * Sorts wardrobe items into segments for display, describes the current selection and maps screen
 * sections to item types. A SegmentInfo picks its items once, in its constructor, by collection or
 * by kind, and then checks itself and logs what is wrong without throwing. It keeps the live item
 * objects, whereas SelectedItemInfo copies values and doesn't follow later changes.
 */
using Client.Events.Analytics;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Customization;

/// <summary>The types of item groups in the wardrobe.</summary>
public enum SegmentsType
{
    /// <summary>
    /// Must stay 0: the SegmentInfo constructor for a collection doesn't set Type and relies on
    /// this default.
    /// </summary>
    Collection = 0,
    ItemsFromCollection = 1,
    Universal = 2,
    Other = 3,
}

/// <summary>The type of the selection: a collection or an item. Items have the same numbers as in <see cref="InventoryItemType"/>.</summary>
public enum CustomizationItemType
{
    Collection = 0,
    Perk = 1,
    MainWeapon = 2,
    RageWeapon = 3,
    Pedestal = 4,
    Grave = 5,
    Skin = 7,
}

/// <summary>
/// The two methods undo each other for the four named sections. The collection section is paired
/// with the type Character, and whatever has no counterpart, such as a weapon, becomes None.
/// </summary>
public static class SectionExtensions
{
    public static InventoryItemType GetItemType(this CustomizationSection section) => section switch
    {
        CustomizationSection.Collection => InventoryItemType.Character,
        CustomizationSection.Grave => InventoryItemType.Grave,
        CustomizationSection.Pedestal => InventoryItemType.Pedestal,
        CustomizationSection.Skin => InventoryItemType.Skin,
        _ => InventoryItemType.None,
    };

    public static CustomizationSection GetSectionType(this InventoryItemType itemType) => itemType switch
    {
        InventoryItemType.Pedestal => CustomizationSection.Pedestal,
        InventoryItemType.Grave => CustomizationSection.Grave,
        InventoryItemType.Character => CustomizationSection.Collection,
        InventoryItemType.Skin => CustomizationSection.Skin,
        _ => CustomizationSection.None,
    };
}

public interface ISegmentInfo
{
    SegmentsType Type { get; }

    /// <summary>Null unless the segment is a collection.</summary>
    IItemCollectionRx? LinkedCollection { get; }

    IReadOnlyList<IInventoryCustomizationItemRx> Items { get; }

    bool IsAnyNewItemsInSegment();
}

/// <inheritdoc cref="ISegmentInfo"/>
public sealed class SegmentInfo : ISegmentInfo
{
    private const int MaxInCollection = 3;

    public SegmentInfo(SegmentsType kind, IEnumerable<IInventoryCustomizationItemRx> items, ILogger log)
    {
        // Has to come before Items, because Filter reads Type.
        Type = kind;
        Items = [.. items.Where(item => Filter(item.Item))];
        ValidateSegmentInfo(log);
    }

    /// <summary>
    /// Takes the items whose collection number equals the collection's id. Type keeps its default,
    /// Collection, so the checks for collections apply.
    /// </summary>
    public SegmentInfo(IItemCollectionRx collection, IEnumerable<IInventoryCustomizationItemRx> items, ILogger log)
    {
        LinkedCollection = collection;
        Items = [.. items.Where(item => item.Item.Collection == collection.Id)];
        ValidateSegmentInfo(log);
    }

    public SegmentsType Type { get; }

    public IItemCollectionRx? LinkedCollection { get; }

    public IReadOnlyList<IInventoryCustomizationItemRx> Items { get; }

    /// <summary>
    /// Looks at the markers on each call, so the answer follows marker updates although the list is
    /// fixed.
    /// </summary>
    public bool IsAnyNewItemsInSegment() => Items.Any(static item => item.Item.AttentionMarkerType != AttentionMarkerType.None);

    /// <summary>
    /// Kinds can overlap: an item with collection 4 and no list of characters is in both
    /// ItemsFromCollection and Universal. Other takes those in neither. Collection gives nothing
    /// here, as it has its own constructor.
    /// </summary>
    private bool Filter(ICustomizationItemRx item) => Type switch
    {
        SegmentsType.ItemsFromCollection => item.HasCollection,
        SegmentsType.Universal => item.IsUniversal,
        SegmentsType.Other => !item.HasCollection && !item.IsUniversal,
        _ => false,
    };

    private void ValidateSegmentInfo(ILogger log)
    {
        if (Type != SegmentsType.Collection)
            return;
        if (LinkedCollection is null)
            log.Error("Segment type is collection, but no collection was found");
        // Three items pass and four are logged, but the extra ones stay in the segment.
        if (Items.Count > MaxInCollection)
            log.Error($"Segment type is collection contains more then {MaxInCollection} items: {string.Join(", ", Items.Select(static item => item.Item.Id))}");
    }
}

/// <summary>A snapshot of the selected item or collection, for the screen's description of it.</summary>
public sealed class SelectedItemInfo
{
    public SelectedItemInfo(ICustomizationItemRx item)
    {
        ItemId = item.Id;
        // A plain cast, which works because both enums use the same numbers. A new item type has
        // to be added to both with one value.
        ItemType = (CustomizationItemType)item.ItemType;
        Rareness = item.Rareness;
        WayOfReceiving = item.WayOfReceiving;
        IsLocked = !item.IsComplete;
    }

    /// <summary>
    /// WayOfReceiving keeps its default value, as a collection has none. It is locked until all of
    /// its items that the character can use are owned.
    /// </summary>
    public SelectedItemInfo(IItemCollectionRx collection)
    {
        ItemId = collection.Id;
        ItemType = CustomizationItemType.Collection;
        Rareness = collection.Rareness;
        IsLocked = !collection.IsComplete;
    }

    public int ItemId { get; }

    public CustomizationItemType ItemType { get; }

    public WayOfReceiving WayOfReceiving { get; }

    public RarenessCode Rareness { get; }

    public bool IsLocked { get; }

    /// <summary>
    /// Item 12 gives CUSTOMIZE_ITEM_12_NAME and collection 12 gives CUSTOMIZE_COLLECTION_12_NAME,
    /// so equal ids don't clash.
    /// </summary>
    public string NameLocaleKey => $"CUSTOMIZE_{(ItemType == CustomizationItemType.Collection ? "COLLECTION" : "ITEM")}_{ItemId.ToStringInvariant()}_NAME";
}
