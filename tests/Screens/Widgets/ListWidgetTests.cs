/*
 * Checks widgets that scroll a list to a row, page or position, animate the sorting of rows, pin a
 * row or show objects in turn. Most tests share a list that the constructor builds in a windowless
 * host: a content of 2000 units in a viewport of 400, so 1600 can be scrolled. They set a
 * property, advance the host with Step and compare Top, the distance scrolled from the top. The
 * test framework creates a new instance for each test case, so none sees the scroll position of
 * another.
 */
using System.Numerics;
using Engine;
using Engine.Coroutines;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Screens.Widgets.Lists;

namespace Screens.Tests.Widgets;

public sealed class ListWidgetTests : IDisposable
{
    /// <summary>
    /// Field initializers run in this order, so the host exists before the canvas is created.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Canvas _canvas = Canvas.Create("Lists");
    private readonly ScrollView _list;
    private readonly VerticalLayout _rows;

    /// <summary>Creates a list with 20 rows of 100 units in a viewport of 400.</summary>
    public ListWidgetTests()
    {
        _list = Add<ScrollView>(_canvas, "List", 300f, 400f);
        _list.Viewport = _list.RectTransform;
        _rows = Add<VerticalLayout>(_list, "Rows", 300f, 0f);
        // With the pivot at the top, the content grows downwards when rows are added.
        _rows.RectTransform.Pivot = new Vector2(0.5f, 1f);
        // The content takes the height of its rows, while the rows keep their own 100 units
        // instead of being stretched.
        _rows.FitsHeight = true;
        _rows.ControlsHeight = false;
        _rows.ExpandsHeight = false;
        _list.Content = _rows.RectTransform;
        for (var i = 0; i < 20; i++)
            Add<Panel>(_rows, $"{i}", 300f, 100f);
        // Lets the layout settle, so that the content has its full height before a test scrolls.
        Step(2);
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ScrollToIndexCentersTheRow()
    {
        var jump = Add<ScrollToIndex>(_list, "Jump", 0f, 0f);
        jump.ScrollRect = _list;
        // Row 10 has its centre at 1050; minus half of the viewport, 200, that gives 850. Rows 0
        // and 19 would need -150 and 1750, which are limited to 0 and 1600. Index 20 doesn't
        // exist, and the list goes back to the top.
        foreach (var (index, top) in new[] { (10, 850f), (0, 0f), (19, 1600f), (20, 0f) })
        {
            jump.Index = index;
            Assert.Equal(top, Top, 1f);
        }
        // The offset is subtracted from the centred position: 850 - 60 = 790.
        jump.Offset = 60f;
        jump.Index = 10;
        Assert.Equal(790f, Top, 1f);
    }

    [Fact]
    public void AnimatedScrollingCanBeCancelledAndJumpsWhenDisabled()
    {
        var move = Add<ScrollToIndexAnimate>(_list, "Move", 0f, 0f);
        move.ScrollRect = _list;
        _list.VerticalNormalizedPosition = 1f;
        move.Index = 10;
        Step(10);
        Assert.InRange(Top, 100f, 800f);
        // Touching the list stops the animation.
        var hand = _list.SceneObject.AddComponent<ScrollToAnimateBreaker>();
        hand.BreakEvent.AddListener(move.CancelAnimation);
        // The handler is called directly, so this test needs no event system and no pointer data.
        hand.OnPointerDown(null!);
        var stopped = Top;
        Step(10);
        Assert.Equal(stopped, Top, 1f);
        // Setting the same index again continues it.
        move.Index = 10;
        Step(60);
        Assert.Equal(850f, Top, 1f);

        var target = Add<ScrollToTargetAnimate>(_list, "Target", 0f, 0f);
        target.ScrollRect = _list;
        target.Target = Row("3");
        // Disabling the widget must not move the list by itself. ToTarget then jumps without a
        // step: 350, the centre of row 3, minus 200 is 150.
        target.Enabled = false;
        Assert.Equal(850f, Top, 1f);
        target.ToTarget();
        Assert.Equal(150f, Top, 1f);
    }

    [Fact]
    public void ScrollPositionIsHeldWhileTheListSettles()
    {
        var jump = Add<ScrollToNormalizedPosition>(_list, "Jump", 0f, 0f);
        jump.ScrollRect = _list;
        jump.NormalizedPosition = 0.25f;
        // Position 1 is the top, so 0.25 leaves three quarters of 1600 above the view.
        Assert.Equal(1200f, Top, 1f);

        var move = Add<ScrollToNormalizedPositionAnimate>(_list, "Move", 0f, 0f);
        move.ScrollRect = _list;
        move.Speed = 2f;
        move.NormalizedPosition = 1f;
        Step(5);
        Assert.InRange(Top, 100f, 1100f);
        Step(16);
        // Something else moves the list at the last moment.
        _list.VerticalNormalizedPosition = 0.5f;
        // The widget still holds its goal here and undoes the outside change within one frame.
        Step(1);
        Assert.Equal(0f, Top, 1f);
        Step(3);
        // A few frames later the hold is over, and the same outside change must last. Without that
        // limit the player couldn't scroll away.
        _list.VerticalNormalizedPosition = 0.5f;
        Step(5);
        Assert.Equal(800f, Top, 1f);
        // A disabled widget jumps to its position at once.
        move.Enabled = false;
        move.NormalizedPosition = 0f;
        Assert.Equal(1600f, Top, 1f);
    }

    [Fact]
    public void NewIndexScrollsFromTheEndOfTheListUnlessConfiguredOtherwise()
    {
        var scroll = Add<ScrollToEverything>(_list, "Scroll", 0f, 0f);
        scroll.ScrollRect = _list;
        scroll.TemplateRoot = _rows.RectTransform;
        scroll.AnimationTime = 0.4f;
        Step(2);
        // By default a new index first puts the list at its end, 1600, and scrolls back from
        // there. When the reset is turned off, it starts from the current position, here the top.
        // The second case sets index 10 again, which must still start the scrolling.
        foreach (var (isKept, first) in new[] { (false, 1600f), (true, 0f) })
        {
            _list.VerticalNormalizedPosition = 1f;
            scroll.DoNotResetOnIndexChange = isKept;
            scroll.Index = 10;
            Assert.Equal(first, Top, 50f);
            // After 0.2 of the 0.4 seconds the list must be on its way but not there; the 12
            // further frames go past the end.
            Step(10);
            Assert.InRange(Math.Abs(Top - 850f), 100f, 700f);
            Step(12);
            Assert.Equal(850f, Top, 1f);
        }
        scroll.Target = Row("3");
        scroll.ToTarget();
        Step(100);
        Assert.Equal(150f, Top, 1f);
    }

    [Fact]
    public void IndexCountsTheVisibleRowsOfAllParts()
    {
        var second = Add<VerticalLayout>(_rows, "Second", 300f, 0f);
        second.FitsHeight = true;
        second.ControlsHeight = false;
        for (var i = 0; i < 5; i++)
            Add<Panel>(second, $"Second {i}", 300f, 100f);
        second.Transform.Children[0].SceneObject.SetActive(false);
        var scroll = _list.SceneObject.AddComponent<ScrollToIndexAnimateMultiChild>();
        scroll.ScrollRect = _list;
        // Disabled, so that setting the index jumps instead of animating.
        scroll.Enabled = false;
        second.SceneObject.AddComponent<RootProviderForMultiChildScroll>().Root = second.RectTransform;
        scroll.Index = 0;
        // The first visible row of this part, after 20 others.
        Assert.Equal(1850f, Top, 1f);
        // A part that is added later may come first.
        var first = Add<VerticalLayout>(_rows, "First", 300f, 0f);
        first.FitsHeight = true;
        first.ControlsHeight = false;
        Add<Panel>(first, "Only", 300f, 100f);
        first.Transform.SiblingIndex = 0;
        first.SceneObject.AddComponent<RootProviderForMultiChildScroll>().Root = first.RectTransform;
        // Index 0 must be looked up again although the value is the same. The part that comes
        // first in the hierarchy counts first, not the one that was added first.
        scroll.Index = 0;
        Assert.Equal(0f, Top, 1f);
    }

    [Fact]
    public void ButtonsToTheTargetAppearWhenItIsFarAway()
    {
        var target = _list.SceneObject.AddComponent<ScrollToTarget>();
        target.ScrollRect = _list;
        target.Target = Row("10");
        var buttons = Add<ScrollToTargetButtons>(_canvas, "Buttons", 0f, 0f);
        // Kept disabled until all its references are set, so that it starts with a complete setup.
        buttons.Enabled = false;
        buttons.MinButton = Add<Button>(_canvas, "Down", 9f, 9f);
        buttons.MaxButton = Add<Button>(_canvas, "Up", 9f, 9f);
        buttons.ScrollToTarget = target;
        buttons.Amount = 1f;
        target.Enabled = false;
        target.Enabled = true;
        buttons.Enabled = true;
        Step(2);
        // Row 10 lies from 1000 to 1100. At the top the view ends at 400, so the button downwards
        // appears; in the middle the view from 800 to 1200 contains the row; at the end, from
        // 1600, it lies above.
        foreach (var (position, down, up) in new[] { (1f, true, false), (0.5f, false, false), (0f, false, true) })
        {
            _list.VerticalNormalizedPosition = position;
            Step(2);
            Assert.Equal((down, up), (buttons.MinButton.SceneObject.IsActive, buttons.MaxButton.SceneObject.IsActive));
        }
        buttons.MaxButton.Click.Invoke();
        Assert.Equal(850f, Top, 1f);
    }

    [Fact]
    public void CurrentPageFollowsTheScrollPosition()
    {
        var pages = _list.SceneObject.AddComponent<VerticalScrollToIndex>();
        var changes = 0;
        pages.OnChangeTargetChildIndex.AddListener(() => changes++);
        _list.VerticalNormalizedPosition = 0f;
        Step(2);
        // The jump from the first to the last page raises a single change, not one for every page
        // in between.
        Assert.Equal((19, 1), (pages.TargetChildIndex, changes));
        pages.TargetChildIndex = 0;
        Assert.Equal(0f, Top, 1f);
    }

    [Fact]
    public void HorizontalPagesExcludeTheTemplate()
    {
        using var stage = new WidgetStage("""
            view Test
              scroll List size=200,50
                + HorizontalScrollToIndex HasTemplateInContent=true
                + ScrollResetPosition
                row Pages FitsWidth=true
                  node Template prefer=200,50 active=false
                  node A prefer=200,50
                  node B prefer=200,50
                  node C prefer=200,50
            """);
        var (list, pages) = (stage.Get<ScrollView>("List"), stage.Get<HorizontalScrollToIndex>("List"));
        stage.Step();
        // The inactive template is the first child but has no index, so A is page 0. Three pages
        // of 200 leave 400 to scroll, which puts B at 0.5.
        foreach (var (index, position) in new[] { (2, 1f), (1, 0.5f), (0, 0f) })
        {
            pages.TargetChildIndex = index;
            stage.Step();
            Assert.Equal((index, position), (pages.TargetChildIndex, list.HorizontalNormalizedPosition));
        }
        // 0.9 is 360 of 400 units, closer to C at 400 than to B at 200.
        list.HorizontalNormalizedPosition = 0.9f;
        stage.Step();
        Assert.Equal(2, pages.TargetChildIndex);
        // When the list is opened again, it starts at its first page.
        list.SceneObject.SetActive(false);
        list.SceneObject.SetActive(true);
        stage.Step();
        Assert.Equal(0, pages.TargetChildIndex);
    }

    [Theory]
    [InlineData(10, 3)]
    [InlineData(2, 19)]
    // The list can't scroll until the new place is in the middle.
    [InlineData(19, 17)]
    public void SortedRowFliesToItsNewPlace(int from, int to)
    {
        using var routines = new VellumCoroutineManager(new SceneObject("Coroutines").Transform, 4, 4, new TestLog());
        var sort = Add<ScrollElementSortWidget>(_canvas, "Sort", 0f, 0f);
        sort.Constructor(routines);
        sort.ScrollRect = _list;
        sort.LayoutGroup = _rows;
        sort.Curve = AnimationCurve.Linear(0f, 0f, 1f, 1f);
        sort.OverlayTransform = Add<Panel>(_canvas, "Over", 300f, 400f).RectTransform;
        // The rows are already in their new order when the animation starts, so the moved row is
        // found at its destination.
        var moved = _rows.Transform.Children[to];
        var places = new List<int>();
        sort.SelfIndexChanged.AddListener(() => places.Add(sort.SelfIndex));
        var landed = 0f;
        sort.EndScaleAnimation.AddListener(() => landed = moved.Position.Y);
        // A previous index of -1 means that there is no old place, and the row stays where it is.
        sort.BindingArgs = (-1, to);
        Assert.Equal(to, moved.SiblingIndex);

        sort.BindingArgs = (from, to);
        Run(0.1f);
        // The widget first puts the row back to its old place, so that the player sees where the
        // movement starts.
        Assert.Equal(from, moved.SiblingIndex);
        Run(2.2f);
        // During the flight the row belongs to the overlay and is missing from the list. The
        // second move therefore has to bring it back first, or the count of 20 below would fail.
        Assert.Equal(sort.OverlayTransform.Transform, moved.Parent);
        // A second move during the first one loses no row.
        sort.BindingArgs = (from, to);
        Assert.Equal(20, _rows.Transform.Children.Count);
        // Drops the indices reported by the first move, so that the order check covers a single
        // flight.
        places.Clear();
        Run(5f);
        Assert.Equal((_rows.Transform, to), (moved.Parent, moved.SiblingIndex));
        Assert.Equal(Vector3.One, moved.LocalScale);
        Assert.Equal((true, true), (_list.Enabled, _rows.Enabled));
        Assert.Equal(to, places[^1]);
        // The reported index may go just one way, towards the destination.
        Assert.Equal(to > from ? places.Order() : places.OrderDescending(), places);
        Assert.Equal(-(to * 100f + 50f), moved.LocalPosition.Y, 1f);
        // The row must not shift after the landing, when the layout group takes over its position
        // again.
        Assert.Equal(landed, moved.Position.Y, 1f);

        void Run(float seconds) => Step((int)(seconds / 0.02f));
    }

    /// <summary>For example, the player may close the screen.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    [InlineData(125)]
    public void RowsCanBeDestroyedDuringTheSortAnimation(int frames)
    {
        var log = new TestLog();
        using var routines = new VellumCoroutineManager(new SceneObject("Coroutines").Transform, 4, 4, log);
        var sort = Add<ScrollElementSortWidget>(_canvas, "Sort", 0f, 0f);
        sort.Constructor(routines);
        sort.ScrollRect = _list;
        sort.LayoutGroup = _rows;
        sort.OverlayTransform = Add<Panel>(_canvas, "Over", 300f, 400f).RectTransform;
        // Copied before the animation, because the moving row may leave the list and destroying
        // rows changes the children.
        var rows = _rows.Transform.Children.ToArray();
        sort.BindingArgs = (10, 3);
        Step(frames);
        foreach (var row in rows)
            row.SceneObject.DestroyNow();
        // Four more seconds let the animation run out. It must log nothing and still enable the
        // list and its layout again, or the list would stay locked.
        Step(200);
        Assert.Empty(log.Lines);
        Assert.Equal((true, true), (_list.Enabled, _rows.Enabled));
    }

    [Fact]
    public void OwnRowIsPinnedWhileItIsOutOfSight()
    {
        var pin = Add<OverlaidScrollTemplateWidget>(_canvas, "Pin", 300f, 400f);
        pin.Top = Add<Panel>(pin, "Top", 300f, 100f).RectTransform;
        pin.Top.SetAnchors(new Vector2(0.5f, 1f), new Vector2(0.5f, 1f));
        pin.Bottom = Add<Panel>(pin, "Bottom", 300f, 100f).RectTransform;
        pin.Bottom.SetAnchors(new Vector2(0.5f, 0f), new Vector2(0.5f, 0f));
        pin.TemplateRoot = Add<Panel>(pin, "Own", 300f, 100f).RectTransform;
        pin.CollectionRoots = [_rows.RectTransform];
        pin.Index = 10;
        pin.Height = 100f;
        // The tuple holds the scroll position and the expected vertical anchor, with null for a
        // hidden copy. Row 10 starts at 1000: from the top it is below the view and pinned to the
        // bottom edge (0), in the middle it is visible, and from the end it is above and pinned to
        // the top edge (1).
        foreach (var (position, anchor) in new (float, float?)[] { (1f, 0f), (0.5f, null), (0f, 1f) })
        {
            _list.VerticalNormalizedPosition = position;
            Step(2);
            Assert.Equal(anchor is not null, pin.TemplateRoot.SceneObject.IsActive);
            if (anchor is not null)
                Assert.Equal(anchor, pin.TemplateRoot.AnchorMin.Y);
        }
    }

    [Fact]
    public void ObjectsAreShownInTurn()
    {
        var turns = Add<DemonstrationScroll>(_canvas, "Turns", 200f, 100f);
        turns.Content = Add<HorizontalLayout>(turns, "Row", 200f, 100f).RectTransform;
        (turns.TargetSwitchPeriod, turns.AnimationTimeNormalizedFromSwitchPeriod) = (1f, 0.5f);
        var things = Enumerable.Range(0, 3).Select(i => Add<Panel>(_canvas, $"{i}", 200f, 100f).SceneObject).ToArray();
        turns.GlowBackground = Add<Panel>(_canvas, "Light", 200f, 100f).SceneObject;
        // The last object has no place in an interface and must be skipped, so the turn goes from
        // 2 straight back to 0.
        turns.ContentObjects = [.. things, new SceneObject("No part of an interface")];
        foreach (var shown in new[] { 0, 1, 2, 0 })
        {
            // A turn lasts one second, or 50 frames. The check comes after 40 of them, when a
            // single object must be active.
            Step(40);
            Assert.Equal([things[shown]], things.Where(static thing => thing.IsActive));
            Step(10);
        }
        // When they are shown again, each object still has only one background.
        turns.Enabled = false;
        turns.Enabled = true;
        Assert.All(things, static thing => Assert.Single(thing.Transform.Children));
        turns.ContentObjects = [things[1]];
        // A lone object must stay visible for more than two periods, as there is no other to
        // change to.
        Step(120);
        Assert.True(things[1].IsActive);
        turns.ContentObjects = null;
        Step(120);
        // Null is read back as an empty list, and the running widget must cope with it.
        Assert.Empty(turns.ContentObjects!);
    }

    [Theory]
    [InlineData(70f, 1, false)]
    [InlineData(30f, 0, true)]
    public void SwipeAcrossARowPressesTheButtonUnderIt(float degrees, int clicks, bool isMoved)
    {
        // Turns the mouse input below into pointer events for the button and the row.
        new SceneObject("Events").AddComponent<EventSystem>();
        var row = Add<ScrollRectCustom>(_canvas, "Row", 400f, 100f);
        // Moves the row above the shared list, which reaches 200 units up and would otherwise lie
        // under the same pointer.
        row.Transform.LocalPosition = new Vector3(0f, 400f, 0f);
        row.Viewport = row.RectTransform;
        row.Content = Add<Panel>(row, "Content", 1600f, 100f).RectTransform;
        var button = Add<Panel>(row.Content, "Button", 1600f, 100f).SceneObject.AddComponent<Button>();
        var count = 0;
        button.Click.AddListener(() => count++);
        row.HorizontalNormalizedPosition = 0.5f;
        var camera = _canvas.Camera!;
        var start = camera.WorldToScreen(new Vector2(row.Transform.Position.X, row.Transform.Position.Y));
        InputDevices.MoveMouse(start);
        Step(1);
        InputDevices.Press(Key.MouseLeft);
        Step(1);
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180f);
        // At 70 degrees the pointer moves about 9 sideways and 23 upwards, which counts as a
        // press. At 30 degrees it moves about 22 sideways and 12 upwards, which drags the row and
        // must not click.
        InputDevices.MoveMouse(start + new Vector2(cos, sin) * 25f);
        Step(2);
        InputDevices.Release(Key.MouseLeft);
        Step(1);
        Assert.Equal((clicks, isMoved), (count, Math.Abs(row.HorizontalNormalizedPosition - 0.5f) > 0.001f));
    }

    /// <summary>
    /// Uses the current height of the content, so it stays right when a test adds rows; 400 is the
    /// height of the viewport.
    /// </summary>
    private float Top => (1f - _list.VerticalNormalizedPosition) * (_rows.RectTransform.Size.Y - 400f);

    private RectTransform Row(string name) => _rows.Transform.Find(name)!.Rect!;

    private static T Add<T>(Component parent, string name, float width, float height)
        where T : Component
    {
        var child = parent.SceneObject.AddChild(name);
        // The size is set before the component is added, so the component finds it when it starts.
        child.Transform.Rect!.SizeDelta = new Vector2(width, height);
        return child.AddComponent<T>();
    }

    private void Step(int frames)
    {
        // Frames last 0.02 seconds, so 50 of them make one second.
        for (var i = 0; i < frames; i++)
            _host.Step(0.02f);
    }
}
