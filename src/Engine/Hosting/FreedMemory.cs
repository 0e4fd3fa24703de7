using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>
/// Where the processor draws, it takes megabytes for each frame and frees them again. By default the system gets them back every time, and
/// cleaning them anew takes several times as long as drawing.
/// </summary>
internal static partial class FreedMemory
{
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int MapThreshold = -3;
    private const int Megabyte = 1 << 20;

    /// <summary>Lets the process keep it, as far as the system's library can be told to.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = Set(TrimThreshold, 64 * Megabyte);
            _ = Set(TopPad, 8 * Megabyte);
            // Larger pieces are pictures, which stay for long.
            _ = Set(MapThreshold, 4 * Megabyte);
        }
        catch (TypeLoadException)
        {
            // Not every Linux has it.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int parameter, int value);
}
