using System.Numerics;

namespace Engine.Input;

/// <summary>What the player does in this frame.</summary>
public static class GameInput
{
    /// <summary>All fingers, and the mouse while its left button is held.</summary>
    public static ReadOnlySpan<Touch> Touches => InputDevices.Touches.Touches;

    /// <summary>Somebody has touched the screen since the start.</summary>
    public static bool HasTouchScreen => InputDevices.Touches.HasSeenFinger;

    /// <summary>Otherwise there is at most one touch.</summary>
    public static bool IsMultiTouchEnabled
    {
        get => InputDevices.Touches.IsMultiTouchEnabled;
        set => InputDevices.Touches.IsMultiTouchEnabled = value;
    }

    /// <summary>In pixels from the bottom left of the window.</summary>
    public static Vector2 MousePosition => InputDevices.MousePosition;

    /// <summary>Steps of the wheel, up for positive ones.</summary>
    public static float Scrolled => InputDevices.Scrolled;

    /// <summary>What was written in this frame.</summary>
    public static string TypedText => InputDevices.Typed;

    /// <summary>The key that goes back: Escape.</summary>
    public static bool WasBackPressed => WasPressed(Key.Escape);

    /// <summary>Letters are commands now, such as V to insert: Ctrl is held, or Cmd on macOS.</summary>
    public static bool IsCommandHeld => IsMac
        ? IsHeld(Key.LeftSystem) || IsHeld(Key.RightSystem)
        : IsHeld(Key.LeftControl) || IsHeld(Key.RightControl);

    internal static bool IsMac { get; set; } = OperatingSystem.IsMacOS();

    /// <summary>Down, or tapped so shortly that it is up again.</summary>
    public static bool IsHeld(Key key) => InputDevices.StateOf(key).IsHeld;

    /// <summary>Went down in this frame.</summary>
    public static bool WasPressed(Key key) => InputDevices.StateOf(key).WasPressed;

    /// <summary>Went up in this frame.</summary>
    public static bool WasReleased(Key key) => InputDevices.StateOf(key).WasReleased;
}
