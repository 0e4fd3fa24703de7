namespace GameServer.Serving;

/// <summary>
/// Starts garbage collections early, while there is little to look through. All matches wait during each, and it takes the longer the more
/// new objects have survived since the last one. Left alone, the runtime waits for half a minute and then takes a quarter of a second.
/// </summary>
internal static class MemoryUpkeep
{
    // Allocated within a second with thousands of players, and hardly ever with a few.
    private const long MostNewBytes = 24 * 1024 * 1024;

    // Generation 0 alone would leave all survivors in generation 1, which would grow and then take twice as long.
    private const int Generation = 1;

    private static readonly TimeSpan Period = TimeSpan.FromMilliseconds(100);

    // Those of generation 2 count for all below it, too, but go on in the background and leave new objects where they are.
    private static int Collections => GC.CollectionCount(Generation) - GC.CollectionCount(GC.MaxGeneration);

    public static void Start() => new Thread(Run) { IsBackground = true, Name = "Memory" }.Start();

    private static void Run()
    {
        var (collections, allocated) = (0, 0L);
        for (; ; Thread.Sleep(Period))
        {
            if (Collections == collections && GC.GetTotalAllocatedBytes() - allocated < MostNewBytes)
                continue;
            if (Collections == collections)
                GC.Collect(Generation, GCCollectionMode.Forced, blocking: true);
            (collections, allocated) = (Collections, GC.GetTotalAllocatedBytes());
        }
    }
}
