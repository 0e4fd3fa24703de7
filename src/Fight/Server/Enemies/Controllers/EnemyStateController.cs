using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>What hits do to one enemy: its health, its flight and its death.</summary>
public sealed class EnemyStateController(Enemy enemy)
{
    private const float LeastThrowingForce = 0.1f;

    /// <summary>Raised after every hit that has been taken from the health.</summary>
    public event Action? OnHit;

    public Enemy SourceEnemy => enemy;

    public bool IsThrowing { get; private set; }

    public Vector2 ThrowingForce { get; set; }

    public float ThrowingDecelerationVelocity { get; private set; }

    /// <summary>Takes effect on whoever stands on its feet.</summary>
    public void Throw(Vector2 direction, float force, float deceleration)
    {
        if (Mathf.Abs(force) <= LeastThrowingForce || IsThrowing || enemy.CannotAct)
            return;
        ThrowingForce = direction * force;
        ThrowingDecelerationVelocity = deceleration;
        IsThrowing = true;
    }

    /// <summary>One tick of the flight.</summary>
    public Vector2 ThrowOn()
    {
        var force = ThrowingForce;
        ThrowingForce *= ThrowingDecelerationVelocity;
        IsThrowing = ThrowingForce.magnitude > LeastThrowingForce;
        return force;
    }

    public int SetHitDamage(int damage)
    {
        enemy.Health = Math.Max(0, enemy.Health - damage);
        OnHit?.Invoke();
        return enemy.Health;
    }

    public void SetKilledByPlayer(byte netId)
    {
        enemy.KilledByNetId = netId;
        enemy.StopAttacks();
        if (IsThrowing)
            enemy.DyingFromThrow = true;
        else
            enemy.StartDieEnemy();
    }

    public void Reset()
    {
        IsThrowing = false;
        ThrowingForce = Vector2.zero;
    }
}
