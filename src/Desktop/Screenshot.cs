using Engine;
using Engine.Hosting;
using Raylib_cs;

namespace Desktop;

/// <summary>Saves the content of the window.</summary>
internal sealed class Screenshot : Component
{
    /// <summary>Saves the next frame.</summary>
    public static void Take(string path)
    {
        // While the game is loading, not every frame is drawn.
        GameWindow.IsLoading = false;
        var screenshot = new SceneObject("Screenshot").AddComponent<Screenshot>();
        screenshot.StartRoutine(Save());

        IEnumerator<Wait> Save()
        {
            yield return Wait.FrameEnd;
            var image = Raylib.LoadImageFromScreen();
            Raylib.ExportImage(image, path);
            Raylib.UnloadImage(image);
            screenshot.SceneObject.Destroy();
        }
    }
}
