using System.Numerics;

namespace Engine.Input;

/// <summary>
/// What a thumb would do on a stick of the touch screen, done by keys or the mouse. Several work at the same time, so that one
/// player walks, aims and shoots at once. The sticks on the screen read it in every frame.
/// </summary>
/// <example><code>
/// var walk = VirtualStick.FromKeys(Key.W, Key.S, Key.A, Key.D);
/// var shoot = VirtualStick.FromMouse(Key.MouseLeft);
/// shoot.Center = camera.WorldToScreen(player);             // aims from the player on
/// </code></example>
public abstract class VirtualStick
{
    /// <summary>Whether the thumb is on the stick.</summary>
    public abstract bool IsHeld { get; }

    /// <summary>Where it is pushed: up to a length of 1.</summary>
    public abstract Vector2 Axis { get; }

    /// <summary>A stick that four keys push, also in slanted directions.</summary>
    public static VirtualStick FromKeys(Key up, Key down, Key left, Key right) => new KeyStick(up, down, left, right);

    /// <summary>A stick that is held with a key or button and points to the mouse.</summary>
    public static MouseStick FromMouse(Key hold) => new(hold);

    private sealed class KeyStick(Key up, Key down, Key left, Key right) : VirtualStick
    {
        public override bool IsHeld =>
            GameInput.IsHeld(up) || GameInput.IsHeld(down) || GameInput.IsHeld(left) || GameInput.IsHeld(right);

        public override Vector2 Axis
        {
            get
            {
                var pushed = new Vector2(Push(right) - Push(left), Push(up) - Push(down));
                return pushed == Vector2.Zero ? pushed : Vector2.Normalize(pushed);
            }
        }

        private static float Push(Key key) => GameInput.IsHeld(key) ? 1f : 0f;
    }
}

/// <summary>A stick that points to the mouse, whether it is held or not.</summary>
public sealed class MouseStick : VirtualStick
{
    private readonly Key _hold;

    internal MouseStick(Key hold) => _hold = hold;

    /// <summary>From where it points, in pixels from the bottom left of the window.</summary>
    public Vector2 Center { get; set; }

    /// <summary>How many pixels away the mouse pushes it all the way.</summary>
    public float Reach { get; set; } = 1f;

    public override bool IsHeld => GameInput.IsHeld(_hold);

    public override Vector2 Axis
    {
        get
        {
            var pushed = (GameInput.MousePosition - Center) / Reach;
            return pushed.LengthSquared() > 1f ? Vector2.Normalize(pushed) : pushed;
        }
    }
}
