/*
 * Asks the game state machine to connect and waits for the state that decides the outcome. OnStart
 * subscribes HandleState and sets WaitForConnect, HandleState ends the step, and OnDone
 * unsubscribes, so later state changes don't reach a finished step.
 */
using Client.Server;

namespace Client.App;

[InitStepOrder(2)]
public sealed class InitStepConnectToServer(IGameStateMachine stateMachine) : InitStepBase
{
    protected override void OnStart()
    {
        // Removing the handler first keeps a single subscription if OnStart runs again.
        stateMachine.OnStateChanged -= HandleState;
        // Subscribed before the state is set, so that a change raised by the assignment isn't
        // missed.
        stateMachine.OnStateChanged += HandleState;
        stateMachine.State = GameState.WaitForConnect;
    }

    protected override void OnDone(bool isSuccess) => stateMachine.OnStateChanged -= HandleState;

    private void HandleState(GameState state)
    {
        switch (state)
        {
            // This is the state that OnStart sets itself, so it decides nothing yet.
            case GameState.WaitForConnect:
                break;
            case GameState.Connected:
                Done();
                break;
            case GameState.Undefined or GameState.Disconnected or GameState.ConnectionFailed:
                Fail(AppExceptionCode.Network_ConnectionToServerFailed, $"Connection state is invalid: {state}");
                break;
            default:
                Fail(AppExceptionCode.Init_NonValidGameState, $"Unexpected game state: {state}");
                break;
        }
    }
}
