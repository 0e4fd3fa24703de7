using System.Numerics;

namespace Engine.Input;

/// <summary>
/// The state of keyboard, mouse and fingers. The window reports input here, and tests call the same methods to simulate a player. The game
/// sees it in the next frame, through <see cref="GameInput"/>.
/// </summary>
/// <example><code>
/// InputDevices.Press(Key.W);                              // walk,
/// InputDevices.MoveMouse(new Vector2(900, 400));          // aim
/// InputDevices.Press(Key.MouseLeft);                      // and shoot at once
/// host.Step(0.02f);
/// </code></example>
public static class InputDevices
{
    // Fingers are numbered from 0.
    private const int MouseTouch = -1;

    private static readonly KeyState[] Keys = new KeyState[(int)Key.MouseMiddle + 1];
    private static float _scrolling;
    private static string _typing = "";
    private static string _typed = "";

    internal static TouchTracker Touches { get; private set; } = new();

    internal static Vector2 MousePosition { get; private set; }

    /// <summary>Whether the mouse has left the window. <see cref="MousePosition"/> may still be inside.</summary>
    internal static bool IsMouseOutside { get; set; }

    internal static float Scrolled { get; private set; }

    /// <summary>The text typed since the last frame. A consumed Space key types nothing until it is released: it may have opened a text field.</summary>
    internal static string Typed =>
        Keys[(int)Key.Space] is { IsConsumed: true } and ({ IsDown: true } or { WasReleased: true }) ? _typed.Replace(" ", "") : _typed;

    public static void Press(Key key)
    {
        ref var state = ref Keys[(int)key];
        state.IsDown = true;
        state.IsPressing = true;
        state.IsConsumed = false;
        if (key == Key.MouseLeft)
            Touches.Move(MouseTouch, MousePosition);
    }

    public static void Release(Key key)
    {
        ref var state = ref Keys[(int)key];
        if (!state.IsDown)
            return;
        (state.IsDown, state.IsReleasing) = (false, true);
        if (key == Key.MouseLeft)
            Touches.Lift(MouseTouch);
    }

    /// <summary>Moves the mouse to a position in pixels from the bottom left of the window.</summary>
    public static void MoveMouse(Vector2 position)
    {
        MousePosition = position;
        if (Keys[(int)Key.MouseLeft].IsDown)
            Touches.Move(MouseTouch, position);
    }

    /// <summary>Puts a finger on the screen, or moves it there.</summary>
    public static void Touch(int finger, Vector2 position) => Touches.Move(finger, position);

    public static void Lift(int finger) => Touches.Lift(finger);

    /// <summary>Adds typed text, as it results from the keyboard layout and dead keys.</summary>
    public static void Type(string text) => _typing += text;

    /// <summary>Turns the wheel; positive steps are up.</summary>
    public static void Scroll(float steps) => _scrolling += steps;

    /// <summary>Releases all keys and touches, for example because the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        Touches.CancelAll();
        for (var key = 0; key < Keys.Length; key++)
            Release((Key)key);
    }

    /// <summary>Resets all devices to their initial state.</summary>
    internal static void Reset()
    {
        Array.Clear(Keys);
        Touches = new TouchTracker();
        MousePosition = default;
        IsMouseOutside = false;
        (_scrolling, Scrolled) = (0f, 0f);
        _typing = _typed = "";
    }

    internal static KeyState StateOf(Key key) => Keys[(int)key];

    /// <summary>Marks a pressed key as consumed, so that no other code reacts to it.</summary>
    internal static void Consume(Key key)
    {
        ref var state = ref Keys[(int)key];
        (state.WasPressed, state.IsConsumed) = (false, state.IsConsumed || state.WasPressed);
    }

    /// <summary>Releases all consumed keys until they are pressed again: a finger stays on a key for several frames.</summary>
    internal static void ReleaseConsumed()
    {
        foreach (ref var key in Keys.AsSpan())
            key.IsHeld &= !key.IsConsumed;
    }

    /// <summary>Makes the input since the last frame available in the new one.</summary>
    internal static void Step()
    {
        foreach (ref var key in Keys.AsSpan())
        {
            key.IsHeld = (key.IsDown && !key.IsConsumed) || key.IsPressing;
            key.WasPressed = key.IsPressing;
            key.WasReleased = key.IsReleasing;
            key.IsPressing = key.IsReleasing = false;
        }
        Touches.Step();
        (Scrolled, _scrolling) = (_scrolling, 0f);
        (_typed, _typing) = (_typing, "");
    }

    internal struct KeyState
    {
        // Updated as soon as a key is pressed, released or consumed.
        public bool IsDown;
        public bool IsPressing;
        public bool IsReleasing;
        public bool IsConsumed;

        // Updated at the start of each frame. Within a frame, they only change for consumed keys.
        public bool IsHeld;
        public bool WasPressed;
        public bool WasReleased;
    }
}
