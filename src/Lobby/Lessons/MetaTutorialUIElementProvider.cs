/*
 * Lets a tutorial lesson inspect and prepare the interface under one canvas: it resolves path
 * strings to live controls, reports their state, waits for a click and moves lists so that an item
 * is in view. Path lookups are not cached, so each query sees the interface as it is at that
 * moment. The force-scroll methods find their screen by view type, jump to the item and disable
 * the ScrollView. The matching restore method has to be called afterwards to enable it again.
 */
using System.Numerics;
using Engine;
using Engine.Ui;
using Engine.Views;
using Lobby.Arsenal;
using Lobby.BattlePass;
using Lobby.Shop;
using Lobby.TrophyRoad;
using Screens.Widgets.Layout;
using Screens.Widgets.Lists;

namespace Lobby.Lessons;

/// <summary>Finds controls by their paths, and scrolls the lists that contain them. Missing controls are ignored.</summary>
public interface IMetaTutorialUIElementProvider
{
    bool GetViewVisibility(Type viewType);

    bool GetUIElementVisibility(string path);

    /// <summary>Returns the centre of the control in world coordinates.</summary>
    Vector3 GetUIElementPosition(string path);

    Vector2 GetUIElementSize(string path);

    RectTransform? GetUIElementTransform(string path);

    /// <summary>Calls back after the next click on the button, or on any button inside the control.</summary>
    void WaitButtonClick(string path, Action onClick);

    void ShopScreenForceScrollToDailyReward();

    void ShopScreenRestoreScrollBehaviour();

    void ArsenalScreenForceScrollToCharacter(int sectionNumber);

    void ArsenalScreenRestoreScrollBehaviour();

    void TrophyRoadScreenForceScrollToReward(int goalIndex);

    void TrophyRoadScreenRestoreScrollBehaviour();

    void BattlePassScreenForceScrollToReward(int tierIndex);

    void BattlePassScreenRestoreScrollBehaviour();
}

public sealed class MetaTutorialUIElementProvider(Canvas canvas) : IMetaTutorialUIElementProvider
{
    private readonly Transform _uiRoot = canvas.Transform;

    /// <summary>
    /// An active view below an inactive ancestor does not count, because the search skips inactive
    /// branches.
    /// </summary>
    public bool GetViewVisibility(Type viewType) => _uiRoot.FindView(viewType) is not null;

    public bool GetUIElementVisibility(string path) => GetUIElementTransform(path) is { SceneObject.IsActive: true };

    /// <summary>
    /// Rect.Center is in the control's own space, so TransformPoint is needed to get world
    /// coordinates. A missing control gives the zero vector.
    /// </summary>
    public Vector3 GetUIElementPosition(string path) =>
        GetUIElementTransform(path) is { } element ? element.Transform.TransformPoint(new Vector3(element.Rect.Center, 0f)) : default;

    public Vector2 GetUIElementSize(string path) => GetUIElementTransform(path)?.Size ?? default;

    public RectTransform? GetUIElementTransform(string path) => TransformPathHelper.GetTransform(path, _uiRoot);

    /// <summary>
    /// The buttons are collected once, inactive ones included, so a button created later is not
    /// listened to. If the path leads to no button, onClick is never called.
    /// </summary>
    public void WaitButtonClick(string path, Action onClick)
    {
        Button[] buttons = [.. GetUIElementTransform(path)?.SceneObject.GetComponentsInChildren<Button>(includeInactive: true) ?? []];
        foreach (var button in buttons)
            button.Click.AddListener(OnClick);

        void OnClick()
        {
            // One click ends the wait on all collected buttons, not just on the clicked one. This
            // comes before onClick, so that the callback can start a new wait without meeting the
            // old listeners.
            foreach (var button in buttons)
                button.Click.RemoveListener(OnClick);
            onClick();
        }
    }

    public void ShopScreenForceScrollToDailyReward()
    {
        if (_uiRoot.FindView<ShopView>() is not { ViewModel: { } shop } view || Find<ScrollToNormalizedPositionAnimate>(view) is not { } scroller)
            return;
        shop.Model.SetCategory(ClientStoreGroupType.DailyReward);
        // A running animation could move the list on after the jump, so it is stopped before the
        // position is written.
        scroller.CancelAnimation();
        scroller.NormalizedScrollPosition = shop.ScrollToValue;
        // The view model gets the same horizontal value as the scroller, so that the two agree.
        // The vertical value is kept.
        shop.ScrollNormalizedValue = new Vector2(shop.ScrollToValue, shop.ScrollNormalizedValue.Y);
        SetScrollable(view, false);
    }

    public void ShopScreenRestoreScrollBehaviour()
    {
        if (_uiRoot.FindView<ShopView>() is not { } view)
            return;
        Find<ScrollToNormalizedPositionAnimate>(view)?.CancelAnimation();
        SetScrollable(view, true);
    }

    public void ArsenalScreenForceScrollToCharacter(int sectionNumber)
    {
        if (_uiRoot.FindView<ArsenalView>() is not { ViewModel: { } arsenal } view)
            return;
        if (Find<ScrollToIndex>(view) is { } scroller)
        {
            // GetArsenalScreenCharacterButtonPath converts the number with the same FindPlace, so
            // the list stops at the card whose path the lesson gets.
            scroller.Index = arsenal.FindPlace(sectionNumber);
            // The index may be the same as before, although the player has scrolled away.
            scroller.NormalizedScrollPosition = scroller.NormalizedTargetPosition;
        }
        // This runs even if no ScrollToIndex was found: the list then stays where it is, but is
        // locked all the same.
        SetScrollable(view, false);
    }

    public void ArsenalScreenRestoreScrollBehaviour()
    {
        // Inactive screens are searched too, so scrolling comes back even if the arsenal has been
        // hidden in the meantime.
        if (_uiRoot.FindView<ArsenalView>(includeInactive: true) is { } view)
            SetScrollable(view, true);
    }

    public void TrophyRoadScreenForceScrollToReward(int goalIndex) => ScrollTo(_uiRoot.FindView<TrophyRoadView>(), goalIndex);

    public void TrophyRoadScreenRestoreScrollBehaviour() => ScrollBack(_uiRoot.FindView<TrophyRoadView>());

    public void BattlePassScreenForceScrollToReward(int tierIndex) => ScrollTo(_uiRoot.FindView<BattlePassView>(), tierIndex);

    public void BattlePassScreenRestoreScrollBehaviour() => ScrollBack(_uiRoot.FindView<BattlePassView>());

    /// <summary>
    /// The index is a position among the children of the ItemsView. With 5 items, 0 to 4 jump to an
    /// item, while -1 or 5 leave the list where it is. Scrolling is disabled in both cases.
    /// </summary>
    private static void ScrollTo(Component? view, int index)
    {
        if (view is null || Find<ScrollToTargetAnimate>(view) is not { } scroller)
            return;
        scroller.CancelAnimation();
        if (Find<ItemsView>(scroller)?.Transform.Children is { } items && index >= 0 && index < items.Count)
        {
            // A disabled scroller jumps without animation.
            scroller.Enabled = false;
            scroller.Target = items[index].Rect;
            scroller.ToTarget();
            scroller.Enabled = true;
            scroller.CancelAnimation();
        }
        SetScrollable(view, false);
    }

    /// <summary>
    /// Unlocks the list and also sends it to the MoveInParentWidget inside the scroller; the target
    /// is null if there is none. Returning early without a scroller leaves nothing locked, since
    /// ScrollTo makes the same check before it disables scrolling.
    /// </summary>
    private static void ScrollBack(Component? view)
    {
        if (view is null || Find<ScrollToTargetAnimate>(view) is not { } scroller)
            return;
        SetScrollable(view, true);
        scroller.CancelAnimation();
        scroller.Target = Find<MoveInParentWidget>(scroller)?.RectTransform;
        scroller.ToTarget();
    }

    /// <summary>
    /// Affects the first ScrollView found for the view, and does nothing if there is none.
    /// </summary>
    private static void SetScrollable(Component view, bool isScrollable) => Find<ScrollView>(view)?.Enabled = isScrollable;

    private static T? Find<T>(Component around)
        where T : class => around.SceneObject.GetComponentInChildren<T>(includeInactive: true);
}
