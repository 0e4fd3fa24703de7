using Engine;
using Engine.Input;

namespace Client.App;

/// <summary>Tells when the lobby has time for background work, which would otherwise delay the player's clicks.</summary>
internal static class SpareTime
{
    private static readonly TimeSpan FrameDuration = TimeSpan.FromSeconds(1.0 / 60);

    /// <summary>Whether this frame isn't late already, and the player isn't clicking or touching anything.</summary>
    public static bool IsNow => Time.SpentInFrame <= FrameDuration && GameInput.Touches.IsEmpty;
}
