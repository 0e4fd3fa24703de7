using Client.Platform;
using Core.Logging;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Rendering;

namespace Desktop;

internal static class WindowIcon
{
    private const int Pixels = 128;
    private const int SmallPixels = 48;

    /// <summary>Its drawing lies on a page with others.</summary>
    public static void Show()
    {
        var icon = new SceneObject("Icon").AddComponent<SpriteRenderer>();
        icon.Sprite = SpriteLibrary.Find("game_icon");
        var camera = icon.SceneObject.AddComponent<Camera>();
        (camera.Clear, camera.BackgroundColor, camera.OrthographicSize) = (CameraClear.Color, default, icon.Sprite.Size.Y / 2f);
        using (var picture = camera.RenderToTexture(Pixels, Pixels))
        {
            GameWindow.SetIcon(picture);
            Keep(picture, GameNotificationManager.LargeNotificationIconId);
        }
        using (var picture = camera.RenderToTexture(SmallPixels, SmallPixels))
            Keep(picture, GameNotificationManager.SmallNotificationIconId);
        icon.SceneObject.DestroyNow();
    }

    /// <summary>For notifications, which the system shows.</summary>
    private static void Keep(Texture picture, string name)
    {
        var file = DesktopNotificationsPlatform.GetIconFile(name);
        // One that found no room has left an empty file.
        if (new FileInfo(file) is { Exists: true, Length: > 0 })
            return;
        try
        {
            File.WriteAllBytes(file, picture.EncodePng());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // They show without it. What a full disk means for the game is told in its window.
            LogManager.GetLogger(typeof(WindowIcon)).Warn($"There is no picture for notifications: {error.Message}");
        }
    }
}
