using Game.Common.Fight.StatsTracker;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Counters;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>Applies hits to enemies and settles what follows from them.</summary>
public sealed class EnemyFightController(
    EnemyAggressionController aggressionController, IGameEntityStatsTracker statsTracker, IGameActivityCounter activityCounter)
{
    public void Push(EnemyStateController enemy, Vector2 direction, float power, float deceleration) =>
        enemy.Throw(direction, power, deceleration);

    /// <param name="state">The enemy.</param>
    /// <param name="ownerId">The attacker.</param>
    /// <param name="damage">What the enemy's armour has left of it.</param>
    /// <param name="lifeSteal">Percent of the attacker's full health that a kill gives back.</param>
    public void Hit(EnemyStateController state, byte ownerId, int damage, float lifeSteal)
    {
        var enemy = state.SourceEnemy;
        if (!enemy.IsEnabled)
            return;
        var before = enemy.Health;
        var isKilled = state.SetHitDamage(damage) < 1 && before > 0;
        enemy.HitByNetId = ownerId;
        var attacker = enemy.FindPlayer(ownerId);
        statsTracker.Track(GameEntityStatType.HealthChange, enemy, attacker, -damage);
        activityCounter.CountDamageToZombie(attacker, enemy, damage);
        if (!isKilled)
        {
            aggressionController.SetNewTarget(enemy, attacker);
            return;
        }

        state.SetKilledByPlayer(ownerId);
        aggressionController.EnemyLoseTarget(enemy);
        activityCounter.CountZombieKilled(attacker, enemy);
        if (attacker is { IsEnabled: true } && lifeSteal > 0f && attacker.Health < attacker.MaxHealth)
            attacker.ImpactHealth((int)MathF.Ceiling(lifeSteal * 0.01f * attacker.MaxHealth), null);
    }
}
