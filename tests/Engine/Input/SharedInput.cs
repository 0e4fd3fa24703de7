using Engine.Input;

namespace Engine.Tests.Input;

/// <summary>Resets the input devices, which all tests share.</summary>
internal static class SharedInput
{
    /// <summary>Releases all keys and touches, and advances the devices until nothing of them is left.</summary>
    public static void Release()
    {
        InputDevices.ReleaseAll();
        GameInput.IsMultiTouchEnabled = true;
        InputDevices.IsMouseOutside = false;
        // A new touch begins in one frame, ends in the next one and is removed in the third.
        InputDevices.Step();
        InputDevices.Step();
        InputDevices.Step();
    }
}
