/*
 * Checks that full-window backgrounds which stay visible are still drawn correctly while ten more
 * pictures, each with a texture of its own, come and go above them.
 */
using Engine.Graphics;
using Engine.Rendering;
using Engine.Tests.Window;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class ScaledPictureTests(WindowFixture window)
{
    // Software renderers draw backgrounds from a small cache. A picture that is missing there is drawn in magenta.
    [Fact]
    public void VisibleBackgroundsStayInTheCacheWhileOthersAreShown() => window.Run(() =>
    {
        using var stage = new CanvasStage(WindowFixture.Width, WindowFixture.Height);
        stage.Canvas.Camera!.TargetTexture = null;
        Show(opacity: 0.5f);
        // The opaque picture goes behind the translucent one, so both contribute to the window.
        Show(opacity: 1f).Transform.SiblingIndex = 0;
        for (var i = 0; i < 10; i++)
        {
            var other = Show(opacity: 0.2f);
            GraphicsDevice.SetTarget(null);
            // Blending the same green at different opacities keeps G at 200. The limit of 190
            // leaves room for rounding, while magenta has no green and would pull the value below
            // it.
            Assert.DoesNotContain(GraphicsDevice.ReadTarget(), static pixel => pixel.G < 190);
            other.SceneObject.DestroyNow();
        }

        Image Show(float opacity)
        {
            var image = stage.Add<Image>(0, 0, WindowFixture.Width, WindowFixture.Height);
            image.Sprite = new Sprite(new Texture2D(1, 1, [new Color32(0, 200, 0)], hasMipmaps: false));
            image.Covers = true;
            image.Color = new Color(1f, 1f, 1f, opacity);
            stage.Step();
            RenderWorld.Render();
            return image;
        }
    });
}
