using Game.Common.Definitions.Models;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PredictionDependent.State;

namespace Game.Common.Fight.PredictionDependent;

/// <summary>
/// Stores the states that a client has predicted for its own player. If the server's position for one of these frames differs, the player is moved
/// back to it, and all later steps are repeated.
/// </summary>
public sealed class PlayerMovementPredictionResolver(IPhysicBody body)
{
    // 2 seconds. Confirmations that take longer are ignored.
    private readonly PredictedState[] _predictedStates = new PredictedState[2 * GlobalConfiguration.Shared.ServerFps];
    private int _oldest;
    private int _count;

    /// <summary>
    /// Corrects the player if the server's state differs from the prediction, and stores the state at the start of the current frame.
    /// </summary>
    public void CorrectClientCurrentStates(PlayerState newClientState, PlayerState serverState)
    {
        for (var i = 0; i < _count; i++)
        {
            if (At(i).FrameIdx != serverState.FrameIdx)
                continue;
            if (!PlayerState.IsSamePosition(At(i).Position, serverState.Position))
                Repeat(i, newClientState, serverState);
            break;
        }
        Store(newClientState);
    }

    /// <summary>Discards the stored states, so that confirmations of earlier frames don't cause corrections.</summary>
    public void Reset() => _count = 0;

    private void Repeat(int first, PlayerState newClientState, PlayerState serverState)
    {
        body.ForceSetPosition(serverState.Position);
        for (var i = first; i < _count; i++)
        {
            At(i).Position = PlayerState.Rounded(body.Position);
            body.Velocity = At(i).Velocity;
            body.ForceSeparateBodyUpdate();
        }
        newClientState.Position = body.Position;
        body.Velocity = newClientState.Velocity;
    }

    private void Store(PlayerState state)
    {
        if (_count == _predictedStates.Length)
            _oldest = (_oldest + 1) % _predictedStates.Length;
        else
            _count++;
        At(_count - 1) = new PredictedState { FrameIdx = state.FrameIdx, Position = state.Position, Velocity = state.Velocity };
    }

    private ref PredictedState At(int index) => ref _predictedStates[(_oldest + index) % _predictedStates.Length];

    private struct PredictedState
    {
        public int FrameIdx;
        public Vector2 Position;
        public Vector2 Velocity;
    }
}
