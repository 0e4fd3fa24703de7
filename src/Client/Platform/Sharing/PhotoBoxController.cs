using Core.Logging;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Renders parts of the interface to textures.</summary>
public interface IPhotoBoxController
{
    /// <summary>Renders what is on the photo layer around the centre of the screen, with one pixel per unit.</summary>
    /// <returns>A texture that the caller has to dispose, or null if rendering has failed.</returns>
    Texture2D? TakePhoto(int width, int height);
}

public sealed class PhotoBoxController(Canvas canvas, ILogger log) : IPhotoBoxController
{
    /// <summary>The layer for objects that should be in the photo.</summary>
    public const int Layer = 10;

    public Texture2D? TakePhoto(int width, int height)
    {
        var camera = canvas.Camera!;
        var mask = camera.CullingMask;
        var clear = camera.Clear;
        var background = camera.BackgroundColor;
        var size = camera.OrthographicSize;
        try
        {
            camera.CullingMask = 1 << Layer;
            camera.Clear = CameraClear.Color;
            camera.BackgroundColor = Color.White;
            // Makes the result independent of the window's size.
            camera.OrthographicSize = height * 0.5f;
            return camera.RenderToTexture(width, height);
        }
        catch (Exception exception)
        {
            // Screens can do without the picture.
            log.Error("The photo can't be taken", exception);
            return null;
        }
        finally
        {
            camera.CullingMask = mask;
            camera.Clear = clear;
            camera.BackgroundColor = background;
            camera.OrthographicSize = size;
        }
    }
}
