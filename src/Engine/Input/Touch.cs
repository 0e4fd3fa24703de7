using System.Numerics;

namespace Engine.Input;

/// <summary>A finger on the screen, or the mouse while its left button is held.</summary>
/// <param name="Id">The same as long as it touches.</param>
/// <param name="Position">Pixels from the bottom left of the window.</param>
/// <param name="Delta">How far it has come since the last frame.</param>
/// <param name="Phase">What has happened to it in this frame.</param>
public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>Every touch begins in one frame and ends in a later one.</summary>
public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,

    /// <summary>Ended without the player wanting it, as when the window loses the focus.</summary>
    Canceled,
}
