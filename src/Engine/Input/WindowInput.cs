using System.Diagnostics;
using System.Numerics;
using Engine.Graphics;
using Raylib_cs;

namespace Engine.Input;

/// <summary>Reports what keyboard and mouse do in the window.</summary>
internal static class WindowInput
{
    private static readonly Key[] Keys = Array.FindAll(Enum.GetValues<Key>(), static key => key < Key.MouseLeft);

    private static readonly (Key Key, MouseButton Button)[] Buttons =
        [(Key.MouseLeft, MouseButton.Left), (Key.MouseRight, MouseButton.Right), (Key.MouseMiddle, MouseButton.Middle)];

    // A window manager looks at each click before the window gets it, and takes its time on a busy machine: it would count twice.
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(0.1);

    private static readonly int[] Clicks = new int[Buttons.Length];
    private static readonly int[] Seen = new int[Buttons.Length];
    private static readonly (long Time, Vector2 Place)?[] Missing = new (long, Vector2)?[Buttons.Length];

    // Before the clicks that are counted now: what happens at a click, as a window that closes, may move the mouse from one window to another.
    private static bool _wasMouseHere;
    private static bool _isMouseHere;

    private static Vector2 _toldMouse;
    private static Vector2 _size;
    private static bool _hasNewSize;

    /// <summary>
    /// Call before the window takes up what has happened. It only knows whether a button is down afterwards: one that was pressed and let go
    /// in between, as by a tap on a touchpad, is counted here.
    /// </summary>
    public static void Prepare()
    {
        (_wasMouseHere, _isMouseHere) = (_isMouseHere, Raylib.IsCursorOnScreen());
        MouseClicks.Count(Clicks);
        for (var i = 0; i < Clicks.Length; i++)
            Clicks[i] = Math.Max(Clicks[i], Seen[i]);
    }

    public static void Read()
    {
        // A minimized one may have no size.
        if (new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) is { X: > 0f, Y: > 0f } size)
        {
            var place = FindMouse(size) / size;
            InputDevices.MoveMouse(new Vector2(place.X, 1f - place.Y) * new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight));
        }
        for (var i = 0; i < Buttons.Length; i++)
            ReadButton(i);
        // Keys that were only tapped since the last frame are up again.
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

    /// <summary>The window hears of a mouse that moves, not of one that rests while the window changes below it.</summary>
    private static Vector2 FindMouse(Vector2 size)
    {
        var told = Raylib.GetMousePosition();
        // What it tells first is from before it was put in its place.
        _hasNewSize = size != _size || _hasNewSize && (told == _toldMouse || _toldMouse == default);
        (_size, _toldMouse) = (size, told);
        return _hasNewSize && MouseClicks.FindMouse() is { } place ? place - Raylib.GetWindowPosition() : told;
    }

    private static void ReadButton(int index)
    {
        var (key, isDown) = (Buttons[index].Key, (bool)Raylib.IsMouseButtonDown(Buttons[index].Button));
        if (isDown && !InputDevices.StateOf(key).IsDown)
            Seen[index]++;
        Report(key, isDown);
        if (Seen[index] >= Clicks[index])
        {
            Missing[index] = null;
            return;
        }
        // Other windows are clicked as well, and this one also while another has the keyboard. One that closes lets the mouse fall onto this one.
        var isElsewhere = Missing[index] is null && !_wasMouseHere;
        var (time, place) = Missing[index] ??= (Stopwatch.GetTimestamp(), InputDevices.MousePosition);
        if (!isDown && !isElsewhere && Stopwatch.GetElapsedTime(time) < Patience)
            return;
        (Seen[index], Missing[index]) = (Clicks[index], null);
        if (isDown || isElsewhere || !Raylib.IsCursorOnScreen())
            return;
        // It may have gone on since, to where something else lies.
        InputDevices.MoveMouse(place);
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
