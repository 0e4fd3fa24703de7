/*
 * Pins down which texts Color.TryParseHtml accepts, namely hex digits with or without # and colour
 * names, and which it rejects.
 */
using Engine.Graphics;

namespace Engine.Tests.Graphics;

public class ColorTests
{
    /// <summary>
    /// Short forms double each digit: #F084 becomes FF, 00, 88, 44, which is 255, 0, 136, 68.
    /// </summary>
    [Theory]
    [InlineData("#FF8000", 255, 128, 0, 255)]
    [InlineData("ff800040", 255, 128, 0, 64)]
    [InlineData("#f08", 255, 0, 136, 255)]
    [InlineData("#F084", 255, 0, 136, 68)]
    [InlineData("Orange", 255, 165, 0, 255)]
    public void HtmlColoursAreParsed(string text, byte r, byte g, byte b, byte a)
    {
        Assert.True(Color.TryParseHtml(text, out var color));
        Assert.Equal(new Color32(r, g, b, a), (Color32)color);
    }

    [Theory]
    [InlineData("")]
    [InlineData("#12345")]
    [InlineData("#GG0000")]
    [InlineData("nocolour")]
    public void InvalidHtmlColoursAreRejected(string text) => Assert.False(Color.TryParseHtml(text, out _));
}
