using System.Numerics;
using Engine.Graphics;
using Raylib_cs;

namespace Engine.Input;

/// <summary>Reports what keyboard and mouse do in the window.</summary>
internal static class WindowInput
{
    private static readonly Key[] Keys = Array.FindAll(Enum.GetValues<Key>(), static key => key < Key.MouseLeft);

    public static void Read()
    {
        var place = Raylib.GetMousePosition() / new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        InputDevices.MoveMouse(new Vector2(place.X, 1f - place.Y) * new Vector2(GraphicsDevice.WindowWidth, GraphicsDevice.WindowHeight));
        Report(Key.MouseLeft, Raylib.IsMouseButtonDown(MouseButton.Left));
        Report(Key.MouseRight, Raylib.IsMouseButtonDown(MouseButton.Right));
        Report(Key.MouseMiddle, Raylib.IsMouseButtonDown(MouseButton.Middle));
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
