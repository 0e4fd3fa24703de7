using Game.Common.Fight.Input;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.PredictionDependent.State;

namespace Game.Common.Fight.PredictionDependent;

/// <summary>Moves a player's body according to the input, on the client or the server. The same input has the same result on both.</summary>
public sealed class PlayerMovementController : IDisposable
{
    private readonly InputDTO _input;
    private readonly PlayerState? _clientState;
    private readonly PlayerState _serverState;
    private readonly IPhysicBody _body;
    private readonly float _moveSpeed;
    private readonly bool _isClient;
    private readonly bool _isEmbeddedBot;
    private readonly PlayerMovementPredictionResolver? _resolver;

    /// <param name="clientState">The predicted state. Null on the server.</param>
    /// <param name="serverState">The state on the server.</param>
    /// <param name="moveSpeed">The speed in units per second.</param>
    /// <param name="isClient">Whether this is the client's side.</param>
    /// <param name="isEmbeddedBot">Whether the player is a bot that the client's side moves for both sides.</param>
    public PlayerMovementController(
        InputDTO input,
        PlayerState? clientState,
        PlayerState serverState,
        IPhysicBody pelmarBody,
        float moveSpeed,
        bool isClient,
        bool isEmbeddedBot)
    {
        _input = input;
        _clientState = clientState;
        _serverState = serverState;
        _body = pelmarBody;
        _moveSpeed = moveSpeed;
        _isClient = isClient;
        _isEmbeddedBot = isEmbeddedBot;
        _body.OnStaticObjectCollision += OnStaticObjectCollided;
        if (isClient && !isEmbeddedBot)
            _resolver = new PlayerMovementPredictionResolver(pelmarBody);
    }

    /// <summary>The static object that has stopped the player in the last step, if any.</summary>
    public CollisionInfo? LastObstacleCollisionInfo { get; private set; }

    public PlayerState CurrentState => _isClient ? _clientState! : _serverState;

    public void Update(int frameIdx, bool canMove, bool wasTeleportedRecently)
    {
        if (!canMove)
        {
            StopMovement();
            if (_isClient && wasTeleportedRecently)
                ForceSyncClientPositionWithServer();
            return;
        }
        if (!_isClient && _isEmbeddedBot)
            return;

        var state = CurrentState;
        state.Direction = _input.AttackAxis;
        state.Velocity = ChooseVelocity(state);
        _body.Velocity = state.Velocity;
        state.FrameIdx = frameIdx;
        state.Position = _body.Position;
        _resolver?.CorrectClientCurrentStates(state, _serverState);
        LastObstacleCollisionInfo = null;
    }

    /// <summary>Stops the player and moves the body back to the position in the state.</summary>
    public void StopMovement()
    {
        _body.ForceSetPosition(CurrentState.Position);
        _body.Velocity = Vector2.zero;
        CurrentState.Velocity = Vector2.zero;
    }

    public void ForceSyncClientPositionWithServer()
    {
        if (_isClient && _clientState is not null)
            _clientState.Position = _serverState.Position;
    }

    /// <summary>Moves the player to another position and discards the earlier predictions.</summary>
    public void ForceSetPosition(Vector2 position)
    {
        CurrentState.Position = position;
        _body.ForceSetPosition(CurrentState.Position);
        _body.Velocity = Vector2.zero;
        _resolver?.Reset();
    }

    public void OnStaticObjectCollided(CollisionInfo collisionInfo) => LastObstacleCollisionInfo = collisionInfo;

    public void Dispose() => _body.OnStaticObjectCollision -= OnStaticObjectCollided;

    private Vector2 ChooseVelocity(PlayerState state)
    {
        var walk = _input.WalkAxis;
        if (Mathf.Approximately(walk.SqrMagnitude(), 0f))
            return Vector2.zero;
        // The speed depends on the running direction of the previous step. Both sides rely on this delay.
        var speed = GetSpeed(state);
        state.IsForwardRun = Vector2.Dot(state.Direction, walk.normalized) >= 0f;
        return walk.normalized * speed;
    }

    private float GetSpeed(PlayerState state) =>
        state.IsForwardRun ? _moveSpeed : _moveSpeed * BaseDataFacade.Instance.PlayerDef.BackwardsSpeed;
}
