using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Definitions.Models.Level;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Enemies;

[ProtoRecord]
public partial class EnemySubType
{
    public int Id;
    public string Name;

    /// <summary>
    /// Relative to the other sub-types of the type. With MultiWave, it is the share of the enemies, and at least one of each comes, even with 0.
    /// If not, it is the chance that all enemies of the type in a wave are of this sub-type.
    /// </summary>
    [Range(0, 10000)] public int Weight;

    /// <summary>The look and the body. The Name of the EnemyViewDef also decides how the enemy behaves.</summary>
    public int EnemyViewDefId;

    /// <summary>The skins of the figure, of which each enemy gets one at random. If empty, it is the first that isn't called "default".</summary>
    public string[] ViewSkinNames = [];

    /// <summary>Factors for the BasicEnemyStats of the location. Those for health, speed, cooldown and range must be above 0.</summary>
    public BasicEnemyStatsMultipliers StatsMultipliers;

    /// <summary>The loot that the enemy drops when it dies, from PickupTableDefs.</summary>
    public int LootTableDefId;

    /// <summary>Whether an attack hits every player in range, on all sides, instead of only the nearest one in front.</summary>
    public bool SplashAttack;

    /// <summary>Not used.</summary>
    public bool AttackOnHit;

    /// <summary>Not used.</summary>
    public int AttackOnHitDelayMs;

    public EnemyViewDef EnemyViewDef => BaseDataFacade.Instance.EnemyViewDefs[EnemyViewDefId];

    /// <summary>Returns the factor of a wave. Waves start at 1.</summary>
    public float GetWaveMultiplier(EnemySettings enemySettings, int waveNumber) =>
        enemySettings.WaveMultipliers is { Count: > 0 } multipliers
            ? multipliers[Mathf.Clamp(waveNumber, 1, multipliers.Count) - 1]
            : 1f;

    public float GetMaxHealth(EnemySettings enemySettings, int waveNumber) =>
        enemySettings.BasicEnemyStats.MaxHealth * StatsMultipliers.MaxHealthMultiplier * GetWaveMultiplier(enemySettings, waveNumber);

    public float GetMaxSpeed(EnemySettings enemySettings, int waveNumber) =>
        enemySettings.BasicEnemyStats.MaxSpeed * StatsMultipliers.MaxSpeedMultiplier * GetWaveMultiplier(enemySettings, waveNumber);

    public float GetDamagePerHit(EnemySettings enemySettings, int waveNumber) =>
        enemySettings.BasicEnemyStats.DamagePerHit * StatsMultipliers.DamagePerHitMultiplier * GetWaveMultiplier(enemySettings, waveNumber);

    public int GetAttackCooldown(EnemySettings enemySettings, int waveNumber) =>
        Shorten(enemySettings.BasicEnemyStats.AttackCooldownMs, StatsMultipliers.AttackCooldownMultiplier);

    public int GetAttackDelay(EnemySettings enemySettings, int waveNumber) =>
        Shorten(enemySettings.BasicEnemyStats.AttackDelayMs, StatsMultipliers.AttackDelayMultiplier);

    public float GetRange(EnemySettings enemySettings, int waveNumber) =>
        enemySettings.BasicEnemyStats.Range * StatsMultipliers.RangeMultiplier;

    public override string ToString() => Name;

    public string FormatStatsString(EnemySettings enemySettings, int waveNumber) =>
        $"{this} MaxHealth: {GetMaxHealth(enemySettings, waveNumber)} Speed: {GetMaxSpeed(enemySettings, waveNumber)}"
        + $" Damage: {GetDamagePerHit(enemySettings, waveNumber)} AttackDelay: {GetAttackCooldown(enemySettings, waveNumber)},"
        + $" Range: {GetRange(enemySettings, waveNumber)}";

    private static int Shorten(int milliseconds, float multiplier) =>
        Mathf.Approximately(multiplier, 0f) ? 0 : (int)(milliseconds / multiplier);
}
