using Engine;
using Engine.Input;

namespace Client.App;

/// <summary>When the lobby can do something for later. Whatever it does while a click opens a screen, its player waits for.</summary>
internal static class SpareTime
{
    private static readonly TimeSpan WholeFrame = TimeSpan.FromSeconds(1.0 / 60);

    /// <summary>Nothing has just opened, and nobody is pressing anything.</summary>
    public static bool IsNow => Time.SpentInFrame <= WholeFrame && GameInput.Touches.IsEmpty;
}
