using Engine.Graphics;
using Engine.Input;
using Raylib_cs;

namespace Engine.Hosting;

/// <summary>The window of the game.</summary>
public static class GameWindow
{
    /// <summary>Raised after the size has changed.</summary>
    public static event Action? Resized;

    /// <summary>The size in pixels.</summary>
    public static int Width { get; private set; } = 1280;

    /// <inheritdoc cref="Width"/>
    public static int Height { get; private set; } = 720;

    /// <summary>Whether the window has the keyboard focus.</summary>
    public static bool HasFocus { get; private set; } = true;

    public static bool IsMinimized { get; private set; }

    /// <summary>Whether the window covers the whole screen.</summary>
    public static bool IsFullScreen
    {
        get => GraphicsDevice.IsOpen && Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (!GraphicsDevice.IsOpen || value == IsFullScreen)
                return;
            Raylib.ToggleBorderlessWindowed();
            if (value)
                SetTopmost(HasFocus);
        }
    }

    /// <summary>Whether the game has been asked to end, by its own code or by its window.</summary>
    public static bool IsClosing { get; private set; }

    /// <summary>
    /// Whether something is being loaded. Frames don't wait for the screen then, because loading often takes one step per frame. Pictures are still
    /// drawn at the normal rate.
    /// </summary>
    public static bool IsLoading { get; set; }

    /// <summary>Ends the game after the current frame.</summary>
    public static void Close() => IsClosing = true;

    /// <summary>Sets the icon of the window.</summary>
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

    internal static void Open(int width, int height)
    {
        (Width, Height) = (width, height);
        HasFocus = true;
        IsMinimized = false;
        IsClosing = false;
        IsLoading = false;
    }

    /// <summary>Updates the state of the window and notifies the game. Tests without a visible window call it to simulate the player.</summary>
    public static void Change(int width, int height, bool hasFocus = true, bool isMinimized = false)
    {
        if (hasFocus != HasFocus)
        {
            HasFocus = hasFocus;
            if (!hasFocus)
                InputDevices.ReleaseAll();
            if (IsFullScreen)
                SetTopmost(hasFocus);
            SceneManager.CallHook("OnApplicationFocus", component => component.OnApplicationFocus(hasFocus));
        }
        if (isMinimized != IsMinimized)
        {
            IsMinimized = isMinimized;
            SceneManager.CallHook("OnApplicationPause", component => component.OnApplicationPause(isMinimized));
        }
        // The size of a minimized window is meaningless.
        if (!isMinimized && (width, height) != (Width, Height))
        {
            (Width, Height) = (width, height);
            foreach (var handler in Delegate.EnumerateInvocationList(Resized))
                Guard(handler);
        }
    }

    /// <summary>
    /// Keeps a full-screen window above the taskbar while it has the focus, which some Linux desktops need. Other systems don't: there, a window
    /// that loses this state would cover the one to which the player has switched.
    /// </summary>
    private static void SetTopmost(bool isWanted)
    {
        if (isWanted && OperatingSystem.IsLinux())
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    private static void Guard(Action handler)
    {
        try
        {
            handler();
        }
        catch (Exception error)
        {
            // An exception in one listener must not stop the others.
            EngineLog.Error(typeof(GameWindow), "A listener of the window's size failed", error);
        }
    }
}
