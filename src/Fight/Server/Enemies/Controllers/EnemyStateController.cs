using Game.Server.Fight.Actors.Enemies;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>Applies the effects of hits to one enemy: damage, flight and death.</summary>
public sealed class EnemyStateController(Enemy enemy)
{
    private const float MinThrowingForce = 0.1f;

    /// <summary>Raised after each hit, when the health has been reduced.</summary>
    public event Action? OnHit;

    public Enemy SourceEnemy => enemy;

    public bool IsThrowing { get; private set; }

    public Vector2 ThrowingForce { get; set; }

    public float ThrowingDecelerationVelocity { get; private set; }

    /// <summary>Throws the enemy, unless the force is too small, or the enemy is already flying or can't act.</summary>
    public void Throw(Vector2 direction, float force, float deceleration)
    {
        if (Mathf.Abs(force) <= MinThrowingForce || IsThrowing || enemy.CannotAct)
            return;
        ThrowingForce = direction * force;
        ThrowingDecelerationVelocity = deceleration;
        IsThrowing = true;
    }

    /// <summary>Advances the flight by one tick, and returns the force before it.</summary>
    public Vector2 ThrowOn()
    {
        var force = ThrowingForce;
        ThrowingForce *= ThrowingDecelerationVelocity;
        IsThrowing = ThrowingForce.magnitude > MinThrowingForce;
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
