/*
 * Hands out pooled objects that give the values of an enemy, picked by the source named in its
 * descriptor. A caller rents one with GetEnemySettingsData, reads the values, and gives it back
 * through ReturnEnemySettingsData. Wave and perk data have separate stacks, so an object is reused
 * only for the source it was built for. An object is cleared before it is pushed and initialised
 * again when it is popped.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;

namespace Game.Common.Fight.SpawnSystem;

public interface IEnemySettingsDataProviderEntity : IEntity
{
    IEnemySettingsData? GetEnemySettingsData(EnemySettingsInfo info);

    /// <summary>Returns the data to the pool. The caller must not use it afterwards.</summary>
    void ReturnEnemySettingsData(IEnemySettingsData? data);
}

/// <summary>Looks up the values of enemies by their descriptor. The returned objects are pooled.</summary>
[ServerSyncedEntity(EntityTypeCode.EnemySettingsDataProvider)]
[ClientSyncedEntity(EntityTypeCode.EnemySettingsDataProvider)]
public sealed partial class EnemySettingsDataProviderEntity : Entity, ISingleton, IEnemySettingsDataProviderEntity
{
    private readonly Stack<EnemySettingsPerkData> _freePerkData = new();
    private readonly Stack<EnemySettingsWaveData> _freeWaveData = new();

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<EnemySettingsDataProviderEntity>();

    public IEnemySettingsData? GetEnemySettingsData(EnemySettingsInfo info)
    {
        switch (info.SettingsSource)
        {
            case EnemySettingsSources.Wave:
                // The constructor stores MatchStaticParameters and Init reads from it, so the
                // property has to be set before the first wave request. A reused object keeps the
                // reference it was built with.
                var waveData = _freeWaveData.TryPop(out var freeWaveData) ? freeWaveData : new EnemySettingsWaveData(MatchStaticParameters);
                waveData.Init(info);
                return waveData;
            case EnemySettingsSources.Perk:
                var perkData = _freePerkData.TryPop(out var freePerkData) ? freePerkData : new EnemySettingsPerkData();
                perkData.Init(info, FindPerk(info));
                return perkData;
            default:
                Log.Error($"There are no known settings data to SettingsSource - {info.SettingsSource}");
                return null;
        }
    }

    public void ReturnEnemySettingsData(IEnemySettingsData? data)
    {
        // Null matches no case and is ignored, so the null of an unknown source can be passed back
        // as it is. Return each object only once: a second push would let two later callers share
        // it.
        switch (data)
        {
            case EnemySettingsWaveData waveData:
                waveData.Clear();
                _freeWaveData.Push(waveData);
                break;
            case EnemySettingsPerkData perkData:
                perkData.Clear();
                _freePerkData.Push(perkData);
                break;
        }
    }

    /// <summary>
    /// For example, group 12 and subgroup 40 mean the perk with Id 40 of the player whose EntityId
    /// is 12. The level plays no part in the search; Init of the perk data compares it afterwards.
    /// </summary>
    private BasePerk? FindPerk(EnemySettingsInfo info)
    {
        foreach (var player in this.GetAll<PlayerCommon>())
        {
            if (player.EntityId != info.EnemySettingsGroupId || player.ProfileCommon is not { } profile)
                continue;
            foreach (var perk in profile.Perks)
            {
                if (perk.Id == info.EnemySettingsSubGroupId)
                    return perk;
            }
        }
        return null;
    }
}
