/*
 * Translates what a lesson wants to point at into a path string that can be resolved to a control
 * later. Fixed controls need only a UIPathNodeId, so the interface implements those getters itself
 * and sends them through GetPath, which asks the node system. The class adds the getters that
 * depend on an open screen: they find its view, read the view model and compute an index.
 * ViewSearch supplies the view lookup, here and for MetaTutorialUIElementProvider. A failed lookup
 * is reported as an empty string, so callers have to check for it.
 */
using Client.Widgets.Paths;
using Engine;
using Engine.Ui;
using Game.Common.Definitions.Models.Inventory;
using Lobby.Arsenal;

namespace Lobby.Lessons;

/// <summary>Finds the paths of the controls that lessons point at. The path of a missing control is empty.</summary>
public interface IMetaTutorialUIPathProvider
{
    /// <param name="viewType">The class of the screen's view.</param>
    string GetViewPath(Type viewType);

    /// <summary>
    /// Getters with a body in the interface can be called only through the interface type, not
    /// through a variable of type MetaTutorialUIPathProvider.
    /// </summary>
    string GetBackButtonPath() => GetPath(UIPathNodeId.BackButton);

    string GetTitleScreenChestsButtonPath() => GetPath(UIPathNodeId.TitleScreen_ChestsButton);

    string GetTitleScreenArsenalButtonPath() => GetPath(UIPathNodeId.TitleScreen_ArsenalButton);

    string GetTitleScreenBattleButtonPath() => GetPath(UIPathNodeId.TitleScreen_BattleButton);

    string GetTitleScreenBattlePAssButtonPath() => GetPath(UIPathNodeId.TitleScreen_BattlePassButton);

    string GetTitleScreenTrophyRoadButtonPath() => GetPath(UIPathNodeId.TitleScreen_TrophyRoadButton);

    string GetTitleScreenShopButtonPath() => GetPath(UIPathNodeId.TitleScreen_ShopButton);

    string GetTrophyRoadScreenRewardButtonPath(int rewardIndex) => GetPath(UIPathNodeId.TrophyRoadScreen_RewardButton, rewardIndex);

    /// <param name="sectionNumber">The character's index among all characters. Its card may be at another position.</param>
    string GetArsenalScreenCharacterButtonPath(int sectionNumber);

    string GetShopScreenFreeRewardButtonPath(int goodIndex) => GetPath(UIPathNodeId.ShopScreen_FreeRewardButton, goodIndex);

    /// <param name="slot">The slot of the new item, or null for the slot unlocked last.</param>
    string GetArsenalCharacterInfoScreenNewAbilityButtonPath(InventoryItemType? slot = null);

    string GetArsenalSelectUpgradeButtonPath();

    string GetArsenalCharacterInfoScreenUpgradeButtonPath() => GetPath(UIPathNodeId.ArsenalCharacterInfoScreen_UpgradeButton);

    string GetArsenalCharacterInfoScreenSelectButtonPath() => GetPath(UIPathNodeId.ArsenalCharacterInfoScreen_SelectButton);

    string GetArsenalUpgradeCharacterScreenUpgradeButtonPath() => GetPath(UIPathNodeId.ArsenalUpgradeCharacterScreen_UpgradeButton);

    string GetBattlePassScreenTierFreeRewardButton(int tierIndex) => GetPath(UIPathNodeId.BattlePassScreen_TierFreeReward, tierIndex);

    string GetRewardsScreenNextRewardButton() => GetPath(UIPathNodeId.RewardsScreen_NextReward);

    string GetRewardsScreenListOfRewards() => GetPath(UIPathNodeId.RewardsScreen_ListOfRewards);

    /// <summary>
    /// Serves step configurations, which store the node as a number. The cast checks nothing: a
    /// number without a matching enum member goes to the lookup as it is.
    /// </summary>
    string GetPathByNodeId(int nodeId) => GetPath((UIPathNodeId)nodeId);

    string GetPath(UIPathNodeId id);

    /// <param name="id">A control that exists several times, usually once in each item of a list.</param>
    /// <param name="index">The index of the control, or of the item that contains it.</param>
    string GetPath(UIPathNodeId id, int index);
}

public sealed class MetaTutorialUIPathProvider(Canvas canvas, IUIPathNodeSystem uiPathNodeSystem, ILogger log) : IMetaTutorialUIPathProvider
{
    private const int MaxDepth = 128;

    private readonly Transform _uiRoot = canvas.Transform;

    /// <summary>
    /// The path is relative to the canvas root. Hidden views are found too, so a path does not mean
    /// that the screen is showing.
    /// </summary>
    public string GetViewPath(Type viewType) =>
        _uiRoot.FindView(viewType, includeInactive: true) is { } view ? TransformPathHelper.GetPath(view.Transform, _uiRoot, MaxDepth) : "";

    /// <summary>
    /// The arsenal has to be open, as its view model supplies the place of the card. Otherwise the
    /// result is empty, without a warning in the log.
    /// </summary>
    public string GetArsenalScreenCharacterButtonPath(int sectionNumber) => _uiRoot.FindView<ArsenalView>()?.ViewModel is { } arsenal
        ? GetPath(UIPathNodeId.ArsenalScreen_CharacterButton, arsenal.FindPlace(sectionNumber))
        : "";

    public string GetArsenalCharacterInfoScreenNewAbilityButtonPath(InventoryItemType? slot = null)
    {
        if (_uiRoot.FindView<ArsenalCharacterInfoView>()?.ViewModel is not { } character)
            return "";
        // The perk is tried first, then the rage weapon, and the main weapon is the fallback
        // without a check. With the perk locked and the rage weapon unlocked, the slot becomes
        // RageWeapon and the button index 1. A slot given by the caller is used even if it is
        // locked.
        slot ??= !character.IsEquipmentPerkLocked ? InventoryItemType.Perk
            : !character.IsEquipmentRageLocked ? InventoryItemType.RageWeapon
            : InventoryItemType.MainWeapon;
        return GetPath(
            UIPathNodeId.ArsenalUpgradeCharacterScreen_AbilityButton,
            slot switch { InventoryItemType.Perk => 2, InventoryItemType.RageWeapon => 1, _ => 0 });
    }

    public string GetArsenalSelectUpgradeButtonPath()
    {
        if (_uiRoot.FindView<ArsenalPerkInfoView>()?.ViewModel is not { } equipment)
            return "";
        // Prefers the first card that is received but not selected, then the first that is not
        // selected, then index 0. If card 0 is selected, card 1 not received and card 2 received,
        // the result is 2; if card 2 were not received either, it would be 1.
        var index = Find(static card => card is { IsSelected: false, IsEquipmentReceived: true });
        return GetPath(UIPathNodeId.ArsenalUpgradeCharacterScreen_SelectPerkButton, Math.Max(0, index >= 0 ? index : Find(static card => !card.IsSelected)));

        // Returns -1 if no card fits. The position in Perks doubles as the button index, so the
        // buttons have to be in the same order.
        int Find(Func<ArsenalEquipmentInfoModel, bool> fits) => equipment.Perks.Select(static card => card.Model).ToList().FindIndex(card => fits(card));
    }

    /// <summary>
    /// A missing path does not stop the lesson here: MetaTutorialViewModel, for one, treats an
    /// empty path as having no target. The warning tells which id failed.
    /// </summary>
    public string GetPath(UIPathNodeId id)
    {
        if (uiPathNodeSystem.GetPath(id, out var path))
            return path;
        log.Warn($"[MetaTutorialUIPathProvider]: path for ({id}) doesn't exist.");
        return "";
    }

    /// <summary>
    /// The index is not checked here. One that the node system cannot resolve ends in the warning
    /// and an empty path.
    /// </summary>
    public string GetPath(UIPathNodeId id, int index)
    {
        if (uiPathNodeSystem.GetPath(id, index, out var path))
            return path;
        log.Warn($"[MetaTutorialUIPathProvider]: path for ({id} - {index}) doesn't exist.");
        return "";
    }
}

internal static class ViewSearch
{
    /// <summary>
    /// The cast cannot fail, because the search returns an instance of TView or null.
    /// </summary>
    public static TView? FindView<TView>(this Transform root, bool includeInactive = false)
        where TView : Component => (TView?)root.FindView(typeof(TView), includeInactive);

    /// <summary>Returns the first component of the type, in a depth-first search.</summary>
    public static Component? FindView(this Transform root, Type type, bool includeInactive = false)
    {
        // Cuts off the whole branch, so the objects below an inactive one are not examined,
        // whatever their own state.
        if (!includeInactive && !root.SceneObject.IsActive)
            return null;
        foreach (var component in root.SceneObject.Components)
        {
            // Subclasses match as well, and so do implementations if the type is an interface. An
            // object's own components take precedence over those of its children.
            if (type.IsInstanceOfType(component))
                return component;
        }
        foreach (var child in root.Children)
        {
            if (child.FindView(type, includeInactive) is { } component)
                return component;
        }
        return null;
    }
}
