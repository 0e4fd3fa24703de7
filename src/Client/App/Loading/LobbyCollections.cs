using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Collects garbage between frames while the lobby is idle. Left alone, the runtime would most likely collect while a large screen opens, and
/// delay it. Early collections have so little to do that nobody notices them.
/// </summary>
public sealed class LobbyCollections(ICoroutineManager coroutineManager, IRoomController roomController) : IAppService
{
    // About as much as the largest screen allocates. The runtime itself usually waits for several times that.
    private const long MaxNewBytes = 5L << 20;

    // Errors and restarts kill all coroutines.
    public void Initialize() => coroutineManager.RunCoroutine(Collect(), onKill: Initialize);

    public void Dispose()
    {
    }

    private IEnumerator<YieldData> Collect()
    {
        var collected = 0L;
        while (true)
        {
            yield return 0f;
            // Matches allocate next to nothing.
            if (roomController.Room is not { Type: RoomTypeCode.Meta } || GC.GetTotalAllocatedBytes() - collected < MaxNewBytes || !SpareTime.IsNow)
                continue;
            var fullCollections = GC.CollectionCount(GC.MaxGeneration);
            GC.Collect(generation: 0);
            // If this started a full collection instead, it runs on another thread and leaves the new objects for the next frame.
            if (GC.CollectionCount(GC.MaxGeneration) == fullCollections)
                collected = GC.GetTotalAllocatedBytes();
        }
    }
}
