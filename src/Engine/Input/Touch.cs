using System.Numerics;

namespace Engine.Input;

/// <summary>A finger on the screen, or the mouse while its left button is held.</summary>
/// <param name="Id">A number that stays the same until the touch ends.</param>
/// <param name="Position">The position in pixels from the bottom left of the window.</param>
/// <param name="Delta">The movement since the last frame.</param>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>Every touch begins in one frame and ends in a later one.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>Ended without the player's intention, for example because the window lost the focus.</summary>
    Canceled,
}
