/*
 * Checks wrapping and markup tags by looking at placed glyphs, without drawing anything. Text is
 * appended to a TextLayout, either directly or through TextMarkup, and Finish must run before the
 * glyphs are read. Spaces produce no glyphs, so the expected counts leave them out. The tests for
 * sprites and icons add an atlas to the shared SpriteLibrary and remove it again before they
 * assert.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Tests.Graphics;

public class MarkupTests
{
    private static readonly TextStyle Style = new(Font.Default, 20f, Color32.White);

    /// <summary>
    /// A width of 0 turns wrapping off. A word that is too long is split, as in 5 5 1, a normal
    /// hyphen stays on the upper line, and an empty line counts as 0.
    /// </summary>
    [Theory]
    // The text, the available width, and the number of letters on each line without spaces.
    [InlineData("one two three", 0, "11")]
    [InlineData("one two three", 80, "6 5")]
    [InlineData("one two three", 50, "3 3 5")]
    [InlineData("unbreakable", 60, "5 5 1")]
    [InlineData("semi-detached", 90, "5 8")]
    [InlineData("a\n\nb", 50, "1 0 1")]
    // Soft hyphens are only visible at the end of a line, and count as letters there.
    [InlineData("un\u00ADbreak\u00ADable", 90, "8 4")]
    [InlineData("un\u00ADbreak\u00ADable", 0, "11")]
    public void LinesAreWrappedBetweenWords(string text, float width, string expected)
    {
        var layout = new TextLayout { WrapWidth = width };
        layout.Clear();
        layout.Append(text, Style);
        layout.Finish();
        Assert.Equal(expected.Split(' ').Length, layout.LineCount);
        var lines = CountLines(layout);
        Assert.Equal(expected, string.Join(' ', lines));
        Assert.True(width == 0 || layout.Size.X <= width);
    }

    [Theory]
    // The text, and the scale and colour of its last letter.
    [InlineData("<size=40>H", 2f, "#FFFFFF")]
    [InlineData("<size=50%>H", 0.5f, "#FFFFFF")]
    [InlineData("<size=40>.</size>H", 1f, "#FFFFFF")]
    [InlineData("<color=#FF0000>H", 1f, "#FF0000")]
    [InlineData("<color=#FF0000></color>H", 1f, "#FFFFFF")]
    public void TagsApplyToTheFollowingText(string text, float scale, string color)
    {
        // The height of a plain H stands for scale 1, so the ratio doesn't depend on the font.
        // Size 40 over the style's 20 gives 2.
        var plain = Draw("H")[0].Area.Height;
        var letter = Draw(text)[^1];
        Assert.Equal(scale, letter.Area.Height / plain, 0.01f);
        Assert.True(Color.TryParseHtml(color, out var expected));
        Assert.Equal((Color32)expected, letter.Color);
    }

    /// <summary>
    /// In the second row the comma may not start a line, so the letter before it moves down too: 3
    /// 4 2 instead of 4 4 1. In the third, the opening bracket may not end a line. In the fourth, a
    /// break after 7 would cut off the last letter with its full stop, so it comes after 6.
    /// </summary>
    [Theory]
    // Japanese is wrapped anywhere except at some punctuation marks and before the last letter, Korean between words. The width is a number of
    // letters, because the size of letters depends on the fonts of this machine.
    [InlineData("遊び場へようこそ", 4, "4 4")]
    [InlineData("遊び場へ、ようこそ", 4, "3 4 2")]
    [InlineData("遊び「場」だよ", 3, "2 3 2")]
    [InlineData("遊び場へようこそ。", 7, "6 3")]
    [InlineData("놀이터 친구들", 4, "3 3")]
    public void JapaneseAndKoreanHaveTheirOwnRulesForWrapping(string text, int letters, string expected)
    {
        // The advance is multiplied by the size to get a width, and the additional 1 keeps
        // rounding from pushing out the last letter that should fit.
        var layout = new TextLayout { WrapWidth = Style.Font.GetGlyph(text[0]).Advance * Style.Size * letters + 1f };
        layout.Clear();
        layout.Append(text, Style);
        layout.Finish();
        Assert.Equal(expected, string.Join(' ', CountLines(layout)));
    }

    /// <summary>
    /// The forms have one, two and three letters, so the glyph count reveals the choice. With three
    /// forms, 21 takes the first, 104 the second, and 11 and 0 the third. The comma in 1,001 only
    /// groups digits.
    /// </summary>
    [Theory]
    [InlineData("<plural=1|a|bb>", 1)]
    [InlineData("<plural=1,001|a|bb>", 2)]
    [InlineData("<plural=21|a|bb|ccc>", 1)]
    [InlineData("<plural=104|a|bb|ccc>", 2)]
    [InlineData("<plural=11|a|bb|ccc>", 3)]
    [InlineData("<plural=0|a|bb|ccc>", 3)]
    [InlineData("5 <plural=5|a|bb> c", 4)]
    public void PluralTagsChooseTheFormForTheirNumber(string text, int letters) => Assert.Equal(letters, Draw(text).Length);

    /// <summary>
    /// A rejected tag counts with all its characters: &lt;size=NaN&gt; has 10, and x makes 11. In
    /// the row with 1&lt;2 the colour tag is valid and vanishes, which leaves 4.
    /// </summary>
    [Theory]
    [InlineData("a < b > c", 5)]
    [InlineData("<unknown>", 9)]
    [InlineData("<key=Enetr>", 11)]
    [InlineData("<key=65>", 8)]
    [InlineData("<size=big>", 10)]
    [InlineData("1<2<color=#FF0000>x", 4)]
    [InlineData("<size=NaN>x", 11)]
    public void InvalidTagsAreShownAsText(string text, int letters) => Assert.Equal(letters, Draw(text).Length);

    [Fact]
    public void KeyTagsShowTheLabelOfTheKey() => Assert.Equal("Esc".Length, Draw("<key=Escape>").Length);

    [Fact]
    public void SpriteTagsPlacePicturesBetweenLetters()
    {
        var icon = new Sprite("Icons-Crown", Texture2D.Missing, new Rect(0, 0, 16, 8), new Vector2(0.5f));
        var atlas = new SpriteAtlasAsset("CommonFontIcons", [icon]);
        SpriteLibrary.Add(atlas);
        // The tag writes the name in lower case, unlike the sprite, so the lookup must ignore
        // case.
        var glyphs = Draw("a<sprite=\"CommonFontIcons\" name=\"icons-crown\">b");
        SpriteLibrary.Remove(atlas);
        Assert.Equal([Ink.Text, Ink.Picture, Ink.Text], glyphs.Select(glyph => glyph.Ink));
        Assert.Equal(2f, glyphs[1].Area.Width / glyphs[1].Area.Height, 0.001f);
        // The area of b may reach 0.2 × 20 = 4 units into the icon, since glyph areas needn't end
        // exactly where the next one starts.
        Assert.True(glyphs[2].Area.X > glyphs[1].Area.XMax - Style.Size * 0.2f);
    }

    [Fact]
    public void IconTagsEnlargeOnlyTheIcon()
    {
        var atlas = new SpriteAtlasAsset("Icons", [new Sprite("markup_icon", Texture2D.Missing, new Rect(0, 0, 8, 8), new Vector2(0.5f))]);
        SpriteLibrary.Add(atlas);
        var glyphs = Draw("a<icon=markup_icon>a<icon=>");
        SpriteLibrary.Remove(atlas);
        Assert.Equal([Ink.Text, Ink.Picture, Ink.Text], glyphs.Take(3).Select(glyph => glyph.Ink));
        // The icon must exceed the text size of 20, while the letter after it keeps the height of
        // the one before.
        Assert.True(glyphs[1].Area.Height > Style.Size);
        Assert.Equal(glyphs[0].Area.Height, glyphs[2].Area.Height, 0.001f);
        // An icon tag without a name is shown as text.
        Assert.Equal(3 + "<icon=>".Length, glyphs.Length);
    }

    private static PlacedGlyph[] Draw(string text)
    {
        var layout = new TextLayout();
        TextMarkup.Append(layout, text, Style);
        layout.Finish();
        return layout.Glyphs.ToArray();
    }

    private static List<int> CountLines(TextLayout layout)
    {
        var height = layout.Size.Y / layout.LineCount;
        var lines = Enumerable.Repeat(0, layout.LineCount).ToList();
        foreach (var glyph in layout.Glyphs)
            lines[(int)(-glyph.Area.Center.Y / height)]++;
        return lines;
    }
}
