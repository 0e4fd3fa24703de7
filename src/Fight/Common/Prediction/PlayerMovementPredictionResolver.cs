using Game.Common.Definitions.Models;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PredictionDependent.State;

namespace Game.Common.Fight.PredictionDependent;

/// <summary>
/// Remembers what a client has predicted for its own player. When the authoritative side was of another mind about a frame, the
/// player goes back to that frame and does everything since then again.
/// </summary>
public sealed class PlayerMovementPredictionResolver(IPhysicBody body)
{
    // Two seconds; a confirmation that takes longer comes too late to be of use.
    private readonly KeptState[] _kept = new KeptState[2 * GlobalConfiguration.Shared.ServerFps];
    private int _oldest;
    private int _count;

    /// <summary>Takes in the state of the current frame, which has not been moved yet.</summary>
    public void CorrectClientCurrentStates(PlayerState newClientState, PlayerState serverState)
    {
        for (var i = 0; i < _count; i++)
        {
            if (At(i).FrameIdx != serverState.FrameIdx)
                continue;
            if (!PlayerState.IsSamePlace(At(i).Position, serverState.Position))
                Repeat(i, newClientState, serverState);
            break;
        }
        Keep(newClientState);
    }

    /// <summary>Forgets everything, so that older frames correct nothing any more.</summary>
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

    private void Keep(PlayerState state)
    {
        if (_count == _kept.Length)
            _oldest = (_oldest + 1) % _kept.Length;
        else
            _count++;
        At(_count - 1) = new KeptState { FrameIdx = state.FrameIdx, Position = state.Position, Velocity = state.Velocity };
    }

    private ref KeptState At(int index) => ref _kept[(_oldest + index) % _kept.Length];

    private struct KeptState
    {
        public int FrameIdx;
        public Vector2 Position;
        public Vector2 Velocity;
    }
}
