using Client.Platform;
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
        if (!File.Exists(file))
            File.WriteAllBytes(file, picture.EncodePng());
    }
}
