using Core.Client.Vellum.UI;
using Client.Server;
using Core.Coroutines;
using Game.Common.Entities.Room;

namespace Client.App;

/// <summary>Makes screens ready behind the loading picture, a piece in each frame, so that none stutters when it first opens.</summary>
[InitStepOrder(1)]
public sealed class InitStepWarmupScreens(
    ICoroutineManager coroutineManager, ScreenResources resources, IGameStateMachine stateMachine, IRoomController roomController) : InitStepBase
{
    public override bool Once => true;

    protected override void OnStart()
    {
        coroutineManager.RunCoroutine(Warmup());
        Done();
    }

    private IEnumerator<YieldData> Warmup()
    {
        // The lobby needs few of them, and comes sooner without the others. Matches load for long enough.
        while (stateMachine.State < GameState.RoomJoined
            || (stateMachine.State == GameState.RoomJoined && roomController.Room?.Type is null or RoomTypeCode.Meta))
            yield return 0f;
        foreach (var _ in resources.Views.Prepare())
            yield return 0f;
    }
}
