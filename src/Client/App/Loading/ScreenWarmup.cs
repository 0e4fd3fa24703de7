using System.Diagnostics;
using Client.Server;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>Makes screens ready behind the loading picture, some pieces in each frame, so that none stutters when it first opens.</summary>
public sealed class ScreenWarmup(
    ICoroutineManager coroutineManager, ScreenResources resources, IGameStateMachine stateMachine, IRoomController roomController) : IAppService
{
    // The loading picture moves on, and what isn't ready when the match is shown would hold up its first seconds.
    private static readonly TimeSpan MostOfAFrame = TimeSpan.FromMilliseconds(30);

    public void Initialize() => coroutineManager.RunCoroutine(Warmup());

    public void Dispose()
    {
    }

    private IEnumerator<YieldData> Warmup()
    {
        // The lobby needs few of them, and comes sooner without the others. Matches load for long enough.
        while (stateMachine.State < GameState.RoomJoined
            || (stateMachine.State == GameState.RoomJoined && roomController.Room?.Type is null or RoomTypeCode.Meta))
            yield return 0f;
        var frame = Stopwatch.StartNew();
        foreach (var _ in resources.Views.Prepare())
        {
            if (frame.Elapsed < MostOfAFrame)
                continue;
            yield return 0f;
            frame.Restart();
        }
    }
}
