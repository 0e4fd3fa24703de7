/*
 * Feeds simulated mouse, touch, key and text input to parts of the user interface and checks which
 * of them react. The input set through InputDevices takes effect when stage.Step advances a frame,
 * so the order of presses, movements and steps matters. Handlers add to a log or a counter, which
 * is then compared with the expected result. EventSystem.Current passes the input on and holds the
 * selected object; some tests switch it off to check that input no longer arrives. Positions are
 * measured from the lower left corner of the stage.
 */
using System.Numerics;
using Engine.Input;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class PointerTests
{
    [Fact]
    public void ClicksGoToTheTopmostPartThatCatchesPointers()
    {
        using var stage = new CanvasStage();
        var log = new List<string>();
        var below = AddButton("below", 0, 0, 100, 100);
        var above = AddButton("above", 50, 50, 50, 50);
        // An image on a button belongs to the button.
        stage.Add<Image>(0, 0, 20, 20, above.Transform);

        // Lies on the small image, which covers 50 to 70 and has no handler of its own.
        stage.Click(60, 60);
        stage.Click(20, 20);
        // A button that isn't interactable still catches the click, so no name is logged. Only
        // CatchesPointers = false lets the next click through to the button below. That is why
        // four clicks give three names.
        above.IsInteractable = false;
        stage.Click(60, 60);
        above.SceneObject.AddComponent<CanvasGroup>().CatchesPointers = false;
        stage.Click(60, 60);
        Assert.Equal("above below below", string.Join(' ', log));

        log.Clear();
        stage.Click(20, 20);
        // Without an active event system the second click is lost, and the log keeps a single
        // entry.
        EventSystem.Current!.SceneObject.SetActive(false);
        stage.Click(20, 20);
        Assert.Equal("below", string.Join(' ', log));

        Button AddButton(string name, float x, float y, float width, float height)
        {
            var button = stage.Add<Image>(x, y, width, height, name: name).SceneObject.AddComponent<Button>();
            button.Click.AddListener(() => log.Add(name));
            return button;
        }
    }

    /// <summary>
    /// The first click reveals the tested button, which is either created then or uncovered. After
    /// revealingTime and pause, two clicks and a key follow, so 3 means that all of them were
    /// accepted and 0 that all were blocked. A purchase is still blocked after a pause of 0.1
    /// seconds and open after 0.35. A single long step of 0.5 seconds doesn't count as waiting
    /// time. A button that isn't a purchase reacts at once.
    /// </summary>
    [Theory]
    [InlineData(true, false, 0.02f, 0.1f, 0)]
    [InlineData(true, false, 0.02f, 0.35f, 3)]
    // Opening the screen takes longer than the double click.
    [InlineData(true, false, 0.5f, 0f, 0)]
    [InlineData(false, false, 0.02f, 0f, 3)]
    // The first click closes a window above the button.
    [InlineData(true, true, 0.02f, 0.1f, 0)]
    [InlineData(true, true, 0.02f, 0.35f, 3)]
    [InlineData(true, true, 0.5f, 0f, 0)]
    public void DoubleClicksDoNotBuyWhatTheFirstClickHasRevealed(bool isPurchase, bool wasCovered, float revealingTime, float pause, int expected)
    {
        using var stage = new CanvasStage();
        var clicks = 0;
        if (wasCovered)
            AddPrice();
        // Lies above a price that was added before it. Without such a price, the click handler
        // adds one later, which then lies on top.
        var above = stage.Add<Image>(0, 0, 100, 100).SceneObject;
        above.AddComponent<Button>().Click.AddListener(() =>
        {
            if (wasCovered)
                above.SetActive(false);
            else
                AddPrice();
        });
        // The time a price spends under the cover must not count as time in which it was visible.
        Run(1f);
        stage.Click(50, 50);
        stage.Step(revealingTime);
        Run(pause);
        // Once the button reacts, even the fastest clicks count.
        stage.Click(50, 50);
        stage.Click(50, 50);
        // The key has to be blocked for as long as the clicks are.
        InputDevices.Press(Key.Space);
        stage.Step();
        Assert.Equal(expected, clicks);

        void AddPrice()
        {
            var price = stage.Add<Image>(0, 0, 100, 100).SceneObject.AddComponent<Button>();
            (price.IsPurchase, price.Key) = (isPurchase, Key.Space);
            price.Click.AddListener(() => clicks++);
        }

        void Run(float seconds)
        {
            // Many short frames instead of a long one. For 0 seconds there is no step at all.
            for (var time = 0f; time < seconds; time += 0.05f)
                stage.Step(0.05f);
        }
    }

    [Fact]
    public void PartsWithAScaleOfZeroCatchNoClicks()
    {
        using var stage = new CanvasStage();
        var clicks = 0;
        stage.Add<Image>(0, 0, 30, 30).SceneObject.AddComponent<Button>().Click.AddListener(() => clicks++);
        var popping = stage.Add<Image>(60, 60, 30, 30);
        // A scale of zero can't be inverted, so a pointer has no meaningful position within this
        // part. That must not be taken for a hit.
        popping.Transform.LocalScale = Vector3.Zero;
        stage.Click(10, 10);
        Assert.Equal(1, clicks);
        Assert.False(popping.RectTransform.Contains(new Vector2(10, 10)));
    }

    /// <summary>The entrance and the mouse both change the scale.</summary>
    [Theory]
    [InlineData("Pop")]
    [InlineData("Window")]
    public void ButtonsThatAppearBelowTheMouseReachTheirNormalScale(string entrance)
    {
        using var stage = new CanvasStage();
        // The button fills the stage, so it is under the mouse from the start, and the hover
        // effect overlaps with the entrance.
        InputDevices.MoveMouse(new Vector2(50, 50));
        var button = stage.Show($"view Menu\n  button Leave fill=0 enter={entrance}", "Menu").Transform.Children[0];
        for (var i = 0; i < 30; i++)
            stage.Step();
        // The view sets no HoverScale, so this is the default one. The entrance must not leave
        // another factor behind.
        Assert.Equal(1.05f, button.LocalScale.X, 0.001f);

        InputDevices.MoveMouse(new Vector2(500, 500));
        for (var i = 0; i < 30; i++)
            stage.Step();
        // Compared without a tolerance: the scale has to return to exactly 1.
        Assert.Equal(Vector3.One, button.LocalScale);
    }

    [Fact]
    public void DraggedListsFollowThePointerAndPreventClicks()
    {
        using var stage = new CanvasStage();
        var scroll = stage.Add<RectTransform>(0, 0, 100, 100).SceneObject;
        var content = Controls.AddScrollView(scroll).AddChild("Content").Transform.Rect!;
        var view = scroll.GetComponent<ScrollView>()!;
        Controls.SetContent(view, content);
        // Axis 1 is the height. The list is 100 high, so 200 units can be scrolled.
        content.SetSize(1, 300);
        var clicks = 0;
        var button = stage.Add<Image>(0, 200, 100, 100, content.Transform).SceneObject.AddComponent<Button>();
        button.Click.AddListener(() => clicks++);
        stage.Step();
        Assert.Equal(1, view.VerticalNormalizedPosition);

        InputDevices.MoveMouse(new Vector2(50, 20));
        // Presses the button, which lies at the top of the content and fills the visible area.
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        InputDevices.MoveMouse(new Vector2(50, 70));
        stage.Step();
        // The list also follows a pointer that has left it.
        InputDevices.MoveMouse(new Vector2(500, 120));
        stage.Step();
        // From 20 to 120 the pointer has moved by 100 of the 200 units. Moving up shows what is
        // further down, so the value drops from 1, the top, to 0.5.
        Assert.Equal(0.5f, view.VerticalNormalizedPosition, 0.01f);
        InputDevices.Release(Key.MouseLeft);
        stage.Step();
        Assert.Equal(0, clicks);

        view.Enabled = false;
        // Must not get stuck in the position: the next value set has to count again, even while
        // the view is disabled.
        view.VerticalNormalizedPosition = float.NaN;
        view.VerticalNormalizedPosition = 0;
        Assert.Equal(0, view.VerticalNormalizedPosition);
        content.SetSize(1, 50);
        // Content of 50 units fits into the view, so there is nothing to scroll and the list is at
        // its top.
        Assert.Equal(1, view.VerticalNormalizedPosition);
    }

    [Fact]
    public void TheWheelScrollsAListThatIsBeingDragged()
    {
        using var stage = new CanvasStage();
        var view = stage.Show("view A\n  scroll List fill=0\n    image Content height=2000", "A").GetComponentInChildren<ScrollView>()!;
        InputDevices.MoveMouse(new Vector2(50, 20));
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        Drag(60);
        var before = view.Content!.Transform.LocalPosition.Y;
        InputDevices.Scroll(-2);
        stage.Step();
        var wheeled = view.Content.Transform.LocalPosition.Y;
        Drag(70);
        // The drag has to go on from where the wheel has left the content: 10 more units of the
        // pointer move it by 10, instead of returning it to where it was before. Rounding hides
        // small float errors, and the tuple reports both results at once.
        Assert.Equal((true, 10f), (wheeled > before + 100f, MathF.Round(view.Content.Transform.LocalPosition.Y - wheeled)));

        void Drag(float y)
        {
            InputDevices.MoveMouse(new Vector2(50, y));
            stage.Step();
        }
    }

    [Theory]
    [InlineData(50, false)]
    [InlineData(2000, true)]
    public void ScrollBarsAreOnlyVisibleIfTheListCanScroll(int height, bool expected)
    {
        using var stage = new CanvasStage();
        var view = stage.Show($"""
            view A
              scroll List fill=0
                image Content height={height}
              node Bar right=0 width=8 top=0 bottom=0
                + ScrollBar View=List
                image Track fill=0
                image Thumb fill=0
            """, "A");
        stage.Step();
        // Only Track and Thumb are checked, not Bar, which carries the ScrollBar itself.
        Assert.All(view.Transform.Find("Bar")!.Children.ToArray(), part => Assert.Equal(expected, part.SceneObject.IsActive));
    }

    [Fact]
    public void PressingAnyPartOfAListStopsItsMovement()
    {
        using var stage = new CanvasStage();
        var view = stage.Show("view A\n  scroll List fill=0\n    column Rows FitsHeight=true", "A").GetComponentInChildren<ScrollView>()!;
        for (var i = 0; i < 40; i++)
        {
            var row = view.Content!.SceneObject.AddChild("Row");
            row.AddComponent<LayoutElement>().PreferredSize = new Vector2(100, 50);
            row.AddComponent<Image>();
            row.AddComponent<Button>();
        }
        // The rows that were just added already count.
        view.VerticalNormalizedPosition = 0.5f;
        var start = view.Content!.Transform.LocalPosition.Y;
        // 40 rows of 50 are 2000 units, of which 1900 can be scrolled; half of that is 950. The
        // position is measured from the middle of the view to the top of the content, which adds
        // 50.
        Assert.Equal(950, start - 50, 0.01f);

        InputDevices.MoveMouse(new Vector2(50, 20));
        InputDevices.Press(Key.MouseLeft);
        for (var i = 0; i < 4; i++)
        {
            // A movement is seen by the step after it, and the last one, to 85, only together with
            // the release. The list is thus let go while it is being moved and rolls on.
            stage.Step();
            InputDevices.MoveMouse(new Vector2(50, 40 + i * 15));
        }
        InputDevices.Release(Key.MouseLeft);
        stage.Step();
        Assert.True(IsMoving());
        // The pointer is over a row with a button of its own. The press must stop the list even
        // so.
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        Assert.False(IsMoving());

        // Takes a step to find out, so calling it also advances the stage.
        bool IsMoving()
        {
            var before = view.Content!.Transform.LocalPosition;
            stage.Step();
            return before != view.Content.Transform.LocalPosition;
        }
    }

    [Fact]
    public void ClickHandlersMayDestroyTheirObjectOrDisableAllInput()
    {
        using var stage = new CanvasStage();
        using var log = new CapturedLog();
        var clicks = new List<string>();
        // A part that only handles clicks, within a button that handles all events.
        var below = stage.Add<Image>(0, 0, 100, 100).SceneObject.AddComponent<Button>();
        // The innermost click handler wins: a click on the left half is logged as part and doesn't
        // reach the button around it.
        stage.Add<Image>(0, 0, 50, 100, below.Transform).SceneObject.AddComponent<ClickListener>().Clicked = () => clicks.Add("part");
        var above = stage.Add<Image>(50, 0, 50, 100).SceneObject.AddComponent<Button>();
        // Listeners run in the order in which they were added. The second one still has to be
        // called after the first has destroyed the button.
        above.Click.AddListener(above.SceneObject.DestroyNow);
        above.Click.AddListener(() => clicks.Add("above"));
        below.Click.AddListener(() => clicks.Add("below"));
        below.Click.AddListener(() => EventSystem.Current!.SceneObject.SetActive(false));

        stage.Click(20, 50);
        stage.Click(70, 50);
        Assert.Equal("part above", string.Join(' ', clicks));

        // Both touches end in the same step. The first one hits the lower button, since the upper
        // one is gone, and its handler disables the event system. The click of the second touch
        // must then be dropped, so the log doesn't get another part.
        InputDevices.Touch(1, new Vector2(70, 50));
        InputDevices.Touch(2, new Vector2(20, 50));
        stage.Step();
        InputDevices.Lift(1);
        InputDevices.Lift(2);
        stage.Step();
        Assert.Equal("part above below", string.Join(' ', clicks));
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void TheUppermostCanvasIsHitFirst()
    {
        using var stage = new CanvasStage();
        var upper = Canvas.Create("Upper", stage.Canvas.Camera!.Depth + 1f);
        // With the same texture as their target, a position means the same pixel on both canvases,
        // and the greater depth decides which is hit first.
        upper.Camera!.TargetTexture = stage.Canvas.Camera.TargetTexture;
        upper.Fit();
        var clicks = "";
        stage.Add<Image>(0, 0, 100, 100).SceneObject.AddComponent<Button>().Click.AddListener(() => clicks += "lower ");
        // The left half of a canvas with larger units.
        var left = upper.SceneObject.AddChild("Left");
        // Anchors are fractions of the parent, so this is the left half whatever the units are.
        left.Transform.Rect!.SetAnchors(Vector2.Zero, new Vector2(0.5f, 1f));
        left.Transform.Rect.SetOffsets(Vector2.Zero, Vector2.Zero);
        left.AddComponent<Image>();
        left.AddComponent<Button>().Click.AddListener(() => clicks += "upper ");
        stage.Click(20, 50);
        stage.Click(70, 50);
        upper.SceneObject.SetActive(false);
        stage.Click(20, 50);
        Assert.Equal("upper lower lower ", clicks);
        upper.SceneObject.DestroyNow();
    }

    [Fact]
    public void PressedButtonsShrinkRelativeToTheirOwnScale()
    {
        using var stage = new CanvasStage();
        var button = stage.Show("view A\n  button B fill=0 scale=0.5 HeldScale=0.9 HoverScale=1", "A").Transform.Children[0];
        Assert.Equal(0.5f, button.LocalScale.X);
        InputDevices.MoveMouse(new Vector2(50, 50));
        InputDevices.Press(Key.MouseLeft);
        stage.Step(0.1f);
        // 0.5 × 0.9. HoverScale=1 keeps the hovering mouse from adding a factor of its own.
        Assert.Equal(0.45f, button.LocalScale.X);
        button.SceneObject.SetActive(false);
        // Deactivating a held button has to restore its scale at once, without another step.
        Assert.Equal(0.5f, button.LocalScale.X);
    }

    [Fact]
    public void ButtonsLoseTheirHighlightWhenInputIsDisabled()
    {
        using var stage = new CanvasStage();
        var image = stage.Add<Image>(0, 0, 50, 100);
        image.SceneObject.AddComponent<Button>();
        InputDevices.MoveMouse(new Vector2(20, 50));
        stage.Step();
        stage.Step();
        Assert.NotEqual(default, image.Highlight);
        var events = EventSystem.Current!.SceneObject;
        // The mouse stays where it is. The highlight has to vanish without a pointer event and
        // return once the event system is active again.
        events.SetActive(false);
        stage.Step(0.1f);
        Assert.Equal(default, image.Highlight);
        events.SetActive(true);
        stage.Step();
        stage.Step();
        Assert.NotEqual(default, image.Highlight);
    }

    [Fact]
    public void ButtonsLoseTheirHighlightWhenTheMouseLeavesTheWindow()
    {
        using var stage = new CanvasStage();
        var image = stage.Add<Image>(0, 0, 50, 100);
        var clicks = 0;
        image.SceneObject.AddComponent<Button>().Click.AddListener(() => clicks++);
        InputDevices.MoveMouse(new Vector2(20, 50));
        stage.Step();
        stage.Step();
        Assert.NotEqual(default, image.Highlight);
        // Only this flag changes; the last known position is still on the button.
        InputDevices.IsMouseOutside = true;
        stage.Step(0.1f);
        Assert.Equal(default, image.Highlight);
        // Clicks count even if the system hasn't reported that the mouse is back.
        stage.Click(20, 50);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void KeysOnlyReachControlsThatPointersCouldPress()
    {
        using var stage = new CanvasStage(400, 400);
        var log = new List<string>();
        var screen = stage.Add<Panel>(0, 0, 400, 400).Transform;
        // The play button is at the top left, left is straight below it, and right is 200 units
        // beside left. These places decide where the arrow keys lead later on.
        Add(0, 300, "play", Key.Enter);
        var left = Add(0, 0, "left", null);
        Add(200, 0, "right", Key.Escape);
        stage.Step();
        Tap(Key.Enter);
        Tap(Key.Escape);
        Assert.Equal("play right", TakeLog());

        // A window that covers the buttons gets all keys. Those below it don't react to the key that has closed it.
        var window = stage.Add<Panel>(0, 0, 400, 400);
        var close = Add(150, 150, "close", Key.Escape, window.Transform);
        // The right button has the same key. The press that closes the window must not go on to
        // click it as well.
        close.Click.AddListener(window.SceneObject.DestroyNow);
        stage.Step();
        Tap(Key.Enter);
        Tap(Key.Escape);
        Assert.Equal("close", TakeLog());

        // The focus begins at the Enter button and moves to the nearest one.
        Tap(Key.Down);
        Tap(Key.Down);
        Assert.Equal(left.SceneObject, EventSystem.Current!.Selected);
        Tap(Key.Enter);
        Tap(Key.Right);
        Tap(Key.Space);
        Tap(Key.Tab);
        Tap(Key.Space);
        Assert.Equal("left right play", TakeLog());
        // Enter passes over a button with Space as its key, but nothing reacts to it while a price is selected.
        left.Key = Key.Space;
        EventSystem.Current.Select(left.SceneObject);
        Tap(Key.Enter);
        Assert.Equal("play", TakeLog());
        left.IsPurchase = true;
        Tap(Key.Enter);
        Assert.Equal("", TakeLog());
        (left.Key, left.IsPurchase) = (null, false);
        // Hits an empty place on the screen, which takes the selection away, so Space has no
        // target.
        stage.Click(300, 200);
        Tap(Key.Space);
        Assert.Equal("", TakeLog());

        // When a window is closed, the previous button gets the focus back. Within the window, the Escape button isn't the first to get it.
        Tap(Key.Down);
        Tap(Key.Down);
        window = stage.Add<Panel>(0, 0, 400, 400);
        Add(300, 300, "out", Key.Escape, window.Transform).Click.AddListener(window.SceneObject.DestroyNow);
        Add(0, 0, "stay", null, window.Transform);
        stage.Step();
        Tap(Key.Down);
        Tap(Key.Space);
        Tap(Key.Escape);
        // Only returns the focus to left. If it moved up from there, Space would click play.
        Tap(Key.Up);
        Tap(Key.Space);
        Assert.Equal("stay out left", TakeLog());

        Button Add(float x, float y, string name, Key? key, Transform? parent = null)
        {
            var button = stage.Add<Panel>(x, y, 100, 100, parent ?? screen, name).SceneObject.AddComponent<Button>();
            button.Key = key;
            button.Click.AddListener(() => log.Add(name));
            return button;
        }

        void Tap(Key key)
        {
            // Press and release get a step of their own, so tapping a key twice counts as two
            // presses.
            InputDevices.Press(key);
            stage.Step();
            InputDevices.Release(key);
            stage.Step();
        }

        // Empties the log, so that the next check only sees newer entries.
        string TakeLog()
        {
            var entries = string.Join(' ', log);
            log.Clear();
            return entries;
        }
    }

    [Fact]
    public void PressedButtonsSinkButStillReactAtTheirOriginalPosition()
    {
        using var stage = new CanvasStage();
        var clicks = 0;
        var button = stage.Show("view A\n  row List fill=0,20 ExpandsWidth=true\n    button B Edge=20 HoverScale=1\n      text T", "A")
            .GetComponentInChildren<Button>()!;
        button.Click.AddListener(() => clicks++);
        stage.Step();
        // Just inside the upper edge. The pressed button sinks by 15 and no longer reaches this
        // height, but the release still has to count as a click.
        var top = button.RectTransform.Size.Y + 19f;
        var originalY = button.Transform.Position.Y;
        InputDevices.MoveMouse(new Vector2(50, top));
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        stage.Step(0.1f);
        Assert.Equal(originalY - 15f, button.Transform.Position.Y, 0.01f);
        // The layout may be updated while the button is pressed.
        LayoutGroup.Rebuild(stage.Canvas.Transform.Rect!);
        InputDevices.Release(Key.MouseLeft);
        for (var i = 0; i < 60; i++)
            stage.Step();
        // The layout must not take the lowered position for the normal one: after the release the
        // button is back at exactly its old height.
        Assert.Equal((1, originalY), (clicks, button.Transform.Position.Y));
    }

    [Fact]
    public void DraggedItemsStayUnderThePointerWhenOthersAreRemoved()
    {
        using var stage = new CanvasStage();
        var view = stage.Show("view A\n  scroll List fill=0\n    row Cards FitsWidth=true", "A").GetComponentInChildren<ScrollView>()!;
        for (var i = 0; i < 20; i++)
        {
            var card = view.Content!.SceneObject.AddChild($"{i}");
            card.AddComponent<LayoutElement>().PreferredSize = new Vector2(50, 100);
            card.AddComponent<Panel>();
        }
        // 20 cards of 50 are 1000 units, so 900 can be scrolled, and there are hidden cards on
        // both sides.
        view.HorizontalNormalizedPosition = 0.5f;
        stage.Step();
        InputDevices.MoveMouse(new Vector2(50, 50));
        InputDevices.Press(Key.MouseLeft);
        stage.Step();
        InputDevices.MoveMouse(new Vector2(30, 50));
        stage.Step();
        // Contains takes positions measured from the middle of the stage here: the pointer at
        // 30,50 becomes -20,0.
        var held = view.Content!.Transform.Children.First(card => card.Rect!.Contains(new Vector2(-20, 0)));
        var originalX = held.Position.X;
        // Without the first card the others move 50 units to the left within the row, and without
        // the last one the row gets shorter. The list has to make up for this while it is held.
        view.Content.Transform.Children[0].SceneObject.DestroyNow();
        view.Content.Transform.Children[^1].SceneObject.DestroyNow();
        stage.Step();
        Assert.Equal(originalX, held.Position.X, 0.01f);
        InputDevices.MoveMouse(new Vector2(25, 50));
        stage.Step();
        Assert.Equal(originalX - 5f, held.Position.X, 0.01f);
    }

    [Fact]
    public void InputFieldsAreEditedWithTheKeyboard()
    {
        using var stage = new CanvasStage(400, 100);
        var target = stage.Add<Image>(0, 0, 400, 50).SceneObject;
        var field = Controls.AddInputField(target);
        field.Text = "old";
        field.CharacterLimit = 6;
        stage.Step();

        stage.Click(200, 25);
        Assert.True(field.IsFocused);
        // The whole text is selected at first.
        Type("Zoé\n");
        Assert.Equal("Zoé", field.Text);
        Tap(Key.Left);
        Type("12345");
        // The caret is before the é. Three characters are there already, so only three of the five
        // typed ones fit into the limit of 6.
        Assert.Equal("Zo123é", field.Text);
        Tap(Key.Backspace);
        Tap(Key.Delete);
        Assert.Equal("Zo12", field.Text);
        // A held key repeats, so a single press has to delete all four characters.
        InputDevices.Press(Key.Backspace);
        for (var i = 0; i < 60; i++)
            stage.Step();
        InputDevices.Release(Key.Backspace);
        Assert.Equal("", field.Text);

        var submitted = 0;
        field.Submitted.AddListener(() => submitted++);
        Tap(Key.Enter);
        // Enter has ended the editing, so this text must not arrive.
        Type("nothing");
        Assert.Equal((1, false, ""), (submitted, field.IsFocused, field.Text));

        void Type(string text)
        {
            InputDevices.Type(text);
            stage.Step();
        }

        void Tap(Key key)
        {
            InputDevices.Press(key);
            stage.Step();
            InputDevices.Release(key);
            stage.Step();
        }
    }

    [Fact]
    public void TextInFieldsOnlyScrollsWhileItDoesNotFit()
    {
        using var stage = new CanvasStage(400, 100);
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 50).SceneObject);
        field.Text = "somebody";
        Assert.Equal(0f, field.Label!.RectTransform.OffsetMin.X);
        // While the field is edited, the end of the text has to be visible, so the label moves to
        // the left. The changes are expected at once, without a step in between.
        field.Activate();
        Assert.True(field.Label.RectTransform.OffsetMin.X < -50f);
        field.RectTransform.SetSize(0, 400f);
        Assert.Equal(0f, field.Label.RectTransform.OffsetMin.X);
    }

    /// <summary>
    /// The ten bars look alike, so the index of the typed mark tells where the caret was. With the
    /// text on the left, a click at 25 puts it before the first bar; with the text on the right,
    /// 375 puts it after the last. In centred text, 200 leaves five bars on both sides.
    /// </summary>
    [Theory]
    [InlineData(0f, 25, 0)]
    [InlineData(0.5f, 200, 5)]
    [InlineData(1f, 375, 10)]
    public void ClicksIntoATextPlaceTheCaretThere(float alignment, int x, int expected)
    {
        using var stage = new CanvasStage(400, 100);
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 400, 50).SceneObject);
        field.Label!.Alignment = new Vector2(alignment, 0.5f);
        // Otherwise the mark would replace the whole text and be found at 0 in all cases.
        field.SelectsAllOnFocus = false;
        field.Text = "||||||||||";
        stage.Step();
        stage.Click(x, 25);
        InputDevices.Type("!");
        stage.Step();
        Assert.Equal(expected, field.Text.IndexOf('!'));
    }

    [Fact]
    public void InputFieldsMayBeDestroyedWhenTheyLoseTheFocus()
    {
        using var stage = new CanvasStage();
        using var log = new CapturedLog();
        var clicks = 0;
        stage.Add<Image>(0, 50, 100, 50).SceneObject.AddComponent<Button>().Click.AddListener(() => clicks++);
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 50).SceneObject);
        field.Activate();
        // Added after Activate, so that gaining the focus doesn't already destroy the field. The
        // click on the button then takes the focus away and has to count although the field is
        // destroyed on the way.
        field.FocusChanged.AddListener(field.SceneObject.DestroyNow);
        stage.Click(50, 75);
        Assert.Equal((1, null), (clicks, EventSystem.Current!.Selected));
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void ControlsThatCoverAFieldGetItsKeys()
    {
        using var stage = new CanvasStage();
        var (sent, clicks) = (0, 0);
        var field = Controls.AddInputField(stage.Add<Image>(0, 0, 100, 50).SceneObject);
        field.Submitted.AddListener(() => sent++);
        stage.Click(50, 25);
        InputDevices.Type("a");
        stage.Step();
        var button = stage.Add<Image>(0, 0, 100, 100).SceneObject.AddComponent<Button>();
        button.Key = Key.Enter;
        button.Click.AddListener(() => clicks++);
        stage.Step();
        // Text, Backspace and Enter arrive in the same step. The field must ignore all three
        // although it was being edited, while Enter clicks the button.
        InputDevices.Type("b");
        InputDevices.Press(Key.Backspace);
        InputDevices.Press(Key.Enter);
        stage.Step();
        Assert.Equal(("a", 0, 1), (field.Text, sent, clicks));
        // Backspace and Enter are still held and must not act on the field once it gets the keys
        // back.
        InputDevices.ReleaseAll();
        // The field gets the keys back.
        button.SceneObject.DestroyNow();
        InputDevices.Type("c");
        stage.Step();
        Assert.Equal("ac", field.Text);
    }

    /// <summary>
    /// Handles clicks only, and ignores them while Clicked is null.
    /// </summary>
    private sealed class ClickListener : Component, IPointerClickHandler
    {
        public Action? Clicked { get; set; }

        public void OnPointerClick(PointerEvent pointer) => Clicked?.Invoke();
    }
}
