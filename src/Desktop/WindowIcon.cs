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

    /// <summary>
    /// Sets the icon of the window, and saves it for notifications. It is rendered first, because its drawing is on a texture page with others.
    /// </summary>
    public static void Show()
    {
        var icon = new SceneObject("Icon").AddComponent<SpriteRenderer>();
        icon.Sprite = SpriteLibrary.Find("game_icon");
        var camera = icon.SceneObject.AddComponent<Camera>();
        camera.Clear = CameraClear.Color;
        camera.BackgroundColor = default;
        camera.OrthographicSize = icon.Sprite.Size.Y / 2f;
        using (var picture = camera.RenderToTexture(Pixels, Pixels))
        {
            GameWindow.SetIcon(picture);
            Keep(picture, GameNotificationManager.LargeNotificationIconId);
        }
        using (var picture = camera.RenderToTexture(SmallPixels, SmallPixels))
            Keep(picture, GameNotificationManager.SmallNotificationIconId);
        icon.SceneObject.DestroyNow();
    }

    /// <summary>Saves a picture for notifications, which the system shows.</summary>
    private static void Keep(Texture picture, string name)
    {
        var file = DesktopNotificationsPlatform.GetIconFile(name);
        // An earlier attempt on a full disk may have left an empty file.
        if (new FileInfo(file) is { Exists: true, Length: > 0 })
            return;
        try
        {
            File.WriteAllBytes(file, picture.EncodePng());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Notifications work without it, and the game itself reports a full disk.
            LogManager.GetLogger(typeof(WindowIcon)).Warn($"Cannot save the notification icon: {error.Message}");
        }
    }
}
