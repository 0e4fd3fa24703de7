using Engine.Input;

namespace Engine.Tests.Input;

/// <summary>The player's hands, which all tests share.</summary>
internal static class Hands
{
    /// <summary>Nothing is held or touched any more, and nobody hears of what was.</summary>
    public static void LetGo()
    {
        InputDevices.ReleaseAll();
        GameInput.IsMultiTouchEnabled = true;
        // Every touch ends in a frame of its own.
        InputDevices.Step();
        InputDevices.Step();
        InputDevices.Step();
    }
}
