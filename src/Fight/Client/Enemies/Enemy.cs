/*
 * Keeps an enemy's replicated state and derives from it what other client code reads. A change of
 * SyncedKinematicsPv is unpacked into Position and Velocity, and SettingsData fetches the settings
 * once the descriptor is known and then keeps them. The objects are pooled, so OnReturningToGame
 * and OnReturningToPool reset state between two uses, and the latter also hands the settings back
 * to their provider.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Protocol.SyncOptimizations;

namespace Game.Client.Fight.Actors.Enemies;

/// <summary>The client's replica of an enemy. All behaviour is on the server.</summary>
[ClientSyncedEntity(EntityTypeCode.Enemy)]
public partial class Enemy : BaseActorZaridoroGameNode, ICapabilitiesHolder, IEnemy, IUniversalImpactApi
{
    private EnemySettingsDataProviderEntity? _settingsDataProvider;
    /// <summary>
    /// Borrowed from the provider by SettingsData. While the descriptor is still default the result
    /// is null and isn't kept, so the next read tries again.
    /// </summary>
    private IEnemySettingsData? _settingsData;

    [Sync] public partial StatusEffectHolderBase? StatusEffectHolderBase { get; set; }

    [Sync] public partial Capabilities CurrentCapabilities { get; set; }

    [Sync] public partial EnemyState State { get; set; }

    [Sync] public partial SyncedKinematicsPv SyncedKinematicsPv { get; set; }

    [Sync] public partial int Health { get; set; }

    [Sync] public partial bool HasTarget { get; set; }

    /// <summary>Whether the enemy was killed while it was thrown through the air. It dies when it lands.</summary>
    [Sync] public partial bool DyingFromThrow { get; set; }

    [Sync] public partial Signal AttackPerformed { get; private set; }

    [Sync] public partial Signal CounterAttackPerformed { get; private set; }

    [Sync] public partial Signal DamageReceived { get; private set; }

    [Sync] public partial byte KilledByNetId { get; set; } = NetPlayerManager.UndefinedNetPlayerId;

    [Sync] public partial EnemySettingsInfo EnemyDescriptor { get; set; }

    public Vector2 Velocity { get; private set; }

    public override Vector2 Position { get; set; }

    /// <summary>
    /// False already in the Dying state, even if IsDead isn't set yet.
    /// </summary>
    public virtual bool CanReceiveDamage => !IsDead && State != EnemyState.Dying;

    /// <summary>The enemy's settings. Null until the server has sent the descriptor.</summary>
    public IEnemySettingsData? SettingsData => _settingsData ??=
        EnemyDescriptor == default ? null : SettingsDataProvider.GetEnemySettingsData(EnemyDescriptor);

    /// <summary>
    /// Single throws unless exactly one provider exists.
    /// </summary>
    private EnemySettingsDataProviderEntity SettingsDataProvider =>
        _settingsDataProvider ??= this.GetAll<EnemySettingsDataProviderEntity>().Single();

    ActorType IUniversalImpactApi.ActorType => ActorType.Enemy;

    float IUniversalImpactApi.Radius => SettingsData?.GetRadius() ?? 0f;

    public override void OnReturningToGame()
    {
        CurrentCapabilities = Capabilities.EnemyCapabilitySet;
        HasTarget = false;
        DyingFromThrow = false;
    }

    public override void OnReturningToPool()
    {
        KilledByNetId = NetPlayerManager.UndefinedNetPlayerId;
        EnemyDescriptor = default;
        // Checks the field, not SettingsData, because the settings were borrowed only if someone
        // read that property.
        if (_settingsData is not null)
            SettingsDataProvider.ReturnEnemySettingsData(_settingsData);
        // Without this, ??= would give the next enemy that reuses this object the settings of the
        // previous one.
        _settingsData = null;
    }

    void IUniversalImpactApi.Impact(IImpactData data) => throw new NotImplementedException("Should never be called.");

    partial void OnSyncedKinematicsPvChanged(SyncedKinematicsPv value) => (Position, Velocity) = value.ToVectors();
}
