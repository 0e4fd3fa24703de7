/*
 * Defines what can be asked about an enemy and derives the size and attack timing from its view.
 * Subclasses supply the view, the cooldown and the other values that depend on the source. The
 * base class calls these getters anew each time, so its results follow whatever the subclass
 * currently holds, and they need a subclass that has been initialised.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Level;

namespace Game.Common.Fight.SpawnSystem;

/// <summary>The values of one enemy. Times are in milliseconds, but <see cref="SecondaryAttackAnimationDuration"/> is in ticks.</summary>
public interface IEnemySettingsData
{
    EnemyViewDef GetEnemyViewDef();

    string GetName();

    string[] GetPossibleSkinNames();

    int GetMaxHealth();

    float GetMaxSpeed();

    int GetDamagePerHit();

    EnemyAttackType GetAttackType();

    float GetRange();

    Vector2 GetScale();

    float GetRadius();

    int GetAttackCooldown();

    int GetAttackDelay();

    int GetAttackAnimationDurationMs();

    int GetHitDelayMs();

    int SecondaryAttackAnimationDuration();

    int GetAttackOnHitDelayMs();

    int GetLootTableDefId();
}

/// <summary>Implements the values that depend on the enemy's view, wherever the others come from.</summary>
public abstract class EnemySettingsDataBase : IEnemySettingsData
{
    public abstract EnemyViewDef GetEnemyViewDef();

    public abstract string GetName();

    public abstract string[] GetPossibleSkinNames();

    public abstract int GetMaxHealth();

    public abstract float GetMaxSpeed();

    public abstract int GetDamagePerHit();

    public abstract EnemyAttackType GetAttackType();

    public abstract float GetRange();

    public Vector2 GetScale() => new(GetEnemyViewDef().Scale, GetEnemyViewDef().Scale);

    /// <summary>
    /// The collider grows with the view: a radius of 0.5 at scale 2 gives 1.
    /// </summary>
    public float GetRadius() => GetEnemyViewDef().ColliderRadius * GetEnemyViewDef().Scale;

    public abstract int GetAttackCooldown();

    public abstract int GetAttackDelay();

    /// <summary>
    /// Capped so that the animation never lasts longer than the cooldown: 800 ms with a cooldown of
    /// 500 ms gives 500.
    /// </summary>
    public int GetAttackAnimationDurationMs() => Math.Min(GetEnemyViewDef().AttackAnimationDurationMs, GetAttackCooldown());

    /// <summary>
    /// Uses the capped duration, so the hit stays at the same point of a shortened animation: ratio
    /// 0.5 of 500 ms gives 250.
    /// </summary>
    public int GetHitDelayMs() => (int)(GetEnemyViewDef().HitDelayRatio * GetAttackAnimationDurationMs());

    public int SecondaryAttackAnimationDuration() => GetEnemyViewDef().SecondaryAttackAnimationDuration;

    public abstract int GetAttackOnHitDelayMs();

    public abstract int GetLootTableDefId();
}
