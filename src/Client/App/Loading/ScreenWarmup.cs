using System.Diagnostics;
using Client.Server;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>
/// Prepares screens, a few parts per frame, so that none stutters when it opens for the first time: while the player looks at the lobby, and the
/// rest behind the loading screen of a match.
/// </summary>
public sealed class ScreenWarmup(
    ICoroutineManager coroutineManager,
    ScreenResources resources,
    IEnumerable<ViewSettings> screens,
    IGameStateMachine stateMachine,
    IRoomController roomController,
    IGamePreloader preloader) : IAppService
{
    // Still lets the loading screen animate. Whatever isn't ready when the match appears would delay its first seconds.
    private static readonly TimeSpan LoadingFrameBudget = TimeSpan.FromMilliseconds(30);

    // Short enough not to be noticed in the lobby.
    private static readonly TimeSpan LobbyFrameBudget = TimeSpan.FromMilliseconds(5);

    // Errors and restarts kill all coroutines.
    public void Initialize() => coroutineManager.RunCoroutine(Warmup(), onKill: Initialize);

    public void Dispose()
    {
    }

    /// <summary>
    /// Returns the screens of the room's assembly in the order in which they should be prepared: full screens before those that open on top of
    /// them, and the most complex ones first, because a player who clicks early would wait longest for them.
    /// </summary>
    internal static IEnumerable<ViewSettings> FindFirst(IEnumerable<ViewSettings> screens, BaseRoom? room) => screens
        .Where(screen => screen.ViewModel.Assembly == room?.GetType().Assembly)
        .OrderBy(static screen => screen.Layer.SceneObject.Name != "Stack")
        .ThenByDescending(static screen => LobbyWarmup.FindModelTypes([screen.ViewModel]).Count());

    private IEnumerator<YieldData> Warmup()
    {
        // The screens of the lobby aren't prepared behind its loading screen: few of them are needed at once, and the lobby appears sooner.
        // Matches load long enough anyway.
        do
            yield return 0f;
        while (stateMachine.State < GameState.RoomJoined || (roomController.Room?.Type is null or RoomTypeCode.Meta && preloader.IsVisible));
        var frame = Stopwatch.StartNew();
        foreach (var _ in resources.Views.Prepare(FindFirst(screens, roomController.Room).Select(static screen => screen.Template)))
        {
            if (frame.Elapsed < (preloader.IsVisible ? LoadingFrameBudget : LobbyFrameBudget))
                continue;
            do
                yield return 0f;
            while (!preloader.IsVisible && !SpareTime.IsNow);
            frame.Restart();
        }
    }
}
