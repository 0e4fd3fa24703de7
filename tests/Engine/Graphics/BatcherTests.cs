/*
 * Draws small scenes through a Batcher and compares chosen pixels with the expected colours.
 * Picture.Draw runs a callback that fills an area from 0 to 100 in both directions, with y
 * pointing up, and the returned picture is probed in the same coordinates. Materials and clips
 * stay set on the batcher until they are changed, so the order of calls inside a callback matters.
 * The tests run through window.Run, and Fill draws the plain rectangles.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Graphics;

public class BatcherTests(WindowFixture window)
{
    private static readonly Vector4 Whole = new(0, 0, 1, 1);
    private static readonly Color32 Grey = new(100, 100, 100);
    private static readonly Color32 HalfRed = new(255, 0, 0, 128);

    /// <summary>
    /// The source is red with an opacity of 128 / 255 ≈ 0.502 on grey 100. Alpha gives 128 + 100 ×
    /// 0.498 ≈ 178 in red and 50 elsewhere, and Additive gives 100 + 128 = 228. Multiply keeps red
    /// at 100 and halves the rest. Screen gives 128 + 100 × 0.498 ≈ 178 and leaves green and blue
    /// at 100.
    /// </summary>
    [Theory]
    [InlineData(BlendMode.Alpha, 178, 50, 50)]
    [InlineData(BlendMode.Additive, 228, 100, 100)]
    [InlineData(BlendMode.Multiply, 100, 50, 50)]
    [InlineData(BlendMode.Screen, 178, 100, 100)]
    public void BlendModesCombineColours(BlendMode blend, byte r, byte g, byte b) => window.Run(() =>
    {
        var picture = Picture.Draw(batcher =>
        {
            Fill(batcher, new Rect(0, 0, 100, 100), Grey);
            batcher.SetMaterial(new Material(Shader.Standard) { Blend = blend });
            Fill(batcher, new Rect(0, 0, 50, 100), HalfRed);
            // Opaque white under Multiply would leave the grey unchanged, so the white probe at x
            // 90 shows that the blend mode has ended.
            batcher.SetMaterial(null);
            Fill(batcher, new Rect(80, 0, 20, 100), Color32.White);
        });
        picture.Shows(25, 50, new Color32(r, g, b));
        picture.Shows(65, 50, Grey);
        picture.Shows(90, 50, Color32.White);
    });

    [Fact]
    public void LightAndDarkPixelsGetSeparateTints() => window.Run(() =>
    {
        var texture = new Texture2D(2, 1, [Color32.White, new Color32(0, 0, 0)], hasMipmaps: false);
        // Point filtering, together with the missing mipmaps, keeps the two pixels from mixing, so
        // each half of the quad shows one pure tint.
        texture.FilterMode = TextureFilterMode.Point;
        // White pixels take the normal tint and black ones take dark.
        var picture = Picture.Draw(batcher => batcher.Quad(
            texture, new Rect(0, 0, 100, 100), Matrix3x2.Identity, Whole, new Color32(200, 100, 0), dark: new Color32(0, 50, 150)));
        picture.Shows(25, 50, new Color32(200, 100, 0));
        picture.Shows(75, 50, new Color32(0, 50, 150));
    });

    [Fact]
    public void EveryTextureOfAMixedBatchKeepsItsColour() => window.Run(() =>
    {
        // More textures than one draw call can hold. They change so often that even a software renderer puts several into one draw call.
        var textures = new Texture2D[20];
        // The index is coded into red and blue. The largest value is 19 × 12 = 228, so the byte
        // casts don't overflow and each texture has its own colour.
        for (var i = 0; i < textures.Length; i++)
            textures[i] = new Texture2D(1, 1, [new Color32((byte)(i * 12), 40, (byte)(255 - i * 12))]);
        var picture = Picture.Draw(batcher =>
        {
            // Each texture is drawn 1,000 times into its own strip, 5 units wide, so 20 strips
            // fill the 100 units.
            for (var i = 0; i < 20_000; i++)
                batcher.Quad(textures[i % 20], new Rect(i % 20 * 5, 0, 5, 100), Matrix3x2.Identity, Whole, Color32.White);
        });
        for (var i = 0; i < textures.Length; i++)
            picture.Shows(i * 5 + 2.5f, 50, new Color32((byte)(i * 12), 40, (byte)(255 - i * 12)));
    });

    [Fact]
    public void UiQuadsShareDrawCallsUnlessTheyOverlap() => window.Run(() =>
    {
        var (red, blue) = (new Texture2D(1, 1, [new Color32(255, 0, 0)]), new Texture2D(1, 1, [new Color32(0, 0, 255)]));
        var draws = 0;
        var picture = Picture.Draw(batcher =>
        {
            // A list of ten rows, each with a background and a picture on it.
            for (var i = 0; i < 10; i++)
            {
                // Rows are 8 high and start every 10 units, so they don't touch. A blue quad
                // overlaps only the red one of its own row, which lets all red backgrounds be
                // drawn before all blue pictures.
                Add(batcher, red, new Rect(0, i * 10, 50, 8));
                Add(batcher, blue, new Rect(10, i * 10, 10, 8));
            }
            // One quad covers some of the rows, and another one covers a part of that quad.
            Add(batcher, red, new Rect(0, 30, 50, 20));
            Add(batcher, blue, new Rect(30, 35, 10, 10));
            // End draws what is pending, so DrawCount is complete when it is read. Begin then
            // reopens the batcher, because the callback was given an open one.
            batcher.End();
            draws = batcher.DrawCount;
            batcher.Begin(Matrix3x2.Identity);
        });
        picture.Shows(5, 14, new Color32(255, 0, 0));
        picture.Shows(15, 14, new Color32(0, 0, 255));
        // The blue picture of the row at y 30 lies here, but the later red quad must cover it.
        // Grouping by texture alone would get this wrong.
        picture.Shows(15, 34, new Color32(255, 0, 0));
        picture.Shows(35, 40, new Color32(0, 0, 255));
        // Four calls are enough: red rows, blue rows, the covering red quad and the blue one on
        // it. A new call at each change of texture would take 22.
        Assert.InRange(draws, 1, 4);

        // The texture coordinates can stay at their default, because the textures used here have a
        // single pixel.
        static void Add(Batcher batcher, Texture texture, Rect area) => batcher.Quads(
            texture,
            [
                new UiVertex(area.Min, default, Color32.White),
                new UiVertex(new Vector2(area.X, area.YMax), default, Color32.White),
                new UiVertex(area.Max, default, Color32.White),
                new UiVertex(new Vector2(area.XMax, area.Y), default, Color32.White),
            ],
            Matrix3x2.Identity,
            Ink.Picture,
            Color32.White);
    });

    [Fact]
    public void ClipsAndMasksOnlyAffectWhatIsDrawnWhileTheyAreSet() => window.Run(() =>
    {
        var picture = Picture.Draw(batcher =>
        {
            // The clip spans 10 to 40 on both axes. The probes at 11 and 39 lie just inside it,
            // those at 9 and 41 just outside.
            batcher.Clip = new Rect(10, 10, 30, 30);
            Fill(batcher, new Rect(0, 0, 100, 100), new Color32(255, 0, 0));
            batcher.Clip = null;

            // A hole that is invisible itself, and a picture that is only drawn outside of it.
            var hole = new Material(Shader.Standard);
            hole.SetFloat("_Stencil", 1);
            hole.SetFloat("_StencilOp", 2);
            hole.SetFloat("_ColorMask", 0);
            var masked = new Material(Shader.Standard);
            // The read mask limits the comparison to the lowest bit, the one that hole marks, and
            // the write mask of 0 keeps this material from changing the marks.
            masked.SetFloat("_StencilComp", 3);
            masked.SetFloat("_StencilWriteMask", 0);
            masked.SetFloat("_StencilReadMask", 1);
            // The hole has to be drawn before the masked quad, which can only leave out marks that
            // already exist.
            batcher.SetMaterial(hole);
            Fill(batcher, new Rect(60, 60, 20, 20), Color32.White);
            batcher.SetMaterial(masked);
            Fill(batcher, new Rect(50, 50, 50, 50), new Color32(0, 0, 255));
            batcher.SetMaterial(null);
            // This quad lies outside the earlier clip and must appear in full, so neither the clip
            // nor the stencil settings may linger.
            Fill(batcher, new Rect(60, 10, 20, 20), new Color32(0, 255, 0));
        });
        picture.Shows(11, 11, new Color32(255, 0, 0));
        picture.Shows(39, 39, new Color32(255, 0, 0));
        picture.Shows(9, 25, new Color32(0, 0, 0));
        picture.Shows(41, 25, new Color32(0, 0, 0));
        picture.Shows(70, 70, new Color32(0, 0, 0));
        picture.Shows(55, 70, new Color32(0, 0, 255));
        picture.Shows(70, 20, new Color32(0, 255, 0));
    });

    [Fact]
    public void RenderTexturesAreNotUpsideDown() => window.Run(() =>
    {
        using var inner = new RenderTexture(64, 64);
        GraphicsDevice.Reset();
        GraphicsDevice.SetTarget(inner);
        // The transparent background lets the grey show through wherever the inner picture is
        // empty.
        GraphicsDevice.Clear(Color.Clear);
        using (var batcher = new Batcher())
        {
            batcher.Begin(Matrix3x2.Identity);
            // With the identity matrix, coordinates run from -1 to 1 across this target, so the
            // quad covers the upper left quarter.
            Fill(batcher, new Rect(-1, 0, 1, 1), HalfRed);
            batcher.End();
        }
        GraphicsDevice.SetTarget(null);

        using var taken = inner.TakePicture();
        var picture = Picture.Draw(batcher =>
        {
            Fill(batcher, new Rect(0, 0, 100, 100), Grey);
            batcher.Quad(taken, new Rect(0, 0, 100, 100), Matrix3x2.Identity, Whole, Color32.White);
        });
        // A flipped picture would show the red at y 25. The value equals that of the Alpha case
        // above, so the detour through a texture must not apply the opacity twice.
        picture.Shows(25, 75, new Color32(178, 50, 50));
        picture.Shows(25, 25, Grey);
        picture.Shows(75, 75, Grey);
    });

    [Fact]
    public void PropertyBlocksOverrideMaterials() => window.Run(() =>
    {
        // The guard keeps shade out of the stage that is compiled with VERTEX defined. Blue mixes
        // a value given for each vertex with an integer uniform, so both kinds of input are
        // covered.
        var shader = new Shader("Test", """
            uniform vec4 _Paint;
            uniform float _Strength;
            uniform int _Steps;
            #ifndef VERTEX
            vec4 shade() { return vec4(_Paint.rg * _Strength, extra.x * float(_Steps), 1.0); }
            #endif
            """);
        var material = new Material(shader);
        material.SetColor("_Paint", new Color(1f, 0.5f, 0f));
        material.SetFloat("_Strength", 1f);
        material.SetInt("_Steps", 2);
        var block = new MaterialPropertyBlock();
        // Only _Strength is overridden, so _Paint and _Steps must still come from the material.
        block.SetFloat("_Strength", 0.5f);

        var corners = new Vector2[] { new(0, 0), new(0, 100), new(50, 0) }.Select(at => new Vertex(at, default, Color32.White)).ToArray();
        var extras = Enumerable.Repeat(new Vector4(0.25f, 0, 0, 0), 3).ToArray();
        var picture = Picture.Draw(batcher =>
        {
            batcher.SetMaterial(material);
            batcher.Triangles(Texture2D.White, corners, [0, 1, 2], Matrix3x2.Identity, extras: extras);
            batcher.SetMaterial(material, block);
            batcher.Triangles(Texture2D.White, corners, [0, 1, 2], Matrix3x2.CreateTranslation(50, 0), extras: extras);
        });
        // Red is 1 × 1, green 0.5 × 1 and blue 0.25 × 2. With the block's strength of 0.5, red and
        // green halve and blue stays.
        picture.Shows(5, 5, new Color32(255, 128, 128));
        picture.Shows(55, 5, new Color32(128, 64, 128));
    });

    [Fact]
    public void MissingTexturesAndShadersAreDrawnInMagentaAndLoggedOnce() => window.Run(() =>
    {
        using var log = new CapturedLog();
        var gone = new Texture2D(1, 1, [Color32.White]) { Name = "gone" };
        gone.Dispose();
        var picture = Picture.Draw(batcher =>
        {
            // The second round repeats each fault with new Material and Shader objects, so logging
            // once can't depend on the identity of those objects.
            for (var i = 0; i < 2; i++)
            {
                batcher.Quad(gone, new Rect(0, 0, 50, 50), Matrix3x2.Identity, Whole, Color32.White);
                batcher.SetMaterial(new Material(Shader.Find("No/Such")));
                Fill(batcher, new Rect(50, 0, 50, 50), Color32.White);
                batcher.SetMaterial(new Material(new Shader("Broken", "this is no shader")));
                Fill(batcher, new Rect(50, 50, 50, 50), Color32.White);
                batcher.SetMaterial(null);
            }
        });
        // One magenta point among 48 inside each quad is enough, so the placeholder may contain
        // other colours too.
        foreach (var (x, y) in new[] { (0, 25), (50, 25), (50, 75) })
            Assert.Contains(Enumerable.Range(1, 48), i => picture.At(x + i, y) is { R: > 250, G: < 5, B: > 250 });

        Assert.Same(Font.Default, Font.Find("No Such"));
        Assert.Same(Font.Default, Font.Find("No Such"));
        // One line each is expected for the disposed texture, the unknown shader, the broken
        // shader and the unknown font.
        Assert.Equal(4, log.Lines.Count);
        Assert.Equal(log.Lines.Count, log.Lines.Distinct().Count());
    });

    private static void Fill(Batcher batcher, Rect area, Color32 color) =>
        batcher.Quad(Texture2D.White, area, Matrix3x2.Identity, Whole, color);
}
