using System.Diagnostics;
using System.Numerics;
using Engine.Graphics;
using Raylib_cs;

namespace Engine.Input;

/// <summary>Reads keyboard and mouse from the window.</summary>
internal static class WindowInput
{
    private static readonly Key[] Keys = Array.FindAll(Enum.GetValues<Key>(), static key => key < Key.MouseLeft);

    private static readonly (Key Key, MouseButton Button)[] Buttons =
        [(Key.MouseLeft, MouseButton.Left), (Key.MouseRight, MouseButton.Right), (Key.MouseMiddle, MouseButton.Middle)];

    // How long to wait until the window reports a click that the system has counted. Window managers may delay it on busy machines.
    // If it came later than that, the click would count twice.
    private static readonly TimeSpan ClickTimeout = TimeSpan.FromSeconds(0.1);

    private static readonly int[] SystemClicks = new int[Buttons.Length];
    private static readonly int[] ReportedClicks = new int[Buttons.Length];

    // The clicks that the window has not reported yet: when and where they were made.
    private static readonly (long Time, Vector2 Position)?[] MissingClicks = new (long, Vector2)?[Buttons.Length];

    // Whether the mouse was over the window before the latest clicks: a click may close another window and so leave the mouse over this one.
    private static bool _wasMouseOver;
    private static bool _isMouseOver;

    private static Vector2 _reportedMouse;
    private static Vector2 _size;
    private static bool _hasNewSize;

    /// <summary>
    /// Counts the clicks since the last call. Must be called before the window processes its events: it only reports whether a button is down
    /// afterwards, so clicks shorter than a frame, such as taps on a touchpad, have to be counted here.
    /// </summary>
    public static void Prepare()
    {
        (_wasMouseOver, _isMouseOver) = (_isMouseOver, Raylib.IsCursorOnScreen());
        MouseClicks.Count(SystemClicks);
        for (var i = 0; i < SystemClicks.Length; i++)
            SystemClicks[i] = Math.Max(SystemClicks[i], ReportedClicks[i]);
    }

    public static void Read()
    {
        var lastMouse = _reportedMouse;
        // A minimized window may have no size.
        if (new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) is { X: > 0f, Y: > 0f } size)
        {
            var position = FindMouse(size) / size;
            InputDevices.MoveMouse(new Vector2(position.X, 1f - position.Y) * new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight));
        }
        // macOS doesn't always report that the mouse is over the window, so only leaving it counts, until the mouse moves again.
        InputDevices.IsMouseOutside = !Raylib.IsCursorOnScreen()
            && (_isMouseOver || (InputDevices.IsMouseOutside && _reportedMouse == lastMouse));
        for (var i = 0; i < Buttons.Length; i++)
            ReadButton(i);
        // Includes keys that were pressed and released since the last frame.
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (Array.IndexOf(Keys, (Key)key) >= 0)
                InputDevices.Press((Key)key);
        }
        foreach (var key in Keys)
            Report(key, Raylib.IsKeyDown((KeyboardKey)key));
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            InputDevices.Type(char.ConvertFromUtf32(letter));
        InputDevices.Scroll(Raylib.GetMouseWheelMove());
    }

    /// <summary>Returns the position of the mouse. The window doesn't update it when it is resized while the mouse rests.</summary>
    private static Vector2 FindMouse(Vector2 size)
    {
        var reported = Raylib.GetMousePosition();
        // At first, the window reports a position from before it was moved to its place.
        _hasNewSize = size != _size || _hasNewSize && (reported == _reportedMouse || _reportedMouse == default);
        (_size, _reportedMouse) = (size, reported);
        return _hasNewSize && MouseClicks.FindMouse() is { } mouse ? mouse - Raylib.GetWindowPosition() : reported;
    }

    private static void ReadButton(int index)
    {
        var (key, isDown) = (Buttons[index].Key, (bool)Raylib.IsMouseButtonDown(Buttons[index].Button));
        if (isDown && !InputDevices.StateOf(key).IsDown)
            ReportedClicks[index]++;
        Report(key, isDown);
        if (ReportedClicks[index] >= SystemClicks[index])
        {
            MissingClicks[index] = null;
            return;
        }
        // The system also counts clicks in other windows. These may have closed since, and a window can be clicked without having the focus.
        var isElsewhere = MissingClicks[index] is null && !_wasMouseOver;
        var (time, position) = MissingClicks[index] ??= (Stopwatch.GetTimestamp(), InputDevices.MousePosition);
        if (!isDown && !isElsewhere && Stopwatch.GetElapsedTime(time) < ClickTimeout)
            return;
        (ReportedClicks[index], MissingClicks[index]) = (SystemClicks[index], null);
        if (isDown || isElsewhere || !Raylib.IsCursorOnScreen())
            return;
        // The mouse may have moved on since the click, to another button.
        InputDevices.MoveMouse(position);
        InputDevices.Press(key);
        InputDevices.Release(key);
    }

    private static void Report(Key key, bool isDown)
    {
        if (isDown == InputDevices.StateOf(key).IsDown)
            return;
        if (isDown)
            InputDevices.Press(key);
        else
            InputDevices.Release(key);
    }
}
