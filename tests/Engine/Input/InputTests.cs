using System.Numerics;
using Engine.Hosting;
using Engine.Input;

namespace Engine.Tests.Input;

public sealed class InputTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose()
    {
        Hands.LetGo();
        _host.Dispose();
    }

    [Fact]
    public void APlayerWalksAimsAndShootsAtOnce()
    {
        var walk = VirtualStick.FromKeys(Key.W, Key.S, Key.A, Key.D);
        var shoot = VirtualStick.FromMouse(Key.MouseLeft);
        (shoot.Center, shoot.Reach) = (new Vector2(640, 360), 100);
        InputDevices.Press(Key.W);
        InputDevices.Press(Key.D);
        InputDevices.MoveMouse(new Vector2(590, 360));
        InputDevices.Press(Key.MouseLeft);
        _host.Step(0.02f);
        Assert.True(walk.IsHeld && shoot.IsHeld);
        Assert.Equal(new Vector2(MathF.Sqrt(0.5f)), walk.Axis);
        Assert.Equal(new Vector2(-0.5f, 0), shoot.Axis);

        InputDevices.Release(Key.W);
        InputDevices.Release(Key.MouseLeft);
        InputDevices.MoveMouse(new Vector2(640, 999));
        _host.Step(0.02f);
        Assert.True(walk.IsHeld && !shoot.IsHeld);
        Assert.Equal(Vector2.UnitX, walk.Axis);
        Assert.Equal(Vector2.UnitY, shoot.Axis);
    }

    [Fact]
    public void KeysAreSeenInOneFrameHoweverShortTheTapWas()
    {
        InputDevices.Press(Key.Escape);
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
        Assert.Equal("0 Began", Step());
        // Another tap of the same finger doesn't hide the end of the first.
        InputDevices.Touch(0, new Vector2(20, 10));
        InputDevices.MoveMouse(new Vector2(5, 5));
        InputDevices.Press(Key.MouseLeft);
        Assert.Equal("0 Ended, 0 Began, -1 Began", Step());
        InputDevices.MoveMouse(new Vector2(6, 7));
        Assert.Equal("0 Stationary, -1 Moved", Step());
        Assert.Equal(new Vector2(1, 2), GameInput.Touches[1].Delta);
        GameWindow.Change(1280, 720, hasFocus: false);
        Assert.Equal("0 Canceled, -1 Canceled", Step());
        Assert.Equal("", Step());
        Assert.False(GameInput.IsHeld(Key.MouseLeft));
    }

    [Fact]
    public void WithoutMultiTouchOneFingerCounts()
    {
        InputDevices.Touch(0, new Vector2(10, 10));
        InputDevices.Touch(1, new Vector2(10, 10));
        Step();
        GameInput.IsMultiTouchEnabled = false;
        Assert.Equal("0 Stationary, 1 Canceled", Step());
        InputDevices.Touch(2, new Vector2(10, 10));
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
