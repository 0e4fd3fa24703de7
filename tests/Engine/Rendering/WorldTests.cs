/*
 * Checks what cameras show of sprites, sorting groups, meshes, lines and texts. Each test builds a
 * Stage, places objects in its 100 by 100 units and samples colours at points where they overlap
 * or end. Several tests change the same scene step by step and shoot it again after each change,
 * so a later expectation builds on the earlier changes. Besides the pictures, some tests check the
 * visibility of renderers, the conversion of coordinates and the memory that frames allocate.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Running;
using Engine.Tests.Window;

namespace Engine.Tests.Rendering;

public sealed class WorldTests(WindowFixture window)
{
    private static readonly Color32 Black = new(0, 0, 0);
    private static readonly Color32 Red = new(255, 0, 0);
    private static readonly Color32 Green = new(0, 255, 0);
    private static readonly Color32 Blue = new(0, 0, 255);

    // Two squares overlap at (50, 20): layer, order and height of the red one, then of the green one.
    [Theory]
    [InlineData("Main", 0, 55, "Main", 0, 45, false)]
    [InlineData("Main", 0, 45, "Main", 0, 55, true)]
    [InlineData("Main", 1, 55, "Main", 0, 45, true)]
    [InlineData("Main", -1, 45, "Main", 0, 55, false)]
    [InlineData("bullets", -5, 55, "Main", 7, 45, true)]
    [InlineData("default", 5, 45, "Traps", 0, 55, false)]
    [InlineData("Main", 0, -5, "Main", 0, -15, false)]
    [InlineData("Main", 0, -0f, "Main", 0, 0, false)]
    public void SpritesAreSortedByLayerThenOrderThenHeight(
        string redLayer, int redOrder, float redY, string greenLayer, int greenOrder, float greenY, bool isRedInFront) =>
        window.Run(() =>
        {
            using var stage = new Stage();
            // Both squares are 100 units wide and cover (50, 20) at all the heights above, so the
            // colour there tells which one is in front.
            var red = stage.Square(50, redY, 100, Red);
            var green = stage.Square(50, greenY, 100, Green);
            (red.SortingLayerName, red.SortingOrder) = (redLayer, redOrder);
            (green.SortingLayerName, green.SortingOrder) = (greenLayer, greenOrder);
            // Layers decide first, then the order, then the height, where the lower square is in
            // front. Heights below zero follow the same rule: -15 is in front of -5. At equal
            // heights, where -0 counts as 0, the square created later wins.
            stage.Shoot().Shows(50, 20, isRedInFront ? Red : Green);
        });

    [Fact]
    public void SortingGroupsAreDrawnAsAUnitAndCanBeNested() => window.Run(() =>
    {
        using var stage = new Stage();
        var outer = stage.Add<SortingGroup>(new Vector2(0, 50));
        outer.SortingLayerName = "Main";
        // The groups stand at the heights 60 and 40, so the lower one is drawn in front of the
        // upper one.
        var upper = stage.Add<SortingGroup>(new Vector2(0, 10), outer.Transform);
        var lower = stage.Add<SortingGroup>(new Vector2(0, -10), outer.Transform);
        // High orders and layers inside a group don't lift it over its neighbours.
        var red = stage.Square(30, 0, 40, Red, upper.Transform);
        (red.SortingLayerName, red.SortingOrder) = ("PvPText", 100);
        stage.Square(50, 0, 40, Green, lower.Transform);
        // Blue fills the whole picture but has order -1, while the outer group has order 0 in the
        // same layer and stays in front.
        var blue = stage.Square(50, 50, 100, Blue);
        (blue.SortingLayerName, blue.SortingOrder) = ("Main", -1);
        var picture = stage.Shoot();
        // Red covers x from 10 to 50 and green from 30 to 70, so both lie at 40, only red at 20
        // and only blue at 80.
        picture.Shows(40, 50, Green);
        picture.Shows(20, 50, Red);
        picture.Shows(80, 50, Blue);

        // The rise is added to the height for sorting only: 40 + 30 = 70 is above 60, so the group
        // moves behind its neighbour without moving in the picture.
        lower.SortingRise = 30;
        stage.Shoot("A group that seems to stand behind its neighbour").Shows(40, 50, Red);
        lower.SortingRise = 0;
        // The rise is reset first, so that the order alone puts the group behind.
        lower.SortingOrder = -1;
        stage.Shoot("A group behind its neighbour").Shows(40, 50, Red);

        // Without the groups, the layer counts again.
        outer.Enabled = upper.Enabled = false;
        stage.Shoot("Without groups").Shows(40, 50, Red);
        lower.Enabled = false;
        // "Traps" lies behind "Main", so blue now covers red, and green as well, which never got a
        // layer of its own.
        red.SortingLayerName = "Traps";
        stage.Shoot("Without groups, far behind").Shows(40, 50, Blue);
    });

    [Fact]
    public void ChangesOfRenderersAreVisibleInTheNextFrame() => window.Run(() =>
    {
        using var stage = new Stage();
        var red = stage.Square(50, 50, 60, Red);
        // Both squares cover (50, 50), and green is in front at first because it stands lower.
        var green = stage.Square(50, 40, 60, Green);
        var group = stage.Add<SortingGroup>(new Vector2(0, 60));
        var block = new MaterialPropertyBlock();
        block.SetColor("_Color", Color.Black);
        (string Change, Action Do, Color32 Shown)[] changes =
        [
            ("nothing", () => { }, Green),
            ("order", () => red.SortingOrder = 1, Red),
            ("layer", () => green.SortingLayerName = "PvPUI", Green),
            ("colour", () => green.Color = Blue, Blue),
            ("block", () => green.SetPropertyBlock(block), Black),
            ("no block", () => green.SetPropertyBlock(null), Blue),
            ("material", () => green.Material = new Material(Shader.Standard) { Color = Color.Black }, Black),
            ("no material", () => green.Material = null, Blue),
            ("place", () => green.Transform.LocalPosition += new Vector3(90, 0, 0), Red),
            ("place back", () => green.Transform.LocalPosition -= new Vector3(90, 0, 0), Blue),
            ("disabled", () => green.Enabled = false, Red),
            ("enabled", () => green.Enabled = true, Blue),
            ("inactive", () => green.SceneObject.SetActive(false), Red),
            ("active", () => green.SceneObject.SetActive(true), Blue),
            ("group", () => green.Transform.SetParent(group.Transform), Red),
            ("no group", () => group.Enabled = false, Blue),
            ("no sprite", () => green.Sprite = null, Red),
            ("destroyed", red.DestroyNow, Black),
        ];
        // The changes add up, so the order of the rows matters. From "layer" on, for example,
        // green is in front whatever order red has, until the group takes it in.
        foreach (var (change, act, shown) in changes)
        {
            act();
            // Inside the group the layer of green no longer counts against red, whose order 1
            // beats the group's 0. Once the group is disabled the layer counts again. Green has no
            // sprite at the end, so destroying red leaves the black background.
            stage.Shoot("After a change of " + change).Shows(50, 50, shown);
        }
    });

    [Fact]
    public void ManyRenderersAreSortedLikeFew() => window.Run(() =>
    {
        using var stage = new Stage();
        // The fixed seed creates the squares in the same shuffled order in each run, so that order
        // of creation can't stand in for sorting.
        var random = new Random(5);
        foreach (var order in Enumerable.Range(-100, 201).OrderBy(_ => random.Next()))
        {
            // With k = order + 100, the square has the red value k and reaches 50 - 0.2 * k units
            // from the centre. Higher orders are smaller, so each leaves a visible rim of the one
            // below.
            var square = stage.Square(50, 50, 100 - (order + 100) * 0.4f, new Color32((byte)(order + 100), 0, (byte)(200 - order - 100)));
            square.SortingOrder = order;
        }
        var picture = stage.Shoot();
        picture.Shows(50, 50, new Color32(200, 0, 0));
        // This point is 49 units from the centre, which only squares up to about k = 5 reach.
        picture.Shows(50, 1, new Color32(3, 0, 197), 3);
        // At 30 units from the centre the topmost square is k = 100, since 50 - 0.2 * 100 = 30.
        picture.Shows(20, 50, new Color32(100, 0, 100), 3);
    });

    [Fact]
    public void NegativeScaleMirrorsSprites() => window.Run(() =>
    {
        using var stage = new Stage();
        var texture = new Texture2D(2, 1, [Red, Green], hasMipmaps: false) { FilterMode = TextureFilterMode.Point };
        var parent = stage.Add<SortingGroup>(new Vector2(50, 50));
        var sprite = stage.Add<SpriteRenderer>(default, parent.Transform);
        // The pivot is at the left edge, so the sprite extends 40 units to the right of its
        // position before it is mirrored.
        sprite.Sprite = new Sprite("Two", texture, new Rect(0, 0, 2, 1), new Vector2(0f, 0.5f), 1f);
        sprite.Transform.LocalScale = new Vector3(20, 20, 0);
        // Mirrored at x = 50, red covers 30 to 50 and green 10 to 30. The corners now run the
        // other way round, and the sprite must be drawn all the same.
        parent.Transform.LocalScale = new Vector3(-1, 1, 0);
        var picture = stage.Shoot();
        picture.Shows(40, 50, Red);
        picture.Shows(20, 50, Green);
        picture.Shows(60, 50, Black);
    });

    [Fact]
    public void ColoursOfSpriteMaterialAndBlockMultiply() => window.Run(() =>
    {
        using var stage = new Stage();
        var square = stage.Square(50, 50, 50, new Color(1f, 0.5f, 1f));
        square.Material = new Material(Shader.Find("Sprites/Default")) { Color = new Color(0.5f, 1f, 1f) };
        var block = new MaterialPropertyBlock();
        block.SetColor("_Color", new Color(1f, 1f, 0.25f));
        square.SetPropertyBlock(block);
        // Changing the block after it was set must not affect the square, which keeps the values
        // it was given.
        block.SetColor("_Color", Color.Black);
        // The product is (1 * 0.5 * 1, 0.5 * 1 * 1, 1 * 1 * 0.25), or (128, 128, 64) in bytes.
        stage.Shoot().Shows(50, 50, new Color32(128, 128, 64));
        square.SetPropertyBlock(null);
        stage.Shoot().Shows(50, 50, new Color32(128, 128, 255));
    });

    [Fact]
    public void CamerasDrawTheirLayersAndStackAndDetermineVisibility() => window.Run(() =>
    {
        using var stage = new Stage();
        var red = stage.Square(50, 50, 50, Red);
        var green = stage.Square(50, 50, 20, Green);
        green.SceneObject.Layer = 5;
        var disabled = stage.Square(10, 10, 5, Blue);
        disabled.Enabled = false;
        var outside = stage.Square(200, 50, 20, Blue);
        // This camera draws every layer except 5, which hides the green square although it lies in
        // front of the red one's centre.
        stage.Camera.CullingMask = ~(1 << 5);
        stage.Shoot().Shows(50, 50, Red);
        // Visibility means lying in the view of a camera that draws the layer. A disabled renderer
        // there counts as visible, too.
        Assert.Equal((true, false, true, false), (red.IsVisible, green.IsVisible, disabled.IsVisible, outside.IsVisible));

        // Turned by 90 degrees, zoomed in, and over the first picture.
        var overlay = stage.Add<Camera>(new Vector2(55, 50));
        overlay.OrthographicSize = 25;
        // After the turn, up in the picture is towards smaller x in the world.
        overlay.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);
        overlay.CullingMask = 1 << 5;
        // The colours of the first camera must stay, since only the depth is cleared.
        overlay.Clear = CameraClear.DepthOnly;
        stage.Camera.AddToStack(overlay);
        var picture = stage.Shoot();
        // The overlay shows half a unit of the world per unit of the picture. This point is 25
        // above the centre, so it shows x = 55 - 12.5 = 42.5, inside the green square from 40 to
        // 60.
        picture.Shows(50, 75, Green);
        // Here the overlay looks at x = 55 + 7.5 = 62.5, beyond the green square, and the red of
        // the first camera shows through.
        picture.Shows(50, 35, Red);
        Assert.True(green.IsVisible);

        // Removing a renderer must not change what is known about the visibility of the others.
        red.DestroyNow();
        stage.Shoot("One has left").Shows(50, 35, Black);
        Assert.Equal((true, true, false), (green.IsVisible, disabled.IsVisible, outside.IsVisible));
        red = stage.Square(50, 50, 50, Red);
        stage.Shoot("One has come").Shows(50, 35, Red);
        Assert.Equal((true, true, true, false), (red.IsVisible, green.IsVisible, disabled.IsVisible, outside.IsVisible));

        // The height still spans 100 units, so a pixel is 2 units wide and the width spans -50 to
        // 150.
        using var photo = stage.Camera.RenderToTexture(100, 50);
        // Column 38 has its centre at -50 + 38.5 * 2 = 27, just inside the red square, which
        // begins at 25.
        Assert.Equal((Color32)Red, photo.ReadPixels()[25 * 100 + 50 - 12]);
        Assert.Equal(Black, photo.ReadPixels()[25 * 100 + 5]);
        // The target is 200 pixels high for 100 units, so a unit has 2 pixels. The size of the
        // photo must not linger in the camera.
        Assert.Equal(new Vector2(100, 200), stage.Camera.WorldToScreen(new Vector2(50, 100)));
        Assert.Equal(new Vector2(50, 100), stage.Camera.ScreenToWorld(new Vector2(100, 200)));
    });

    [Fact]
    public void FramesAllocateNothing() => window.Run(() =>
    {
        using var stage = new Stage();
        var group = stage.Add<SortingGroup>(default);
        // Every third square belongs to the group, so both ways of sorting are exercised.
        for (var i = 0; i < 200; i++)
            stage.Square(i % 100, i / 2, 3, Red, i % 3 == 0 ? group.Transform : null);
        stage.Add<WorldText>(new Vector2(50, 50)).Text = "Кробл";
        var line = stage.Add<LineRenderer>(default);
        line.CapVertices = 5;
        line.CornerVertices = 5;
        line.UseWorldSpace = false;

        var before = 0L;
        for (var frame = 0; frame < 120; frame++)
        {
            // The first 100 frames may allocate while buffers grow, and only the last 20 are
            // measured.
            if (frame == 100)
                before = GC.GetAllocatedBytesForCurrentThread();
            // The middle point moves in each frame, so the line can't simply be kept from the last
            // one.
            line.SetPositions([new(10, 10), new(frame, 90), new(90, 10)]);
            // The lambda captures nothing, so the compiler caches its delegate and the loop
            // doesn't allocate one per frame.
            FrameLoop.Step(0.1f, () => RenderWorld.Render());
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    });

    [Fact]
    public void WorldTextIsPlacedByItsAnchor() => window.Run(() =>
    {
        using var stage = new Stage(600);
        // The anchor is the point of the text that lies at its position: (0, 1) is the top left
        // corner, (1, 0) the bottom right one and (0.5, 0.5) the centre.
        var texts = new[] { ("Kroble 12", 0f, 1f, 1f, 99f), ("Ящик Ёж", 1f, 0f, 99f, 1f), ("Über\nдва", 0.5f, 0.5f, 50f, 50f) };
        foreach (var (text, right, top, x, y) in texts)
        {
            var label = stage.Add<WorldText>(new Vector2(x, y));
            label.Text = text;
            label.Anchor = new Vector2(right, top);
            label.FontSize = 140;
            label.Color = new Color(1f, 0.9f, 0.3f);
        }
        var picture = stage.Shoot();
        // The rectangle extends right and down from (1, 99), where the first text must lie. The
        // range accepts letters but neither an empty nor a filled area.
        Assert.InRange(picture.Brightness(new Rect(1, 82, 60, 17)), 0.1f, 0.4f);
        Assert.InRange(picture.Brightness(new Rect(39, 1, 60, 17)), 0.1f, 0.4f);
        Assert.InRange(picture.Brightness(new Rect(34, 33, 32, 34)), 0.1f, 0.4f);
        // No text may reach the bottom left corner, which a wrongly applied anchor could fill.
        Assert.Equal(0f, picture.Brightness(new Rect(1, 1, 30, 30)));
    });

    [Fact]
    public void MeshesLinesAndTheShadersOfMatchesAreDrawn() => window.Run(() =>
    {
        using var stage = new Stage(800);
        var mesh = new Mesh();
        mesh.Set([new(0, 0), new(0, 20), new(20, 0)], [new(0, 0), new(0, 1), new(1, 0)], [0, 1, 2]);
        var fill = stage.Add<MeshRenderer>(new Vector2(5, 5));
        fill.Mesh = mesh;
        fill.Material = new Material(Shader.Find("ShapeRenderer/FillLinearGradient"));
        var block = new MaterialPropertyBlock();
        block.SetColor("_Color1", Green);
        // Both ends of the gradient are green, so the sample doesn't depend on its direction.
        block.SetColor("_Color2", Green);
        fill.SetPropertyBlock(block);

        var line = stage.Add<LineRenderer>(new Vector2(5, 5));
        line.UseWorldSpace = false;
        line.SetPositions([new(0, 0), new(0, 20), new(20, 0)]);
        (line.StartWidth, line.EndWidth) = (1, 1);
        line.Loop = true;
        line.CornerVertices = 5;
        // The outline runs along the edges of the triangle and must be drawn over its fill.
        line.SortingOrder = 1;

        // The first four of eight columns are red and the others blue, the same in all rows, so
        // the vertical scale doesn't affect the samples.
        var stripes = Enumerable.Range(0, 64).Select(i => i % 8 < 4 ? Red : Blue).ToArray();
        var ground = new Texture2D(8, 8, stripes) { WrapMode = TextureWrapMode.Repeat };
        var tiles = stage.Add<MeshRenderer>(new Vector2(60, 5));
        tiles.Mesh = new Mesh();
        tiles.Mesh.Set([new(0, 0), new(32, 0), new(0, 32), new(32, 32)], [new(0, 0), new(1, 0), new(0, 1), new(1, 1)], [0, 2, 1, 2, 3, 1]);
        tiles.Material = new Material(Shader.Find("Unlit/TilingShader")) { MainTexture = ground };
        tiles.Material.SetFloat("_ScaleX", 0.25f);
        tiles.Material.SetFloat("_ScaleY", 0.33f);

        var clips = stage.Square(50, 60, 1, Color.White);
        clips.Transform.LocalScale = new Vector3(80, 10, 0);
        clips.Material = new Material(Shader.Find("Informer/Clips"));
        // The block still holds the colours of the triangle. Clearing it must not take them from
        // the renderer that already received them.
        block.Clear();
        block.SetInt("_ClipsCount", 4 * 4);
        block.SetFloat("_FilledClipsCount", 1.5f);
        block.SetColor("_MainColor", Color.White);
        block.SetColor("_EmptyClipColor", Blue);
        clips.SetPropertyBlock(block);

        var picture = stage.Shoot();
        picture.Shows(10, 10, Green);
        picture.Shows(5, 15, Color32.White);
        // The slanted edge runs from (5, 25) to (25, 5) and passes through (15, 15).
        picture.Shows(15, 15, Color32.White);
        // The texture repeats after a quarter of 32 units, which is 8: red from 60 to 64, blue up
        // to 68, then red again.
        picture.Shows(62, 20, Red);
        picture.Shows(66, 20, Blue);
        picture.Shows(70, 20, Red);
        // The bar begins at x = 10, and the samples fit clips that are 20 units wide. One and a
        // half of them are filled, so white ends at 10 + 1.5 * 20 = 40, and the empty colour
        // follows at 45.
        picture.Shows(20, 60, Color32.White);
        // This is the border between the first two clips, where a gap shows the background.
        picture.Shows(30, 60, Black);
        picture.Shows(45, 60, Blue);
        picture.Shows(35, 60, Color32.White);
    });
}
