using Game.Common.Fight.StatsTracker;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Counters;

namespace Game.Server.Fight.SpawnSystem.Enemies.EnemyControllers;

/// <summary>Applies hits to enemies and handles the consequences.</summary>
public sealed class EnemyFightController(
    EnemyAggressionController aggressionController, IGameEntityStatsTracker statsTracker, IGameActivityCounter activityCounter)
{
    public void Push(EnemyStateController enemy, Vector2 direction, float power, float deceleration) =>
        enemy.Throw(direction, power, deceleration);

    /// <param name="ownerId">The net id of the attacker.</param>
    /// <param name="damage">The damage, already reduced by the enemy's armour.</param>
    /// <param name="lifeSteal">The health that the attacker regains for a kill, in percent of their maximum.</param>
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
