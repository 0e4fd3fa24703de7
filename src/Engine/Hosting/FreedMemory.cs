using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>Controls what the C library of Linux does with freed memory, most of which was used by native libraries.</summary>
public static partial class FreedMemory
{
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int MapThreshold = -3;
    private const int MaxHeaps = -8;
    private const int Megabyte = 1 << 20;

    /// <summary>
    /// Keeps freed memory for reuse. Software rendering allocates and frees megabytes in every frame. By default they are returned to the system
    /// each time, and clearing them again takes several times as long as drawing.
    /// </summary>
    internal static void Keep() => Configure(static () =>
    {
        _ = Set(TrimThreshold, 64 * Megabyte);
        _ = Set(TopPad, 8 * Megabyte);
        // Larger blocks are pictures, which are kept for long.
        _ = Set(MapThreshold, 4 * Megabyte);
    });

    /// <summary>
    /// Makes threads share one heap. By default each has its own, which keeps a few megabytes forever: 150 MB for all threads that draw the
    /// content.
    /// </summary>
    public static void Share() => Configure(static () => _ = Set(MaxHeaps, 1));

    /// <summary>Returns unused memory to the system, after large one-time work. Takes up to 0.1 s, so call it behind a loading screen.</summary>
    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        Configure(static () => _ = Trim(0));
    }

    private static void Configure(Action configure)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            configure();
        }
        catch (TypeLoadException)
        {
            // Not every Linux has these functions.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Set(int parameter, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint left);
}
