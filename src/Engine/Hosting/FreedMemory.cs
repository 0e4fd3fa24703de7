using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>What was taken and freed again, most of it by libraries outside of .NET. As far as the system's library can be told to, it keeps that or gives it back.</summary>
public static partial class FreedMemory
{
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int MapThreshold = -3;
    private const int MostHeaps = -8;
    private const int Megabyte = 1 << 20;

    /// <summary>
    /// Where the processor draws, it takes megabytes for each frame and frees them again. By default the system gets them back every time, and
    /// cleaning them anew takes several times as long as drawing.
    /// </summary>
    internal static void Keep() => Tell(static () =>
    {
        _ = Set(TrimThreshold, 64 * Megabyte);
        _ = Set(TopPad, 8 * Megabyte);
        // Larger pieces are pictures, which stay for long.
        _ = Set(MapThreshold, 4 * Megabyte);
    });

    /// <summary>
    /// Lets new threads take from what others have freed. By default each has a heap of its own, which keeps a few megabytes for ever: those
    /// that draw the content would keep a hundred and fifty together.
    /// </summary>
    public static void Share() => Tell(static () => _ = Set(MostHeaps, 1));

    /// <summary>After work that took much and doesn't come again, .NET's included. Behind a loading screen: it takes up to a tenth of a second.</summary>
    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Tell(static () => _ = Trim(0));
    }

    private static void Tell(Action tell)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            tell();
        }
        catch (TypeLoadException)
        {
            // Not every Linux has it.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int parameter, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint left);
}
