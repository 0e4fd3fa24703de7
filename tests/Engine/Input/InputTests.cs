/*
 * Feeds key, mouse and touch events into InputDevices and checks what the game sees of them after
 * a frame. Events only take effect in the host's next step, so each test alternates between
 * raising events and stepping. The devices are shared by all tests, so Dispose releases them
 * before it ends the host.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Input;

namespace Engine.Tests.Input;

public sealed class InputTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose()
    {
        SharedInput.Release();
        _host.Dispose();
    }

    [Fact]
    public void KeysMoveVirtualSticksDiagonally()
    {
        var walk = new VirtualStick(Key.W, Key.S, Key.A, Key.D);
        InputDevices.Press(Key.W);
        InputDevices.Press(Key.D);
        _host.Step(0.02f);
        // Both axes are shortened to 0.707, so that walking diagonally is no faster than walking
        // straight.
        Assert.Equal(new Vector2(MathF.Sqrt(0.5f)), walk.Axis);
        InputDevices.Release(Key.W);
        _host.Step(0.02f);
        Assert.Equal(Vector2.UnitX, walk.Axis);
    }

    [Fact]
    public void ShortKeyPressesAreVisibleForOneFrame()
    {
        InputDevices.Press(Key.Escape);
        // The key is up again before the frame begins, yet the frame must report it as pressed,
        // held and released at once.
        InputDevices.Release(Key.Escape);
        InputDevices.Type("ё");
        _host.Step(0.02f);
        Assert.True(GameInput.WasBackPressed && GameInput.IsHeld(Key.Escape) && GameInput.WasReleased(Key.Escape));
        Assert.Equal("ё", GameInput.TypedText);
        _host.Step(0.02f);
        Assert.False(GameInput.WasBackPressed || GameInput.IsHeld(Key.Escape) || GameInput.WasReleased(Key.Escape));
        Assert.Equal("", GameInput.TypedText);
    }

    [Fact]
    public void TouchesGoThroughTheirPhases()
    {
        InputDevices.Touch(0, new Vector2(10, 10));
        InputDevices.Lift(0);
        // Touch and lift fell into one frame, so the end is held back until the next one.
        Assert.Equal("0 Began", Step());
        // Another tap of the same finger doesn't hide the end of the first.
        InputDevices.Touch(0, new Vector2(20, 10));
        InputDevices.MoveMouse(new Vector2(5, 5));
        InputDevices.Press(Key.MouseLeft);
        // The mouse appears as a touch with the id -1 while its left button is held.
        Assert.Equal("0 Ended, 0 Began, -1 Began", Step());
        InputDevices.MoveMouse(new Vector2(6, 7));
        Assert.Equal("0 Stationary, -1 Moved", Step());
        Assert.Equal(new Vector2(1, 2), GameInput.Touches[1].Delta);
        // Losing the focus cancels all touches and lets go of the button, although no release was
        // reported.
        GameWindow.Change(1280, 720, hasFocus: false);
        Assert.Equal("0 Canceled, -1 Canceled", Step());
        Assert.Equal("", Step());
        Assert.False(GameInput.IsHeld(Key.MouseLeft));
    }

    [Fact]
    public void WithoutMultiTouchOnlyOneFingerIsTracked()
    {
        InputDevices.Touch(0, new Vector2(10, 10));
        InputDevices.Touch(1, new Vector2(10, 10));
        Step();
        GameInput.IsMultiTouchEnabled = false;
        Assert.Equal("0 Stationary, 1 Canceled", Step());
        InputDevices.Touch(2, new Vector2(10, 10));
        // Finger 2 is ignored while finger 0 is down, and it stays ignored after finger 0 has
        // lifted.
        Assert.Equal("0 Stationary", Step());
        InputDevices.Lift(0);
        InputDevices.Touch(3, new Vector2(10, 10));
        Assert.Equal("0 Ended, 3 Began", Step());
        Assert.Equal("3 Stationary", Step());
    }

    private string Step()
    {
        _host.Step(0.02f);
        return string.Join(", ", GameInput.Touches.ToArray().Select(touch => $"{touch.Id} {touch.Phase}"));
    }
}
