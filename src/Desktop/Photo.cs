using Engine;
using Engine.Hosting;
using Raylib_cs;

namespace Desktop;

/// <summary>Saves what the window shows.</summary>
internal sealed class Photo : Component
{
    /// <summary>The next frame will have done it.</summary>
    public static void Take(string path)
    {
        // That one has to be drawn.
        GameWindow.IsLoading = false;
        var photo = new SceneObject("Photo").AddComponent<Photo>();
        photo.StartRoutine(Save());

        IEnumerator<Wait> Save()
        {
            yield return Wait.FrameEnd;
            var image = Raylib.LoadImageFromScreen();
            Raylib.ExportImage(image, path);
            Raylib.UnloadImage(image);
            photo.SceneObject.Destroy();
        }
    }
}
