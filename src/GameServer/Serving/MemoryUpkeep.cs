namespace GameServer.Serving;

/// <summary>
/// Has memory collected while little of it is new. All matches wait meanwhile, and a collection takes the longer the more has lived on since
/// the last one. Left alone, the runtime waits for half a minute and then takes a quarter of a second.
/// </summary>
internal static class MemoryUpkeep
{
    // Comes together in a second with thousands of players, and hardly ever with a few.
    private const long MostNewBytes = 24 * 1024 * 1024;

    // With the younger one alone it would grow, and then take twice as long.
    private const int Generation = 1;

    private static readonly TimeSpan Period = TimeSpan.FromMilliseconds(100);

    // Those of the oldest generation leave what is new where it is.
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
