/*
 * Checks widgets that order, place and size parts of the interface, report their visibility or let
 * presses through. Each test describes a view as text, changes a property or scrolls a list, and
 * compares the resulting order, positions or sizes. Where a test calls Step first, the result is
 * expected after a frame; elsewhere the property or the removal of a child must take effect at
 * once.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Ui;
using Game.Client.Widgets;
using Screens.Widgets.Layout;
using Screens.Widgets.Masks;
using Screens.Widgets.Viewport;

namespace Screens.Tests.Widgets;

public sealed class LayoutWidgetTests
{
    [Fact]
    public void OrderRefersToTheInitialPositions()
    {
        using var stage = new WidgetStage("""
            view Test
              node Row
                + ReorderChildWidget
                node A
                node B
                node C
            """);
        var row = stage.Get<ReorderChildWidget>("Row");
        row.Order = [2, 0, 1];
        Assert.Equal("CAB", Names());
        // Repeating the order must change nothing. If the indices referred to the current
        // children, CAB would turn into BCA here.
        row.Order = [2, 0, 1];
        Assert.Equal("CAB", Names());
        // Two indices for three children don't describe a full order, so the children stay as they
        // are.
        row.Order = [0, 1];
        Assert.Equal("CAB", Names());
        row.Order = [0, 1, 2];
        Assert.Equal("ABC", Names());

        string Names() => string.Concat(row.Transform.Children.Select(static child => child.SceneObject.Name));
    }

    [Fact]
    public void ChildrenWithAnIndexAreSortedAfterTheOthers()
    {
        using var stage = new WidgetStage("""
            view Test
              node Row
                + OrderedChildContainer
                node A
                  + OrderedChildIndex Index=2
                node B
                  + OrderedChildIndex
                node C
                  + OrderedChildIndex Index=2
                node D
                node E
                  + OrderedChildIndex Index=0
            """);
        var row = stage.Get<OrderedChildContainer>("Row");
        stage.Find("Row/E").SetActive(false);
        row.RecalculateChildren = true;
        // D has no index and comes first. A and C share index 2 and keep their order among
        // themselves, while B, whose index isn't set, comes before them. E takes its place
        // although it is inactive.
        Assert.Equal("DEBAC", string.Concat(row.Transform.Children.Select(static child => child.SceneObject.Name)));
    }

    [Fact]
    public void ForcedSiblingIndexIsAppliedInTheNextFrame()
    {
        using var stage = new WidgetStage("""
            view Test
              node A
                + OrderedInUpdateWidget
              node B
            """);
        var card = stage.Get<OrderedInUpdateWidget>("A");
        // A negative index leaves the card where it is: it stays at 0 in the first case and at 1
        // in the third, instead of returning to its earlier place.
        foreach (var (forcedIndex, expected) in new[] { (-1, 0), (1, 1), (-1, 1), (0, 0) })
        {
            card.ForceSiblingIndex = forcedIndex;
            stage.Step();
            Assert.Equal(expected, card.Transform.SiblingIndex);
        }
    }

    [Theory]
    [InlineData("Vertical", 0f, 40f)]
    [InlineData("Vertical", 1f, -30f)]
    [InlineData("Horizontal", 0f, -90f)]
    [InlineData("Horizontal", 1f, 80f)]
    [InlineData("Horizontal", 0.5f, 0f)]
    public void MovedPartStaysBetweenItsPaddings(string axis, float amount, float expected)
    {
        // The amount starts at 0.3, which none of the cases use, so each of them really changes
        // the value.
        using var stage = new WidgetStage($"""
            view Test
              node Track size=200,100
                node Knob size=10
                  + MoveInParentWidget AxisType={axis} BeginPadding=10 EndPadding=20 Amount=0.3
            """);
        var knob = stage.Get<MoveInParentWidget>("Track/Knob");
        knob.Amount = amount;
        // The track reaches from -100 to 100 horizontally, so the paddings of 10 and 20 give ends
        // of -90 and 80. Vertically, 0 is at the top: 50 - 10 = 40, and the other end is -50 + 20
        // = -30. The knob's own size isn't subtracted. An amount of 0.5 gives 0, the middle of the
        // track, not -5, the middle between the paddings.
        Assert.Equal(expected, axis == "Vertical" ? knob.Transform.LocalPosition.Y : knob.Transform.LocalPosition.X, 3);
    }

    [Fact]
    public void RadialLayoutFollowsItsChildrenAndSize()
    {
        using var stage = new WidgetStage("""
            view Test
              RadialLayout Ring size=200,300
                node A
                node B
                node C
                node D
            """);
        var ring = stage.Get<RadialLayout>("Ring");
        // The radius is half of the shorter side, 100. The first child stands on the right with an
        // angle of 90, and the others follow in equal steps. With four children B is 90 degrees
        // further, at the top.
        Near((0f, 100f, 180f), "B");
        stage.Find("Ring/A").DestroyNow();
        stage.Find("Ring/C").DestroyNow();
        // Two children are left, so B moves to the first place and D stands opposite, 180 degrees
        // further. A size of 60 then shrinks the radius to 30.
        Near((100f, 0f, 90f), "B");
        Near((-100f, 0f, 270f), "D");
        ring.RectTransform.SizeDelta = new Vector2(60f);
        Near((-30f, 0f, 270f), "D");

        void Near((float X, float Y, float Angle) expected, string name)
        {
            var child = stage.Find($"Ring/{name}").Transform;
            Assert.Equal(expected.X, child.LocalPosition.X, 2);
            Assert.Equal(expected.Y, child.LocalPosition.Y, 2);
            Assert.Equal(expected.Angle, child.LocalAngle, 2);
        }
    }

    [Fact]
    public void NumberOfSeparatorsFollowsTheCount()
    {
        using var stage = new WidgetStage("""
            view Test
              node Line active=false
              node Lines
                + SeparatorController SeparatorTemplate=Line Count=2
            """);
        var lines = stage.Get<SeparatorController>("Lines");
        foreach (var count in new[] { 2, 5, 3, 4, 0, -1 })
        {
            // Going through 7 in the same frame makes each case remove surplus lines, which have
            // to be gone after one step.
            lines.Count = 7;
            lines.Count = count;
            stage.Step();
            Assert.Equal(Math.Max(count, 0), lines.Transform.Children.Count);
            // The template is inactive, so its copies have to be activated.
            Assert.All(lines.Transform.Children.ToArray(), static line => Assert.True(line.SceneObject.IsActive));
        }
    }

    [Fact]
    public void ScrollingIntoAndOutOfViewIsReported()
    {
        using var stage = new WidgetStage("""
            view Test
              scroll List size=200,120
                column Content FitsHeight=true
                  node Above prefer=200,150
                  node Section prefer=200,100
                    + InViewportDetector Strategy=FullRect
                    node Any fill=0
                      + InViewportDetector Strategy=RectOverlaps
                    node Header fill=0
                      + FlexibleHeader
                  node Below prefer=200,300
            """);
        const string Section = "List/Viewport/Content/Section";
        var (whole, any) = (stage.Get<InViewportDetector>(Section), stage.Get<InViewportDetector>(Section + "/Any"));
        var seen = new List<string>();
        whole.OnBecomeCompletelyVisible.AddListener(() => seen.Add("whole"));
        any.OnBecomeCompletelyVisible.AddListener(() => seen.Add("any"));
        any.OnVisibilityChanged.AddListener(() => seen.Add($"{any.CompletelyVisible}"));
        var header = stage.Find(Section + "/Header").Transform.Rect!;
        var list = stage.Get<ScrollView>("List");

        // The viewport shows 120 units and the section lies from 150 to 250. At 0 nothing of it is
        // visible; at 90 the view ends at 210 and shows 60 units; at 140 it shows the whole
        // section; at 270 it has passed it.
        Scroll(0f);
        Assert.Empty(seen);
        Scroll(90f);
        // The event for becoming visible comes before the one for the change, and
        // CompletelyVisible is already true when the latter is raised.
        Assert.Equal(["any", "True"], seen);
        Assert.Equal(60f, header.Size.Y, 2);
        Scroll(140f);
        Assert.Equal(["any", "True", "whole"], seen);
        Assert.Equal(100f, header.Size.Y, 2);
        Scroll(270f);
        Assert.Equal(["any", "True", "whole", "False"], seen);

        void Scroll(float to)
        {
            // The content is 150 + 100 + 300 = 550 high, which leaves 430 to scroll below the 120
            // of the viewport. A normalized position of 1 is the top.
            list.VerticalNormalizedPosition = 1f - to / 430f;
            stage.Step();
            stage.Step();
        }
    }

    [Theory]
    // A header that is cut off on the left extends to the left, otherwise to the right.
    [InlineData(0f, 0f, 80f)]
    [InlineData(60f, -20f, 0f)]
    public void HeaderKeepsItsMinimumWidth(float scrolled, float left, float right)
    {
        using var stage = new WidgetStage("""
            view Test
              scroll List size=200,50
                row Content FitsWidth=true
                  node Section prefer=100,50
                    node Title fill=0
                      + FlexibleHeader
                  node Rest prefer=600,50
            """);
        var title = stage.Get<FlexibleHeader>("List/Viewport/Content/Section/Title");
        title.MinWidth = scrolled > 0f ? 60f : 180f;
        stage.Step();
        // The row is 700 wide in a viewport of 200, so 500 can be scrolled.
        stage.Get<ScrollView>("List").HorizontalNormalizedPosition = scrolled / 500f;
        stage.Step();
        stage.Step();
        // The expected left edge is relative to the viewport, but the offset is relative to the
        // section, hence the added scroll distance. Scrolled by 60, the title shows 40 of its 100
        // units and needs 20 more, so its offset is 60 - 20 = 40. Unscrolled, a minimum of 180
        // adds 80 on the right.
        Assert.Equal(left + scrolled, title.RectTransform.OffsetMin.X, 2);
        Assert.Equal(right, title.RectTransform.OffsetMax.X, 2);
    }

    [Fact]
    public void WidgetsAdaptSizePivotAndPosition()
    {
        using var stage = new WidgetStage("""
            view Test
              RectImage Picture AutoSize=true AutoSizeMultiplier=2
              node Given size=7
              node Holder size=200,100
                + ParentingController
                + BorderedPositionWidget Target=Arrow
                node Arrow
            """);
        var picture = stage.Get<RectImage>("Picture");
        picture.Sprite = new Sprite("Picture", Texture2D.White, new Rect(0f, 0f, 64f, 32f), new Vector2(0.25f, 1f));
        // The sprite of 64 by 32 is doubled by the multiplier, and the image takes over the
        // sprite's pivot. Without a sprite the pivot returns to the centre.
        Assert.Equal((new Vector2(128f, 64f), new Vector2(0.25f, 1f)), (picture.RectTransform.Size, picture.RectTransform.Pivot));
        picture.Sprite = null;
        Assert.Equal(new Vector2(0.5f), picture.RectTransform.Pivot);

        stage.Get<ParentingController>("Holder").SetObjectForParenting = stage.Find("Given");
        // The object had a size of 7 and must fill its new parent.
        Assert.Equal(new Vector2(200f, 100f), stage.Find("Holder/Given").Transform.Rect!.Size);
        var (border, arrow) = (stage.Get<BorderedPositionWidget>("Holder"), stage.Find("Holder/Arrow").Transform.Rect!);
        // The holder's border is 100 from the centre sideways and 50 upwards. The diagonal meets
        // the top edge first, at (50, 50). A zero direction has to leave the arrow in the centre.
        foreach (var (direction, expected) in new[] { (Vector2.One, new Vector2(50f)), (Vector2.UnitY, new Vector2(0f, 50f)), (Vector2.Zero, Vector2.Zero) })
        {
            border.NormalizedPosition = direction;
            Assert.Equal(0f, Vector2.Distance(expected, arrow.AnchoredPosition), 2);
        }
    }

    [Fact]
    public void OnlyTheObjectInTheHoleCanBePressed()
    {
        using var stage = new WidgetStage("""
            view Test
              panel Below size=50
              panel Veil size=400
                + RaycastHole Hole=Below
            """);
        var hits = new List<Graphic>();
        // The veil covers both points and lies on top. The object below reaches 25 units from the
        // centre, so 0 is inside the hole and 60 outside.
        Assert.Equal("Below", HitAt(0f));
        Assert.Equal("Veil", HitAt(60f));
        stage.Get<RaycastHole>("Veil").Enabled = false;
        Assert.Equal("Veil", HitAt(0f));
        stage.Get<RaycastHole>("Veil").Enabled = true;
        // Once the object of the hole is destroyed, the veil must block presses everywhere instead
        // of failing.
        stage.Find("Below").DestroyNow();
        Assert.Equal("Veil", HitAt(0f));

        string HitAt(float x)
        {
            // The list is shared by all calls, and hits[0] must come from the current one.
            hits.Clear();
            stage.Canvas.Raycast(stage.Canvas.Camera!.WorldToScreen(new Vector2(x, 0f)), hits);
            return hits[0].SceneObject.Name;
        }
    }
}
