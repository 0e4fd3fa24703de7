/*
 * Checks textures whose pixels are supplied later by a function, along with their mipmaps, their
 * release and their failures. Each test writes a small Engine.Assets.Picture to bytes and passes
 * them to ReadLater, then draws the texture or reads its pixels back. Colours sampled from the
 * drawn picture show whether the data had arrived by the time of drawing.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Tests.Window;

namespace Engine.Tests.Graphics;

public class TextureTests(WindowFixture window)
{
    private static readonly Color32 Red = new(255, 0, 0);
    private static readonly Color32 Blue = new(0, 0, 255);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TexturesLoadedInTheBackgroundAreCompleteWhenDrawn(bool hasMipmaps) => window.Run(() =>
    {
        // Columns of one pixel, whose colours are mixed when the texture is drawn small.
        var (width, height) = (64, 24);
        // The width is even, so the parity of the index is that of the column and every row looks
        // the same.
        var pixels = Enumerable.Range(0, width * height).Select(i => i % 2 == 0 ? Red : Blue).ToArray();
        var bytes = new Engine.Assets.Picture(width, height, pixels, hasMipmaps).Pack();
        using var texture = Engine.Assets.Picture.ReadLater(bytes, () => bytes, "columns");
        var uploaded = Texture.UploadedCount;
        Show();
        texture.PutAside();
        // Putting the texture aside must bring the count back to its value before the first
        // drawing, and the second Show proves that the texture can return.
        Assert.Equal(uploaded, Texture.UploadedCount);
        Show();
        Assert.Equal(pixels, texture.ReadPixels());

        void Show()
        {
            var picture = Picture.Draw(batcher =>
            {
                // Two columns fill 100 units, so their centres lie at 25 and 75, and halfway
                // between them filtering gives an equal mix.
                batcher.Quad(texture, new Rect(0, 50, 100, 50), Matrix3x2.Identity, new Vector4(0f, 0f, 2f / width, 1f), Color32.White);
                // All 64 columns share 4 units here, so red and blue must average to (128, 0,
                // 128), with or without mipmaps.
                batcher.Quad(texture, new Rect(0, 0, 4, 1.5f), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), Color32.White);
            });
            picture.Shows(25, 75, Red, tolerance: 10);
            picture.Shows(50, 75, new Color32(128, 0, 128), tolerance: 10);
            picture.Shows(2, 0.5f, new Color32(128, 0, 128));
        }
    });

    [Fact]
    public void PixelsCanBeReadBeforeTheTextureIsDrawn() => window.Run(() =>
    {
        var bytes = new Engine.Assets.Picture(1, 2, [Red, Blue]).Write();
        using var texture = Engine.Assets.Picture.ReadLater(bytes, () => bytes, "two");
        Assert.Equal([Red, Blue], texture.ReadPixels());
        // Rows begin at the bottom, so the second pixel, blue, fills the upper half.
        Picture.Draw(batcher => batcher.Quad(texture, new Rect(0, 0, 100, 100), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), Color32.White))
            .Shows(50, 90, Blue);
    });

    [Fact]
    public void UnreadableTexturesDoNotAffectOthers() => window.Run(() =>
    {
        using var log = new CapturedLog();
        var bytes = new Engine.Assets.Picture(1, 1, [Red]).Write();
        // The bytes are valid and only the function fails, so the error belongs to the later
        // loading.
        using var texture = Engine.Assets.Picture.ReadLater(bytes, () => throw new IOException("The disk is gone."), "gone");
        using var other = new Texture2D(1, 1, [Blue]);
        for (var i = 0; i < 2; i++)
        {
            Picture.Draw(batcher =>
            {
                batcher.Quad(texture, new Rect(0, 0, 50, 100), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), Color32.White);
                batcher.Quad(other, new Rect(50, 0, 50, 100), Matrix3x2.Identity, new Vector4(0f, 0f, 1f, 1f), Color32.White);
            }).Shows(75, 50, Blue);
        }
        // The texture was drawn twice, but its failure may be logged only once.
        Assert.Contains("The disk is gone.", Assert.Single(log.Lines), StringComparison.Ordinal);
    });
}
