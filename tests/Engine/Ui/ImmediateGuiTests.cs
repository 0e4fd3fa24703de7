/*
 * Plays a user who drags a window of the immediate GUI and clicks its button. The GUI is described
 * anew in each frame by a callback, which also stores the moved window for the next one. The local
 * functions turn positions into input and run one frame for each action.
 */
using System.Numerics;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Running;
using Engine.Tests.Input;
using Engine.Ui;

namespace Engine.Tests.Ui;

public class ImmediateGuiTests
{
    [Fact]
    public void WindowsAreDraggedAndTheirButtonsClicked()
    {
        var gui = ImmediateGui.Create();
        var window = new Rect(100, 100, 200, 80);
        var clicks = 0;
        var text = "One";
        gui.Described += () => window = gui.Window(1, window, "Title", () =>
        {
            gui.DragWindow(new Rect(0, 0, 200, 30));
            if (gui.Button(text, height: 60, isWide: true))
                clicks++;
        });
        Step();
        Assert.True(window is { Width: 200, Height: > 80 });

        // The press hits the strip for dragging, 5 units below the window's top. Moving by (40,
        // 50) takes the window from (100, 100) to (140, 150); the move after the release must
        // change nothing.
        Press(150, 105);
        Move(190, 155);
        Release();
        Move(400, 400);
        Assert.Equal((140f, 150f), (window.X, window.Y));

        Move(240, 210);
        Press(240, 210);
        Release();
        Assert.Equal(1, clicks);
        // Another button at the same position must not be clicked.
        text = "Two";
        // Press and release fall into the very frame in which the button first has its new text.
        Release(isDown: true);
        Assert.Equal(1, clicks);
        gui.SceneObject.DestroyNow();
        SharedInput.Release();

        static void Move(float x, float y)
        {
            // Positions are given in 800 × 600 units from the top left, while the mouse counts
            // from the bottom: y = 150 becomes three quarters of the height.
            InputDevices.MoveMouse(new Vector2(x / 800f * GameWindow.Width, (1f - y / 600f) * GameWindow.Height));
            Step();
        }

        static void Press(float x, float y)
        {
            Move(x, y);
            InputDevices.Press(Key.MouseLeft);
            Step();
        }

        static void Release(bool isDown = false)
        {
            if (isDown)
                InputDevices.Press(Key.MouseLeft);
            InputDevices.Release(Key.MouseLeft);
            Step();
        }

        static void Step()
        {
            InputDevices.Step();
            FrameLoop.Step(0.02f);
        }
    }
}
