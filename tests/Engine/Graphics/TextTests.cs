/*
 * Checks the layout of text and how it looks when drawn. Tests of metrics only read the size,
 * glyphs and line count of a finished TextLayout, while tests of appearance hand the layout to a
 * batcher and sample the resulting picture. The Layout helper builds a layout in a single style,
 * and tests that mix styles or wrap lines append and finish by themselves. Sizes must be read
 * after Finish.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;

namespace Engine.Tests.Graphics;

public class TextTests(WindowFixture window)
{
    /// <summary>
    /// Top and bottom are shares of the font size, measured from the base line: "H" at size 80 must
    /// reach 0.72 * 80 = 57.6 units above it.
    /// </summary>
    [Theory]
    [InlineData("H", 0.72f, 0f)]
    [InlineData("Н", 0.72f, 0f)]
    [InlineData("р", 0.55f, -0.2f)]
    [InlineData("Ω", 0.73f, 0f)]
    [InlineData("\u0378", 0.71f, 0f)]
    [InlineData("\U00030000", 0.71f, 0f)]
    public void LettersStandOnTheBaseLine(string text, float top, float bottom) => window.Run(() =>
    {
        const float Size = 80;
        var layout = Layout(text, Size);
        var transform = Matrix3x2.CreateTranslation(20, 100);
        var picture = Picture.Draw(batcher => batcher.Text(layout, transform, Color32.White), name: "Letter " + text);
        // The text hangs from y = 100, so its base line lies one ascender below that.
        var baseLine = 100 - Font.Default.Ascender * Size;
        // Rows are sampled every half unit from the bottom up, so the first hit is the lowest edge
        // of the letter and the last hit its top.
        var rows = Enumerable.Range(0, 200).Where(row => Enumerable.Range(0, 200).Any(x => picture.At(x / 2f, row / 2f).G > 128))
            .ToList();
        Assert.InRange(rows[0] / 2f - baseLine, bottom * Size - 1.5f, bottom * Size + 1.5f);
        Assert.InRange(rows[^1] / 2f - baseLine, top * Size - 1.5f, top * Size + 1.5f);
    });

    [Fact]
    public void TextIsEquallyBoldAtEverySize() => window.Run(() =>
    {
        // The share of the area that the letters cover must not depend on the size.
        var shares = new List<float>();
        foreach (var size in new[] { 4f, 8f, 24f })
        {
            var layout = Layout("Жижа", size);
            var picture = Picture.Draw(
                batcher => batcher.Text(layout, Matrix3x2.CreateTranslation(1, 99), Color32.White), 400, $"Text of size {size}");
            shares.Add(picture.Brightness(new Rect(1, 99 - layout.Size.Y, layout.Size.X, layout.Size.Y)));
        }
        // Size 24 is the reference, and the smallest text may deviate by 10 percent, the middle
        // one by 5.
        Assert.InRange(shares[0], shares[2] * 0.9f, shares[2] * 1.1f);
        Assert.InRange(shares[1], shares[2] * 0.95f, shares[2] * 1.05f);
    });

    [Fact]
    public void LettersCanBeFilledWithAMovingPicture() => window.Run(() =>
    {
        // The first pixel is the lower row. Repeat lets the moved coordinates wrap around, and
        // Point keeps red and blue from mixing.
        var stripes = new Texture2D(1, 2, [new Color32(255, 0, 0), new Color32(0, 0, 255)], hasMipmaps: false)
        {
            WrapMode = TextureWrapMode.Repeat,
            FilterMode = TextureFilterMode.Point,
        };
        var material = new Material(Shader.Find("Text/Face"));
        material.SetTexture("_FaceTex", stripes);
        material.SetFloat("_FaceUVSpeedY", 0.25f);
        var layout = Layout("█", 80);
        // After 2 seconds at a speed of 0.25 the picture has moved by 0.5, which is one of its two
        // rows, so the colours swap places.
        foreach (var (time, isRedBelow) in new[] { (0f, true), (2f, false) })
        {
            var picture = Picture.Draw(batcher =>
            {
                batcher.Time = time;
                batcher.SetMaterial(material);
                batcher.Text(layout, Matrix3x2.CreateTranslation(10, 95), Color32.White);
            });
            picture.Shows(30, 25, isRedBelow ? new Color32(255, 0, 0) : new Color32(0, 0, 255));
            picture.Shows(30, 80, isRedBelow ? new Color32(0, 0, 255) : new Color32(255, 0, 0));
        }
    });

    [Fact]
    public void LinesAreAlignedAndAsHighAsTheirLargestText() => window.Run(() =>
    {
        var layout = Layout("i\nmmm", 10, TextAlignment.Right);
        Assert.Equal(2, layout.LineCount);
        var right = layout.Glyphs[0].Area;
        // The narrow "i" is the first glyph and must touch the right edge that the wider "mmm"
        // defines.
        Assert.InRange(right.Center.X, layout.Size.X - 2.5f, layout.Size.X);
        Assert.Equal(Font.Default.LineHeight * 20, layout.Size.Y, 0.001f);

        layout.Clear();
        layout.Append("a\n", new TextStyle(Font.Default, 10, Color32.White));
        layout.Append("b", new TextStyle(Font.Default, 30, Color32.White));
        layout.Finish();
        // The first line counts with size 10 and the second with 30, which makes 40 line heights
        // of size 1.
        Assert.Equal(Font.Default.LineHeight * 40, layout.Size.Y, 0.001f);
    });

    /// <summary>
    /// Both texts have the same letters and would be equally wide without kerning, but "AV" and
    /// "VA" meet five times in the first and once in the second.
    /// </summary>
    [Fact]
    public void LetterPairsAreKerned() => window.Run(() =>
        Assert.True(Layout("AVAVAV", 10).Size.X < Layout("AAAVVV", 10).Size.X - 1));

    /// <summary>Spaces at the end of a line don't count.</summary>
    [Theory]
    [InlineData("i mmmmmmm")]
    [InlineData("もらう  つぎへ")]
    [InlineData("もらう\u3000つぎへ")]
    public void WrappedLinesFitTheAvailableWidth(string text) => window.Run(() =>
    {
        for (var width = 12f; width < 90f; width++)
        {
            var layout = new TextLayout { WrapWidth = width };
            layout.Append(text, new TextStyle(Font.Default, 10, Color32.White));
            layout.Finish();
            // The lower limit rules out an empty layout, which would fit any width.
            Assert.InRange(layout.Size.X, 1f, width + 0.5f);
        }
    });

    private static TextLayout Layout(string text, float size, TextAlignment alignment = TextAlignment.Left)
    {
        var layout = new TextLayout();
        layout.Append(text, new TextStyle(Font.Default, size, Color32.White));
        layout.Finish(alignment);
        return layout;
    }
}
