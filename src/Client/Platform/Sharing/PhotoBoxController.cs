using Core.Logging;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;
using Microsoft.Extensions.Logging;

namespace Client.Platform;

/// <summary>Takes pictures of single parts of the interface.</summary>
public interface IPhotoBoxController
{
    /// <summary>What is on the layer of the photo box, around the middle of the screen, a unit a pixel.</summary>
    /// <returns>Belongs to the caller; none when it hasn't worked.</returns>
    Texture2D? TakePhoto(int width, int height);
}

public sealed class PhotoBoxController(Canvas canvas, ILogger log) : IPhotoBoxController
{
    /// <summary>Whatever is to be on the photo is here while it is taken.</summary>
    public const int Layer = 10;

    public Texture2D? TakePhoto(int width, int height)
    {
        var camera = canvas.Camera!;
        var (mask, clear, background, size) = (camera.CullingMask, camera.Clear, camera.BackgroundColor, camera.OrthographicSize);
        try
        {
            (camera.CullingMask, camera.Clear, camera.BackgroundColor) = (1 << Layer, CameraClear.Color, Color.White);
            // The shape of the window has nothing to do with it.
            camera.OrthographicSize = height * 0.5f;
            return camera.RenderToTexture(width, height);
        }
        catch (Exception exception)
        {
            // A screen can do without a picture.
            log.Error("The photo can't be taken", exception);
            return null;
        }
        finally
        {
            (camera.CullingMask, camera.Clear, camera.BackgroundColor, camera.OrthographicSize) = (mask, clear, background, size);
        }
    }
}
