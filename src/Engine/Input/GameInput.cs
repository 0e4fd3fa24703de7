using System.Numerics;

namespace Engine.Input;

/// <summary>The input of the player in the current frame.</summary>
public static class GameInput
{
    /// <summary>All fingers on the screen, and the mouse while its left button is held.</summary>
    public static ReadOnlySpan<Touch> Touches => InputDevices.Touches.Touches;

    /// <summary>Whether the screen has been touched since the start of the program.</summary>
    public static bool HasTouchScreen => InputDevices.Touches.HasSeenFinger;

    /// <summary>Whether several touches are possible at the same time.</summary>
    public static bool IsMultiTouchEnabled
    {
        get => InputDevices.Touches.IsMultiTouchEnabled;
        set => InputDevices.Touches.IsMultiTouchEnabled = value;
    }

    /// <summary>The position of the mouse, in pixels from the bottom left of the window.</summary>
    public static Vector2 MousePosition => InputDevices.MousePosition;

    /// <summary>The number of steps by which the wheel was turned; positive is up.</summary>
    public static float Scrolled => InputDevices.Scrolled;

    /// <summary>The text that was typed in this frame.</summary>
    public static string TypedText => InputDevices.Typed;

    /// <summary>Whether the key for going back was pressed: Escape.</summary>
    public static bool WasBackPressed => WasPressed(Key.Escape);

    /// <summary>Whether the key for shortcuts such as Ctrl+V is held: Ctrl, or Cmd on macOS.</summary>
    public static bool IsCommandHeld => IsMac
        ? IsHeld(Key.LeftSystem) || IsHeld(Key.RightSystem)
        : IsHeld(Key.LeftControl) || IsHeld(Key.RightControl);

    internal static bool IsMac { get; set; } = OperatingSystem.IsMacOS();

    /// <summary>Whether a key is down. One that was pressed and released since the last frame still counts in this one.</summary>
    public static bool IsHeld(Key key) => InputDevices.StateOf(key).IsHeld;

    /// <summary>Whether a key was pressed in this frame.</summary>
    public static bool WasPressed(Key key) => InputDevices.StateOf(key).WasPressed;

    /// <summary>Whether a key was released in this frame.</summary>
    public static bool WasReleased(Key key) => InputDevices.StateOf(key).WasReleased;
}
