using Engine.Graphics;
using Engine.Input;
using Raylib_cs;

namespace Engine.Hosting;

/// <summary>The window of the game, as far as the game has a say in it.</summary>
public static class GameWindow
{
    /// <summary>Told after the size has changed.</summary>
    public static event Action? Resized;

    /// <summary>In pixels.</summary>
    public static int Width { get; private set; } = 1280;

    /// <inheritdoc cref="Width"/>
    public static int Height { get; private set; } = 720;

    /// <summary>Whether keys reach it.</summary>
    public static bool HasFocus { get; private set; } = true;

    public static bool IsMinimized { get; private set; }

    /// <summary>Covers the whole screen.</summary>
    public static bool IsFullScreen
    {
        get => GraphicsDevice.IsOpen && Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (!GraphicsDevice.IsOpen || value == IsFullScreen)
                return;
            Raylib.ToggleBorderlessWindowed();
            if (value)
                StayInFront(HasFocus);
        }
    }

    /// <summary>The game has been asked to end, by itself or by its window.</summary>
    public static bool IsClosing { get; private set; }

    /// <summary>
    /// While something loads, frames don't wait for the screen: much of it goes on by one step a frame. New pictures come no faster.
    /// </summary>
    public static bool IsLoading { get; set; }

    /// <summary>Ends the game after this frame.</summary>
    public static void Close() => IsClosing = true;

    /// <summary>Shows a picture wherever windows are listed.</summary>
    public static void SetIcon(Texture picture)
    {
        ArgumentNullException.ThrowIfNull(picture);
        if (!GraphicsDevice.IsOpen)
            return;
        picture.WithImage(static image =>
        {
            Raylib.SetWindowIcon(image);
            return true;
        });
    }

    internal static void Open(int width, int height) =>
        (Width, Height, HasFocus, IsMinimized, IsClosing, IsLoading) = (width, height, true, false, false, false);

    /// <summary>Tells everybody what has changed. Tests without a visible window say here what the player does with it.</summary>
    public static void Change(int width, int height, bool hasFocus = true, bool isMinimized = false)
    {
        if (hasFocus != HasFocus)
        {
            HasFocus = hasFocus;
            if (!hasFocus)
                InputDevices.ReleaseAll();
            if (IsFullScreen)
                StayInFront(hasFocus);
            SceneManager.Tell("OnApplicationFocus", component => component.OnApplicationFocus(hasFocus));
        }
        if (isMinimized != IsMinimized)
        {
            IsMinimized = isMinimized;
            SceneManager.Tell("OnApplicationPause", component => component.OnApplicationPause(isMinimized));
        }
        // A minimized window has no size worth laying anything out for.
        if (!isMinimized && (width, height) != (Width, Height))
        {
            (Width, Height) = (width, height);
            foreach (var tell in Delegate.EnumerateInvocationList(Resized))
                Guard(tell);
        }
    }

    /// <summary>
    /// Some Linux desktops would leave their taskbar over the game. Others never do, and would put a window that no longer has to stay in
    /// front over the one that the player has gone to.
    /// </summary>
    private static void StayInFront(bool isWanted)
    {
        if (isWanted && OperatingSystem.IsLinux())
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    private static void Guard(Action tell)
    {
        try
        {
            tell();
        }
        catch (Exception error)
        {
            // One listener that fails never stops the others.
            EngineLog.Error(typeof(GameWindow), "A new size can't be told", error);
        }
    }
}
