/*
 * Provides a test enemy whose walking, speed and health refill are switched by commands. The
 * commands only set fields; Step reads them after the base update and replaces the velocity chosen
 * there.
 */
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.MatchLogic.Actors.TestMapOnlyActors;

/// <summary>An enemy that developers control with commands.</summary>
public interface IRemoteMoveSetEnemy : IEntity
{
    void StartMove();

    void StopMove();

    void Speedup();

    void SlowDown();

    void StartGodMod();
}

/// <summary>An enemy that walks to and fro on command, for testing weapons.</summary>
[EnemyKind(EnemyBehaviorTypes.FatEnemyForTests)]
[ServerSyncedEntity(EntityTypeCode.FatEnemyForTests)]
public sealed partial class FatEnemyForTests : FatEnemy, IRemoteMoveSetEnemy
{
    private const float WalkDistance = 4f;

    private float _walkSpeed;
    private float _speedChangeStep;
    private bool _isWalkAllowed;
    private bool _isWalkToRight;
    private bool _isGodMod;
    private Vector2 _spawnPoint;

    public void StartMove() => _isWalkAllowed = true;

    public void StopMove() => _isWalkAllowed = false;

    public void Speedup() => _walkSpeed += _speedChangeStep;

    public void SlowDown() => _walkSpeed -= _speedChangeStep;

    public void StartGodMod() => _isGodMod = true;

    public override void OnStart()
    {
        base.OnStart();
        // Speed and step both start at half the maximum, so one Speedup gives full speed and one
        // SlowDown gives zero.
        _speedChangeStep = _walkSpeed = 0.5f * SettingsData.GetMaxSpeed();
    }

    public override void OnReturningToGame()
    {
        base.OnReturningToGame();
        _isGodMod = false;
        _spawnPoint = Position;
    }

    public override void Step()
    {
        base.Step();
        if (IsDead)
            return;
        // Health is refilled once per tick. Damage itself is not blocked.
        if (_isGodMod)
            Health = SettingsData.GetMaxHealth();
        // The throw sets its own velocity in the base method, which must not be replaced.
        if (State == EnemyState.Throwing)
            return;
        if (!_isWalkAllowed || CannotAct || Weapon!.IsAttackInProgress)
        {
            SetVelocity(Vector2.zero);
            return;
        }
        // Distance to the left of the spawn point. With a spawn at x = 10 the enemy walks left
        // until x = 6, where this is 4, then right until x = 10, where it is 0. In between, the
        // stored flag keeps the direction.
        var left = _spawnPoint.x - Position.x;
        _isWalkToRight = left >= WalkDistance || (_isWalkToRight && left > 0f);
        SetVelocity((_isWalkToRight ? Vector2.right : Vector2.left) * _walkSpeed);
    }
}
