using System.Numerics;

namespace Engine.Input;

/// <summary>
/// A joystick that is controlled by four keys, including diagonal directions. Several can be used at the same time. The game reads it in every
/// frame to move a stick on the screen.
/// </summary>
/// <example><code>
/// var walk = new VirtualStick(Key.W, Key.S, Key.A, Key.D);
/// </code></example>
public sealed class VirtualStick(Key up, Key down, Key left, Key right)
{
    /// <summary>The direction, with a length of 1, or 0 at rest.</summary>
    public Vector2 Axis
    {
        get
        {
            var pushed = new Vector2(Push(right) - Push(left), Push(up) - Push(down));
            return pushed == Vector2.Zero ? pushed : Vector2.Normalize(pushed);
        }
    }

    private static float Push(Key key) => GameInput.IsHeld(key) ? 1f : 0f;
}
