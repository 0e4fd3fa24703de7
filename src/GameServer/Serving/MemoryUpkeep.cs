namespace GameServer.Serving;

/// <summary>
/// Collects garbage often. All matches wait during a collection, which takes longer the more objects have survived since the last one. With
/// thousands of players, the runtime on its own would collect every half minute, and take a quarter of a second.
/// </summary>
internal static class MemoryUpkeep
{
    // With thousands of players, this is reached within a second, and with a few players hardly ever.
    private const long MaxNewBytes = 24 * 1024 * 1024;

    // If only generation 0 were collected, this one would grow, and its collections would take twice as long.
    private const int Generation = 1;

    private static readonly TimeSpan Period = TimeSpan.FromMilliseconds(100);

    // The number of collections of this generation. The runtime also counts those of generation 2 here, but they run in the background and don't
    // promote new objects.
    private static int Collections => GC.CollectionCount(Generation) - GC.CollectionCount(GC.MaxGeneration);

    public static void Start() => new Thread(Run) { IsBackground = true, Name = "Memory" }.Start();

    private static void Run()
    {
        var (collections, allocated) = (0, 0L);
        for (; ; Thread.Sleep(Period))
        {
            if (Collections == collections && GC.GetTotalAllocatedBytes() - allocated < MaxNewBytes)
                continue;
            if (Collections == collections)
                GC.Collect(Generation, GCCollectionMode.Forced, blocking: true);
            (collections, allocated) = (Collections, GC.GetTotalAllocatedBytes());
        }
    }
}
