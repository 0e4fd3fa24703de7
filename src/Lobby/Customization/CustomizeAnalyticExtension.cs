/*
 * Turns clicks and unlocks in the wardrobe into analytics events and publishes each one at once,
 * without keeping any state. CustomizeModel calls these methods while it handles the action, so an
 * event shows the items as they are at that moment.
 */
using Client.Events.Analytics;

namespace Lobby.Customization;

/// <summary>Publishes analytics events of the wardrobe.</summary>
public static class CustomizeAnalyticExtension
{
    /// <param name="inventoryItem">The item that was clicked.</param>
    /// <param name="activeSection">The open tab.</param>
    /// <param name="currentSelectedItem">The item that was selected before.</param>
    public static void SendGameViewEventItemPreview(
        IInventoryCustomizationItemRx inventoryItem, CustomizationSection activeSection, IInventoryCustomizationItemRx? currentSelectedItem)
    {
        var item = inventoryItem.Item;
        // With no earlier selection the equipped flag decides, so a first click on the item that
        // is already worn counts as selected.
        var isSelected = currentSelectedItem is null ? inventoryItem.IsEquipped : currentSelectedItem == inventoryItem;
        // The first match wins: a hidden item is Hidden even if it is complete, and a selected
        // item that isn't complete is AlreadySelected, not Locked.
        var status = item.IsHidden ? EventCustomizeItemState.Hidden
            : isSelected ? EventCustomizeItemState.AlreadySelected
            : item.IsComplete ? EventCustomizeItemState.Available
            : EventCustomizeItemState.Locked;
        new GameViewEventPreviewCustomizeItem(item.Id, activeSection.ToString(), status.ToString()).Publish();
    }

    public static void SendGameViewEventItemSelected(IInventoryCustomizationItemRx inventoryItem, CustomizationSection activeSection)
    {
        // Hidden or incomplete items send nothing, so trying on a locked item leaves only the
        // preview event.
        var item = inventoryItem.Item;
        if (item is { IsComplete: true, IsHidden: false })
            new GameViewEventSelectCustomizeItem(item.Id, item.Collection, activeSection.ToString()).Publish();
    }

    public static void SendGameViewEventItemReceived(int itemId) => new GameEventCustomizationReceiveItem(itemId).Publish();

    public static void SendGameViewEventColletionSelectAll(IItemCollectionRx collection, CustomizationSection activeSection) =>
        new GameViewEventSelectAllCustomizeCollection(
            collection.Id, activeSection.ToString(), [.. collection.CollectionItems.Select(static item => item.Id)]).Publish();
}
