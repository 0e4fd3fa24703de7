/*
 * Cuts a sprite out of a small atlas, then checks the copied pixels and that no render target
 * stays set.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;

namespace Engine.Tests.Graphics;

public class SpriteTests(WindowFixture window)
{
    [Fact]
    public void SpritesCanBeExtractedFromTheirAtlas() => window.Run(() =>
    {
        var page = new Color32[16];
        for (var i = 0; i < page.Length; i++)
            page[i] = new Color32((byte)(i * 10), 0, 0);
        var sprite = new Sprite("part", new Texture2D(4, 4, page, hasMipmaps: false), new Rect(1, 2, 2, 2), Vector2.Zero);
        using var picture = sprite.ToTexture();
        // The rectangle covers columns 1 and 2 of rows 2 and 3, so the first pixel is 2 * 4 + 1 =
        // 9, with red 90.
        Assert.Equal([90, 100, 130, 140], picture.ReadPixels().Select(static pixel => (int)pixel.R));
        Assert.Null(GraphicsDevice.Target);
    });
}
