using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// The runtime collects garbage once enough was allocated, which is most likely while a large screen opens: its player would wait for that,
/// too. So the lobby does it sooner, between two frames, when there is so little to look through that nobody notices.
/// </summary>
public sealed class LobbyCollections(ICoroutineManager coroutineManager, IRoomController roomController) : IAppService
{
    // The largest screen needs as much again. The runtime waits for three times that.
    private const long MostNewBytes = 5L << 20;

    public void Initialize() => coroutineManager.RunCoroutine(Collect());

    public void Dispose()
    {
    }

    private IEnumerator<YieldData> Collect()
    {
        var collected = 0L;
        while (true)
        {
            yield return 0f;
            // Matches leave next to nothing behind.
            if (roomController.Room is not { Type: RoomTypeCode.Meta } || GC.GetTotalAllocatedBytes() - collected < MostNewBytes || !SpareTime.IsNow)
                continue;
            var whole = GC.CollectionCount(GC.MaxGeneration);
            GC.Collect(generation: 0);
            // Otherwise the runtime has begun with what is old, on another thread, and left what is new for the next frame.
            if (GC.CollectionCount(GC.MaxGeneration) == whole)
                collected = GC.GetTotalAllocatedBytes();
        }
    }
}
