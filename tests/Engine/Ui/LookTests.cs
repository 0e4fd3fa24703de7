/*
 * Draws small scenes and compares single pixels with the expected colours. Add and CanvasStage
 * place the parts, with y growing upwards; Shoot returns a picture of the stage, and Shows
 * compares the pixel at a position. Two tests call Step and RenderWorld.Render themselves, because
 * they read the window or count allocations. All but the test for thin lines run their body
 * through window.Run. The modifiers at the end are attached to images to change their material or
 * mesh.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Input;
using Engine.Rendering;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class LookTests(WindowFixture window)
{
    private static readonly Color32 Red = new(255, 0, 0);
    private static readonly Color32 Green = new(0, 255, 0);
    /// <summary>
    /// Also the colour expected where nothing has been drawn.
    /// </summary>
    private static readonly Color32 Black = new(0, 0, 0);

    [Fact]
    public void LaterSiblingsCoverEarlierOnesAndFadeWithTheirGroup() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        Add(stage, 0, 0, 60, 60, Red);
        var above = Add(stage, 40, 40, 60, 60, Green);
        var hidden = Add(stage, 0, 0, 10, 10, Green);
        hidden.SceneObject.SetActive(false);
        stage.Shoot().Shows(50, 50, Green);

        // Half of 255 is rounded to 128. At 50,50 green is mixed with the red below it, at 90,90
        // with the black background.
        above.SceneObject.AddComponent<CanvasGroup>().Opacity = 0.5f;
        var picture = stage.Shoot();
        picture.Shows(50, 50, new Color32(128, 128, 0));
        picture.Shows(90, 90, new Color32(0, 128, 0));
        picture.Shows(5, 5, Red);
        above.Transform.SiblingIndex = 0;
        stage.Shoot().Shows(50, 50, Red);
    });

    [Fact]
    public void BackgroundsReappearAfterManyOtherFullScreenPictures() => window.Run(() =>
    {
        using var stage = new CanvasStage(WindowFixture.Width, WindowFixture.Height);
        // Without a target texture the camera draws into the window, and Fit then adapts the
        // canvas to it.
        stage.Canvas.Camera!.TargetTexture = null;
        stage.Canvas.Fit();
        Cover(new Color32(0, 255, 0));
        // More than the cache for full-screen pictures can hold.
        for (var i = 0; i < 10; i++)
        {
            var above = Cover(new Color32(0, 0, 255));
            Assert.Equal(new Color32(0, 0, 255), Look());
            above.DestroyNow();
        }
        // The green picture was covered by a new blue one in ten rounds, so it must be created
        // again if the cache has dropped it.
        Assert.Equal(new Color32(0, 255, 0), Look());

        SceneObject Cover(Color32 color)
        {
            var image = stage.Add<Image>(0, 0, WindowFixture.Width, WindowFixture.Height);
            (image.Sprite, image.Covers) = (new Sprite(new Texture2D(64, 36, Enumerable.Repeat(color, 64 * 36).ToArray())), true);
            return image.SceneObject;
        }

        Color32 Look()
        {
            stage.Step();
            RenderWorld.Render();
            GraphicsDevice.SetTarget(null);
            // The pixels are stored row by row: this is column 100 of row 100.
            return GraphicsDevice.ReadTarget()[WindowFixture.Width * 100 + 100];
        }
    });

    [Fact]
    public void ScrollingALongListAllocatesNothing() => window.Run(() =>
    {
        using var stage = new CanvasStage(400, 400);
        var view = stage.Show("view A\n  scroll List fill=0\n    column Rows FitsHeight=true", "A").GetComponentInChildren<ScrollView>()!;
        for (var i = 0; i < 500; i++)
        {
            var row = view.Content!.SceneObject.AddChild("Row");
            row.AddComponent<Panel>().Radius = 10;
            row.AddChild("Name").AddComponent<Label>().Text = $"{i}";
            row.AddComponent<LayoutElement>().PreferredSize = new Vector2(100, 40);
        }
        // The first time, all meshes are built. The runtime sometimes allocates memory itself, but not every time.
        Scroll();
        // One run of three without a single allocated byte is enough.
        Assert.Contains(0, Enumerable.Range(0, 3).Select(_ => Scroll()));

        long Scroll()
        {
            // Counts this thread only. The 500 rows are 20000 units high, so a hundredth of the
            // way moves the list by (20000 - 400) / 100 = 196 units and brings about five new rows
            // into view.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i <= 100; i++)
            {
                view.VerticalNormalizedPosition = i / 100f;
                stage.Step();
                RenderWorld.Render();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    });

    [Fact]
    public void MasksClipTheirChildren() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var box = stage.Add<Panel>(10, 10, 80, 80);
        // Turns the box of 80 × 80 into a circle around 50,50.
        box.Radius = 40;
        var mask = box.SceneObject.AddComponent<Mask>();
        mask.ShowsGraphic = false;
        // Children are placed relative to the lower left corner of their parent, so this covers
        // the whole picture from 0 to 100.
        Add(stage, -10, -10, 100, 100, Red, box.Transform);
        var inner = stage.Add<Image>(40, 0, 40, 80, box.Transform);
        inner.SceneObject.AddComponent<Mask>();
        // Both masks apply, so only the right half of the circle may become green.
        Add(stage, -100, -100, 300, 300, Green, inner.Transform);
        // The masks must not affect what is drawn after them.
        Add(stage, 0, 0, 10, 10, Green);

        var picture = stage.Shoot();
        picture.Shows(30, 50, Red);
        picture.Shows(70, 50, Green);
        // 14,14 and 86,86 lie within the box but about 51 units from its centre, outside the
        // circle.
        picture.Shows(14, 14, Black);
        picture.Shows(86, 86, Black);
        picture.Shows(5, 5, Green);

        mask.Enabled = false;
        stage.Shoot().Shows(14, 14, Red);
        // Cuts at the left edge of the box, x = 10, although the red image reaches 0.
        box.SceneObject.AddComponent<RectMask>();
        stage.Shoot().Shows(3, 30, Black);
    });

    [Fact]
    public void MaterialModifiersReceiveTheMaskedMaterial() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var mask = stage.Add<Image>(20, 20, 60, 60);
        mask.SceneObject.AddComponent<Mask>().ShowsGraphic = false;
        // Covers the whole picture, but the modifier reverses the stencil test, so it is only
        // drawn outside the mask, which reaches from 20 to 80.
        var outside = Add(stage, -20, -20, 100, 100, Red, mask.Transform);
        outside.SceneObject.AddComponent<OutsideMaskModifier>();
        // A modifier that returns null must not make the image disappear.
        Add(stage, 20, 20, 10, 10, Green, mask.Transform).SceneObject.AddComponent<NullMaterialModifier>();

        var picture = stage.Shoot();
        picture.Shows(10, 10, Red);
        picture.Shows(70, 70, Black);
        picture.Shows(45, 45, Green);
    });

    [Fact]
    public void SpritesAreDrawnInCanvasOrderAndCamerasCanShowASingleLayer() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        Add(stage, 0, 0, 100, 100, Green);
        // The rect has no size: the extent of the sprite comes from its own picture, drawn around
        // 50,50.
        var sprite = stage.Add<RectTransform>(50, 50, 0, 0).SceneObject.AddComponent<SpriteRenderer>();
        (sprite.Sprite, sprite.Color) = (new Sprite(Texture2D.White, 1f / 60f), Red);
        var above = Add(stage, 40, 40, 20, 20, Green);
        var picture = stage.Shoot();
        picture.Shows(30, 30, Red);
        picture.Shows(50, 50, Green);
        picture.Shows(5, 5, Green);

        above.SceneObject.Layer = 9;
        // Bit 9 selects layer 9, so the sprite and the green background are left out.
        stage.Canvas.Camera!.CullingMask = 1 << 9;
        picture = stage.Shoot(name: "OneLayer");
        picture.Shows(50, 50, Green);
        picture.Shows(30, 30, Black);
    });

    [Fact]
    public void SpritesOnACanvasCanBeDisabledAndEnabled() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var sprite = stage.Add<RectTransform>(50, 50, 0, 0).SceneObject.AddComponent<SpriteRenderer>();
        (sprite.Sprite, sprite.Color) = (new Sprite(Texture2D.White, 1f / 60f), Red);
        // The second true shows that a disabled sprite finds its way back onto the canvas.
        foreach (var isEnabled in new[] { true, false, true })
        {
            sprite.Enabled = isEnabled;
            stage.Shoot().Shows(50, 50, isEnabled ? Red : Black);
        }
    });

    [Theory]
    [InlineData(0)]
    [InlineData(13)]
    public void ShadowStaysInPlaceWhileAButtonIsPressed(int edge) => window.Run(() =>
    {
        using var stage = new CanvasStage();
        stage.Show($"view A\n  button B fill=20,40 Color=white Edge={edge} ShadowColor=#00FF00 ShadowOffset=0,-12 HoverScale=1 HeldScale=1", "A");
        // The lower end of the shadow: the button starts at 40, its edge reaches further down, and
        // the shadow is moved by another 12. With an edge of 13 this is 15, so 17 is green and 13
        // black, whether the button is pressed or not.
        var end = 40 - edge - 12;
        InputDevices.MoveMouse(new Vector2(50, 50));
        foreach (var isPressed in new[] { false, true })
        {
            if (isPressed)
                InputDevices.Press(Key.MouseLeft);
            stage.Step();
            stage.Step(0.2f);
            var picture = stage.Shoot(name: $"Shadow{edge}{isPressed}");
            picture.Shows(50, end + 2, Green);
            picture.Shows(50, end - 2, Black);
        }
    });

    [Fact]
    public void StencilMarksOnlyAffectSiblings() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var group = stage.Add<RectTransform>(0, 0, 100, 100).Transform;
        var hole = stage.Add<Image>(20, 20, 30, 30, group);
        // Draws nothing visible and only marks the stencil buffer, where the cover then leaves a
        // gap.
        hole.Material = With(("_Stencil", 1), ("_StencilOp", 2), ("_ColorMask", 0));
        var cover = Add(stage, 0, 0, 100, 100, Red, group);
        cover.Material = With(("_StencilComp", 3), ("_StencilWriteMask", 0), ("_StencilReadMask", 1));
        var masked = stage.Add<Image>(60, 60, 30, 30);
        masked.SceneObject.AddComponent<Mask>();
        // Also reaches over the hole. If the mask took the mark left there for its own, 30,30
        // would be green.
        Add(stage, -60, -60, 100, 100, Green, masked.Transform);

        var picture = stage.Shoot();
        picture.Shows(30, 30, Black);
        picture.Shows(10, 10, Red);
        picture.Shows(75, 75, Green);

        static Material With(params (string Name, int Value)[] values)
        {
            // A copy, so that the shared default material stays as it is.
            var material = new Material(Material.Default);
            foreach (var (name, value) in values)
                material.SetInt(name, value);
            return material;
        }
    });

    [Fact]
    public void ImagesAreFilledPartlyAndChangedByMeshModifiers() => window.Run(() =>
    {
        using var stage = new CanvasStage();
        var image = Add(stage, 0, 0, 100, 100, Red);
        image.Sprite = new Sprite(Texture2D.White);
        image.Type = ImageType.Filled;
        image.FillMethod = FillMethod.Radial;
        image.FillAmount = 0.3f;
        // Must have no effect: the picture below still shows 0.3.
        image.FillAmount = float.NaN;
        var picture = stage.Shoot();
        // 0.3 of a turn is 108° clockwise from the top. 90,45 lies at about 97° and is still
        // filled; 55,10 lies at about 173° and isn't.
        picture.Shows(75, 75, Red);
        picture.Shows(90, 45, Red);
        picture.Shows(55, 10, Black);
        picture.Shows(25, 75, Black);

        (image.FillAmount, image.Color) = (1, Color.White);
        image.Sprite = new Sprite(new Texture2D(1, 1, [Green], hasMipmaps: false));
        // Halves the quad around its centre, so that it only reaches from 25 to 75.
        image.SceneObject.AddComponent<Shrinker>();
        image.SetVerticesDirty();
        picture = stage.Shoot();
        picture.Shows(50, 50, Green);
        picture.Shows(10, 10, Black);
    });

    [Fact]
    public void PanelsMayBeThinLines()
    {
        using var log = new CapturedLog();
        var panel = new SceneObject("Line", SceneManager.Templates).AddComponent<Panel>();
        (panel.Radius, panel.RectTransform.SizeDelta) = (20, new Vector2(100, 0.5f));
        // The radius is far larger than half the height. This must neither shrink the measured
        // area nor log anything.
        Assert.True(panel.Measure(Matrix3x2.Identity) is { Width: >= 100, Height: >= 0.5f });
        Assert.Empty(log.Lines);
        panel.SceneObject.DestroyNow();
    }

    [Theory]
    [InlineData("UI/BlendOverlay")]
    [InlineData("UI/ButtonFlare")]
    [InlineData("UI/PulsingGlow")]
    [InlineData("UI/PerkButton")]
    public void UiShadersShowThePictureOfTheImage(string shader) => window.Run(() =>
    {
        using var stage = new CanvasStage();
        Add(stage, 10, 10, 80, 80, Red).Material = new Material(Shader.Find(shader));
        var picture = stage.Shoot(name: shader.Replace('/', ' '));
        // The shaders change the colour in different ways, so a wide range is accepted, as long as
        // there is some red and the result isn't white.
        Assert.True(picture.At(50, 50) is { R: > 30, B: < 200 });
        picture.Shows(2, 2, Black);
    });

    private static Image Add(CanvasStage stage, float x, float y, float width, float height, Color color, Transform? parent = null)
    {
        var image = stage.Add<Image>(x, y, width, height, parent);
        image.Color = color;
        return image;
    }

    private sealed class OutsideMaskModifier : Component, IMaterialModifier
    {
        public Material GetModifiedMaterial(Material baseMaterial)
        {
            // The copy keeps the stencil values that the mask has set and only changes the
            // comparison. Changing the base material itself would affect whatever else is drawn
            // with it.
            var material = new Material(baseMaterial);
            material.SetInt("_StencilComp", (int)StencilCompare.NotEqual);
            return material;
        }
    }

    private sealed class NullMaterialModifier : Component, IMaterialModifier
    {
        public Material? GetModifiedMaterial(Material baseMaterial) => null;
    }

    private sealed class Shrinker : Component, IMeshModifier
    {
        public void ModifyMesh(UiMesh mesh)
        {
            // Clear removes the vertices, so they are copied first. The new quad needs at least
            // four of them.
            var corners = mesh.Vertices.ToArray();
            for (var i = 0; i < corners.Length; i++)
                corners[i].Position *= 0.5f;
            mesh.Clear();
            mesh.AddQuad(corners[0], corners[1], corners[2], corners[3]);
        }
    }
}
