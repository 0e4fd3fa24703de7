using System.Diagnostics;
using Client.Server;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Makes screens ready, some pieces in each frame, so that none stutters when it first opens: while the player looks at the lobby, and what is
/// left then behind the loading picture of a match.
/// </summary>
public sealed class ScreenWarmup(
    ICoroutineManager coroutineManager,
    ScreenResources resources,
    IEnumerable<ViewSettings> screens,
    IGameStateMachine stateMachine,
    IRoomController roomController,
    IGamePreloader preloader) : IAppService
{
    // The loading picture moves on, and what isn't ready when the match is shown would hold up its first seconds.
    private static readonly TimeSpan MostOfAFrame = TimeSpan.FromMilliseconds(30);

    // Nobody notices it in the lobby.
    private static readonly TimeSpan LittleOfAFrame = TimeSpan.FromMilliseconds(5);

    public void Initialize() => coroutineManager.RunCoroutine(Warmup());

    public void Dispose()
    {
    }

    /// <summary>
    /// Those of a room can be clicked at once, and whole screens before what opens on them. First come those made of the most parts: a player who
    /// clicks soon would wait longest for them.
    /// </summary>
    internal static IEnumerable<ViewSettings> FindFirst(IEnumerable<ViewSettings> screens, BaseRoom? room) => screens
        .Where(screen => screen.ViewModel.Assembly == room?.GetType().Assembly)
        .OrderBy(static screen => screen.Layer.SceneObject.Name != "Stack")
        .ThenByDescending(static screen => LobbyWarmup.FindParts([screen.ViewModel]).Count());

    private IEnumerator<YieldData> Warmup()
    {
        // The lobby needs few of them, and comes sooner without the others. Matches load for long enough.
        while (stateMachine.State < GameState.RoomJoined || (roomController.Room?.Type is null or RoomTypeCode.Meta && preloader.IsVisible))
            yield return 0f;
        var frame = Stopwatch.StartNew();
        foreach (var _ in resources.Views.Prepare(FindFirst(screens, roomController.Room).Select(static screen => screen.Template)))
        {
            if (frame.Elapsed < (preloader.IsVisible ? MostOfAFrame : LittleOfAFrame))
                continue;
            do
                yield return 0f;
            while (!preloader.IsVisible && !SpareTime.IsNow);
            frame.Restart();
        }
    }
}
