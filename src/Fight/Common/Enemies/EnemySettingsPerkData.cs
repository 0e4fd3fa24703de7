/*
 * Answers from the perk that summoned the enemy, asking it again on each call instead of copying
 * its numbers. Init stores the perk only after its checks have passed, and Clear drops it before
 * the object returns to the pool. While no perk is stored, the getters fall back to shared empty
 * definitions or zero, so the enemy still gets answers instead of an exception.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;

namespace Game.Common.Fight.SpawnSystem;

/// <summary>
/// The values of an enemy that a player's perk has summoned. If the enemy outlives its player, the perk is missing and the values are 0.
/// </summary>
public sealed class EnemySettingsPerkData : EnemySettingsDataBase
{
    /// <summary>
    /// Callers receive this very instance, which is shared by all data without a perk view, so it
    /// must not be modified.
    /// </summary>
    private static readonly EnemyViewDef NoView = new() { Name = "" };
    private static readonly PerkEnemySettings NoSettings = new();

    private BasePerk? _perk;

    private static ILogger Log => field ??= LogManager.GetLogger<EnemySettingsPerkData>();

    private PerkEnemySettings Settings => _perk?.PerkEnemySettings ?? NoSettings;

    public void Init(EnemySettingsInfo info, BasePerk? perk)
    {
        // Reset first, because the checks below can return early and a reused object would
        // otherwise answer with an earlier perk.
        _perk = null;
        if (info.SettingsSource != EnemySettingsSources.Perk)
        {
            Log.Error("Couldn't init perk enemy settings data from not perk settings");
            return;
        }
        if (perk is null)
        {
            Log.Error($"There is no perk for {info}");
            return;
        }
        // A different level is only logged. The perk is still used, and the values come from its
        // present state, not from the level in the descriptor.
        if (info.EnemyLevel != perk.PerkLevel)
            Log.Error("Incorrect perk lvl in source perk value against settings lvl");
        // A perk without enemy settings is treated as missing altogether, so health, speed and
        // damage become 0 as well.
        if (perk.PerkEnemySettings is null)
            Log.Error("There are no settings for enemy in PerkDef for current perk");
        else
            _perk = perk;
    }

    public void Clear() => _perk = null;

    public override EnemyViewDef GetEnemyViewDef() => _perk?.PerkEnemyViewDef ?? NoView;

    public override string GetName() => GetEnemyViewDef().Name;

    public override string[] GetPossibleSkinNames() => Settings.SkinNames ?? [];

    public override int GetMaxHealth() => _perk?.SpawnedEnemyMaxHealth ?? 0;

    public override float GetMaxSpeed() => _perk?.SpawnedEnemyMaxSpeed ?? 0f;

    public override int GetDamagePerHit() => _perk?.SpawnedEnemyDamagePerHit ?? 0;

    public override EnemyAttackType GetAttackType() => Settings.AttackType;

    public override float GetRange() => _perk?.SpawnedEnemyAttackRange ?? 0f;

    public override int GetAttackCooldown() => Settings.AttackCooldown;

    public override int GetAttackDelay() => Settings.AttackDelayMs;

    public override int GetAttackOnHitDelayMs() => Settings.AttackOnHitDelayMs;

    public override int GetLootTableDefId() => Settings.LootTableDefId;
}
