using System.Numerics;

namespace Engine.Input;

/// <summary>
/// What keyboard, mouse and fingers do. The window reports here; tests call the same and play like a person. The game sees it all at
/// the beginning of the next frame, in <see cref="GameInput"/>.
/// </summary>
/// <example><code>
/// InputDevices.Press(Key.W);                              // walk,
/// InputDevices.MoveMouse(new Vector2(900, 400));          // aim
/// InputDevices.Press(Key.MouseLeft);                      // and shoot at once
/// host.Step(0.02f);
/// </code></example>
public static class InputDevices
{
    // Fingers count from 0.
    private const int MouseTouch = -1;

    private static readonly KeyState[] Keys = new KeyState[(int)Key.MouseMiddle + 1];
    private static float _scrolling;
    private static string _typing = "";

    internal static TouchTracker Touches { get; private set; } = new();

    internal static Vector2 MousePosition { get; private set; }

    internal static float Scrolled { get; private set; }

    internal static string Typed { get; private set; } = "";

    public static void Press(Key key)
    {
        ref var state = ref Keys[(int)key];
        (state.IsDown, state.IsPressing, state.IsTaken) = (true, true, false);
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

    /// <summary>In pixels from the bottom left of the window.</summary>
    public static void MoveMouse(Vector2 position)
    {
        MousePosition = position;
        if (Keys[(int)Key.MouseLeft].IsDown)
            Touches.Move(MouseTouch, position);
    }

    /// <summary>Puts a finger on the screen, or moves it there.</summary>
    public static void Touch(int finger, Vector2 position) => Touches.Move(finger, position);

    public static void Lift(int finger) => Touches.Lift(finger);

    /// <summary>Text as the keyboard's language and its dead keys make it.</summary>
    public static void Type(string text) => _typing += text;

    /// <summary>Turns the wheel: up for positive steps.</summary>
    public static void Scroll(float steps) => _scrolling += steps;

    /// <summary>Lets go of everything, as when somebody else gets the keys.</summary>
    public static void ReleaseAll()
    {
        Touches.CancelAll();
        for (var key = 0; key < Keys.Length; key++)
            Release((Key)key);
    }

    /// <summary>Nobody has touched anything yet.</summary>
    internal static void Forget()
    {
        Array.Clear(Keys);
        Touches = new TouchTracker();
        MousePosition = default;
        (_scrolling, Scrolled) = (0f, 0f);
        _typing = Typed = "";
    }

    internal static KeyState StateOf(Key key) => Keys[(int)key];

    /// <summary>Somebody has heard that it was pressed, and nobody else is to.</summary>
    internal static void Take(Key key)
    {
        ref var state = ref Keys[(int)key];
        (state.WasPressed, state.IsTaken) = (false, state.IsTaken || state.WasPressed);
    }

    /// <summary>Fingers stay on a key for a moment. Nobody else holds it by that, until it is pressed anew.</summary>
    internal static void LetGoOfTaken()
    {
        foreach (ref var key in Keys.AsSpan())
            key.IsHeld &= !key.IsTaken;
    }

    /// <summary>Makes what has happened since the last frame that of this one.</summary>
    internal static void Step()
    {
        foreach (ref var key in Keys.AsSpan())
        {
            (key.IsHeld, key.WasPressed, key.WasReleased) = ((key.IsDown && !key.IsTaken) || key.IsPressing, key.IsPressing, key.IsReleasing);
            key.IsPressing = key.IsReleasing = false;
        }
        Touches.Step();
        (Scrolled, _scrolling) = (_scrolling, 0f);
        (Typed, _typing) = (_typing, "");
    }

    internal struct KeyState
    {
        // What happens between frames.
        public bool IsDown;
        public bool IsPressing;
        public bool IsReleasing;
        public bool IsTaken;

        // What the frame shows.
        public bool IsHeld;
        public bool WasPressed;
        public bool WasReleased;
    }
}
