/*
 * Checks that drawing only what has changed gives the right picture and avoids needless work. One
 * test applies a series of changes to a view and compares the picture kept in the window with one
 * drawn completely into a texture. The other asks the canvas directly for its changed area and
 * counts how often graphics build their meshes. Both run their bodies through the window fixture.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class WindowPictureTests(WindowFixture window)
{
    // After every change, the picture must be the same as if the whole screen were drawn again.
    [Fact]
    public void PartialRedrawsLookLikeACompleteRedraw() => window.Run(() =>
    {
        using var stage = new CanvasStage(WindowFixture.Width, WindowFixture.Height);
        stage.Canvas.Camera!.TargetTexture = null;
        // The rows need 150 + 10 + 150 = 310 units in a list 200 wide, so there is something to
        // scroll. Inside reaches beyond Round, whose mask has to cut it off.
        var view = stage.Show("""
            view A
              panel Back fill=0 Color=#8FD9FF BottomColor=#5FAF45
              panel Card left=20 top=20 size=200,120 Color=white Radius=30 Border=6 BorderColor=black ShadowColor=black@0.4 ShadowOffset=0,-10 Edge=8
                text Time fill=10 FontSize=40 Outline=0.1 Color=white Text="05:12"
              node Group right=20 top=20 size=200,120
                + CanvasGroup
                panel Dot fill=20 Color=red Radius=200
              panel Round left=20 bottom=20 size=200,120 Color=green Radius=60
                + Mask
                panel Inside left=60 bottom=0 size=200,60 Color=blue
              scroll List right=20 bottom=20 size=200,120
                row Rows FitsWidth=true Spacing=10
                  panel One prefer=150,100 Color=orange Radius=20
                  panel Two prefer=150,100 Color=purple Radius=20
            """, "A");
        var (card, time) = (view.Transform.Find("Card")!, view.Transform.Find("Card/Time")!.SceneObject.GetComponent<Label>()!);
        var group = view.GetComponentInChildren<CanvasGroup>()!;
        var list = view.GetComponentInChildren<ScrollView>()!;
        // The changes add up, since the view isn't reset between them, so their order matters. The
        // group is already fully transparent when it's deactivated, and that still has to count as
        // a change. Destroying the card comes last because earlier steps use it.
        Action[] changes =
        [
            () => { },
            () => time.Text = "05:11",
            () => card.Rect!.Displacement = new Vector2(30, -40),
            () => card.Rect!.Displacement = default,
            () => group.Opacity = 0.4f,
            () => group.Opacity = 0f,
            () => list.HorizontalNormalizedPosition = 0.6f,
            () => view.Transform.Find("Round/Inside")!.LocalPosition += new Vector3(-20, 30, 0),
            () => view.Transform.Find("Round")!.SceneObject.GetComponent<Panel>()!.Radius = 10,
            () => view.Transform.Find("Group")!.SceneObject.SetActive(false),
            () => card.SiblingIndex = 3,
            () => card.SceneObject.DestroyNow(),
        ];
        for (var i = 0; i < changes.Length; i++)
        {
            changes[i]();
            stage.Step();
            // The first frame and every change lead to a new picture. Without a change, nothing is drawn.
            Assert.True(RenderWorld.Render());
            Assert.False(RenderWorld.Render());
            GraphicsDevice.SetTarget(null);
            // With no target set, this reads the window, which holds what the partial redraws have
            // left there.
            var kept = GraphicsDevice.ReadTarget();
            using var whole = stage.Canvas.Camera.RenderToTexture(WindowFixture.Width, WindowFixture.Height);
            var expected = whole.ReadPixels();
            var wrong = Enumerable.Range(0, kept.Length).Count(pixel => Differ(kept[pixel], expected[pixel]));
            Assert.True(wrong == 0, $"{wrong} pixels are wrong after change {i}.");
        }

        // Differences of up to 2 per channel are accepted as rounding. Alpha isn't compared.
        static bool Differ(Color32 a, Color32 b) => Math.Abs(a.R - b.R) > 2 || Math.Abs(a.G - b.G) > 2 || Math.Abs(a.B - b.B) > 2;
    });

    // A long list must not build the meshes of all its cards before the first one is visible.
    [Fact]
    public void GraphicsFarOutsideOfAListAreBuiltWhenTheyComeNear() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var list = stage.Add<RectMask>(0, 0, 100, 100);
        var (near, far) = (stage.Add<CountedGraphic>(120, 0, 50, 50, list.Transform), stage.Add<CountedGraphic>(2000, 0, 50, 50, list.Transform));
        stage.Canvas.FindChanges();
        Assert.Equal((1, 0), (near.Made, far.Made));

        far.Transform.LocalPosition -= new Vector3(1980, 0, 0);
        stage.Canvas.FindChanges();
        Assert.Equal(1, far.Made);

        // The area that the graphic has left is drawn again.
        far.Transform.LocalPosition += new Vector3(1980, 0, 0);
        // Even a graphic that is marked as changed isn't built again while it's far away, so Made
        // stays at 1. The 50 × 50 units it has left are reported once, and the next call finds
        // nothing.
        far.SetVerticesDirty();
        Assert.Equal(new Vector2(50, 50), stage.Canvas.FindChanges()?.Size);
        Assert.Null(stage.Canvas.FindChanges());
        Assert.Equal(1, far.Made);
    });

    private sealed class CountedGraphic : Graphic
    {
        public int Made { get; private set; }

        /// <summary>
        /// Counts the builds and adds a quad, so that the graphic covers an area which can be
        /// reported as changed.
        /// </summary>
        protected override void Populate(UiMesh mesh)
        {
            Made++;
            mesh.AddQuad(Texture2D.White, RectTransform.Rect, Vector4.One, Color32.White);
        }
    }
}
