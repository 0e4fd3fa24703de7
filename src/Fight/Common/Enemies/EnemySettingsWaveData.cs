/*
 * Computes an enemy's values from its subtype, the wave number and the raw enemy settings of the
 * match. Init has to succeed before a getter is called, since the getters use the subtype without
 * a null check. It looks the subtype up once, while values that depend on the wave are calculated
 * again on each call. Clear releases the references until the next Init.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;

namespace Game.Common.Fight.SpawnSystem;

/// <summary>The values of an enemy from the location's waves.</summary>
public sealed class EnemySettingsWaveData(MatchStaticParameters matchStaticParameters) : EnemySettingsDataBase
{
    private int _waveNumber;
    private EnemySettings _settings = null!;
    private EnemySubType _subType = null!;

    private static ILogger Log => field ??= LogManager.GetLogger<EnemySettingsWaveData>();

    public void Init(EnemySettingsInfo info)
    {
        if (info.SettingsSource != EnemySettingsSources.Wave)
        {
            Log.Error("Couldn't init wave enemy settings data from not wave settings");
            // Drops what an earlier Init stored, so that a reused object can't answer with the
            // values of another enemy.
            Clear();
            return;
        }
        var settings = matchStaticParameters.GetEnemySettings();
        // For this source, the level in the descriptor is the wave number.
        _waveNumber = info.EnemyLevel;
        _settings = settings.Raw;
        _subType = settings.GetEnemySubType(info.EnemySettingsGroupId, info.EnemySettingsSubGroupId);
    }

    /// <summary>
    /// The wave number may stay, because the next successful Init overwrites it before it is read.
    /// </summary>
    public void Clear()
    {
        _settings = null!;
        _subType = null!;
    }

    public override EnemyViewDef GetEnemyViewDef() => _subType.EnemyViewDef;

    public override string GetName() => _subType.Name;

    public override string[] GetPossibleSkinNames() => _subType.ViewSkinNames;

    /// <summary>
    /// The cast cuts off the fraction instead of rounding, so a calculated health of 12.9 becomes
    /// 12. GetDamagePerHit does the same.
    /// </summary>
    public override int GetMaxHealth() => (int)_subType.GetMaxHealth(_settings, _waveNumber);

    public override float GetMaxSpeed() => _subType.GetMaxSpeed(_settings, _waveNumber);

    public override int GetDamagePerHit() => (int)_subType.GetDamagePerHit(_settings, _waveNumber);

    public override EnemyAttackType GetAttackType() => _subType.SplashAttack ? EnemyAttackType.AoE : EnemyAttackType.Sector;

    public override float GetRange() => _subType.GetRange(_settings, _waveNumber);

    public override int GetAttackCooldown() => _subType.GetAttackCooldown(_settings, _waveNumber);

    public override int GetAttackDelay() => _subType.GetAttackDelay(_settings, _waveNumber);

    public override int GetAttackOnHitDelayMs() => _subType.AttackOnHitDelayMs;

    public override int GetLootTableDefId() => _subType.LootTableDefId;
}
