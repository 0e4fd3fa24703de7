/*
 * Checks how rectangles get their place and size from anchors and offsets, from the size of the
 * window and from changes to their parent. The tests build a small tree of scene objects, change a
 * rectangle and then read world corners, positions or sizes that depend on it. Trees made under
 * SceneManager.Templates are destroyed by the last statement of their test, while canvas stages
 * are disposed by their using declaration.
 */
using System.Numerics;
using Engine.Tests.Scenes;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class RectTests
{
    /// <summary>
    /// Anchors are fractions of the parent, and offsets are distances from them in units. The
    /// parent spans -100 to 100 and -50 to 50. In the second case the corners are therefore (-100 +
    /// 10, -50 + 20) = (-90, -30) and (100 - 10, 50 - 20) = (90, 30), which gives a size of 180 ×
    /// 60.
    /// </summary>
    [Theory]
    // Anchors, offsets, and the expected position and size in a parent of 200 × 100 units whose pivot is its centre.
    [InlineData("0,0,0,0", "10,20,60,50", "-90,-30,50,30")]
    [InlineData("0,0,1,1", "10,20,-10,-20", "-90,-30,180,60")]
    [InlineData("1,1,1,1", "-30,-40,-10,-10", "70,10,20,30")]
    [InlineData("0.5,0,0.5,1", "-20,0,20,0", "-20,-50,40,100")]
    public void RectanglesKeepTheirDistanceToTheAnchors(string anchors, string offsets, string expected)
    {
        var parent = new SceneObject("Parent", SceneManager.Templates).AddComponent<RectTransform>();
        parent.SizeDelta = new Vector2(200, 100);
        var rect = parent.SceneObject.AddChild("Child").Transform.Rect!;
        var (a, o) = (Read(anchors), Read(offsets));
        // The pivot doesn't affect the position of the rectangle.
        rect.Pivot = new Vector2(0.25f, 0.75f);
        rect.SetAnchors(new Vector2(a[0], a[1]), new Vector2(a[2], a[3]));
        rect.SetOffsets(new Vector2(o[0], o[1]), new Vector2(o[2], o[3]));

        var e = Read(expected);
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        Assert.Equal(new Vector2(e[0], e[1]), new Vector2(corners[0].X, corners[0].Y));
        Assert.Equal(new Vector2(e[2], e[3]), rect.Size);
        parent.SceneObject.DestroyNow();

        // Anchors and offsets hold a minimum and a maximum corner, but the expected text holds a
        // corner and a size.
        static float[] Read(string text) => [.. text.Split(',').Select(float.Parse)];
    }

    /// <summary>
    /// The smaller ratio of window to reference size sets the scale, so the other direction shows
    /// more. For 100 × 100 the ratios are 0.5 and 1, and the canvas becomes 100 / 0.5 = 200 units
    /// wide and high.
    /// </summary>
    [Theory]
    [InlineData(200, 100, 200, 100)]
    [InlineData(300, 100, 300, 100)]
    [InlineData(100, 100, 200, 200)]
    public void EveryWindowShowsAtLeastTheReferenceSize(int width, int height, float seenWidth, float seenHeight)
    {
        using var stage = new CanvasStage(width, height);
        stage.Canvas.ReferenceSize = new Vector2(200, 100);
        stage.Step();
        Assert.Equal(new Vector2(seenWidth, seenHeight), stage.Canvas.Transform.Rect!.Size);
    }

    /// <summary>
    /// The first child's listener throws when its rectangle changes. That must end as a single line
    /// in the log, and its sibling must still get the new size.
    /// </summary>
    [Fact]
    public void FailingListenersDoNotKeepOthersFromBeingResized()
    {
        using var log = new CapturedLog();
        using var stage = new CanvasStage();
        var (first, second) = (stage.Canvas.SceneObject.AddChild("First"), stage.Canvas.SceneObject.AddChild("Second"));
        first.AddComponent<ThrowingRectListener>();
        first.Transform.Rect!.Cover();
        second.Transform.Rect!.Cover();
        stage.Canvas.Transform.Rect!.SizeDelta = new Vector2(300, 200);
        Assert.Equal(new Vector2(300, 200), second.Transform.Rect.Size);
        Assert.Single(log.Lines);
    }

    [Fact]
    public void RectanglesFollowTheirTransformAndTheirNewParent()
    {
        var root = new SceneObject("Root", SceneManager.Templates);
        root.AddComponent<RectTransform>().SizeDelta = new Vector2(100);
        var child = root.AddChild("Part").Transform;
        child.LocalPosition = new Vector3(30, -10, 0);
        Assert.Equal(new Vector2(30, -10), child.Rect!.AnchoredPosition);

        var wide = root.AddChild("Wide");
        wide.Transform.Rect!.SizeDelta = new Vector2(300, 50);
        child.Rect.Cover();
        // Without keepWorld the child keeps its anchors and offsets, so it covers the new parent
        // and takes over its size.
        child.SetParent(wide.Transform, keepWorld: false);
        Assert.Equal(new Vector2(300, 50), child.Rect.Size);
        wide.Transform.Rect.SizeDelta = new Vector2(80, 60);
        Assert.Equal(new Vector2(80, 60), child.Rect.Size);

        // The part keeps its position in the world, so its distance from the anchors changes.
        var away = root.AddChild("Away").Transform;
        away.Rect!.AnchoredPosition = new Vector2(40, 0);
        away.SetParent(wide.Transform);
        wide.Transform.Rect.AnchoredPosition = new Vector2(5, 5);
        Assert.Equal(new Vector3(45, 5, 0), away.Position);
        root.DestroyNow();
    }

    [Fact]
    public void CopiesOfTemplatesKeepTheirRectangles()
    {
        using var world = new World();
        var template = new SceneObject("Template", SceneManager.Templates);
        template.AddComponent<Image>().RectTransform.SizeDelta = new Vector2(50, 40);
        template.AddChild("Inside").Transform.Rect!.Cover(5);

        var copy = template.Instantiate();
        // The Image brought a RectTransform with it, and the copy must not get a second one.
        Assert.Single(copy.Components.OfType<RectTransform>());
        Assert.Equal(new Vector2(40, 30), copy.Transform.Children[0].Rect!.Size);
        template.DestroyNow();
    }

    /// <summary>
    /// Turned by 90 degrees, the rectangle reaches from -5 to 5 sideways and from -50 to 50
    /// upwards. Without the rotation, both answers would be reversed.
    /// </summary>
    [Fact]
    public void RotatedRectanglesContainWorldPointsCorrectly()
    {
        var rect = new SceneObject("Turned", SceneManager.Templates).AddComponent<RectTransform>();
        rect.SizeDelta = new Vector2(100, 10);
        rect.Transform.LocalAngle = 90;
        Assert.True(rect.Contains(new Vector2(2, 40)));
        Assert.False(rect.Contains(new Vector2(40, 2)));
        rect.SceneObject.DestroyNow();
    }

    private sealed class ThrowingRectListener : UiComponent, IRectListener
    {
        void IRectListener.OnRectChanged() => throw new InvalidOperationException("on purpose");
    }
}
