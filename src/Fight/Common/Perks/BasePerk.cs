/*
 * Describes a player's perk and computes its numbers. The synced id and level choose the
 * definition from which AttributeSet is built on first use; Value and IntValue read the duration,
 * cooldown, radius and spawn numbers from it. Looks and aiming come straight from the definitions
 * instead. Reload starts the cooldown timer and IsReloading asks it. Derived classes supply the
 * components and auto-aim filters and may override the lifetime hooks, which do nothing here.
 */
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.AttributeSystem;

namespace Game.Common.Fight.PerkSystem;

public interface IPlayerPerkEntity : IEntity
{
    int Id { get; }

    int PerkDefId { get; }

    int Level { get; }

    int Duration { get; }

    float Radius { get; }

    float Distance { get; }

    float ReagrRadius { get; }

    int AimingAngle { get; }

    int SpawnedEnemyMaxHealth { get; }

    int SpawnedEnemyDamagePerHit { get; }

    float SpawnedEnemyMaxSpeed { get; }

    float SpawnedEnemyAttackRange { get; }

    int SpawnedEnemyDelayMs { get; }

    int PerkBoostId { get; }

    int AnimationTicks { get; }

    string IconName { get; }

    string? FlyingEffectColor { get; }

    AimingType AimingType { get; }

    IPerkComponent[] PerkComponents { get; }

    IPerkAutoAimFilter[] PerkAutoAimFilters { get; }

    bool IsReloading();

    void Reset();

    void Reload();
}

/// <summary>A player's active ability.</summary>
public abstract partial class BasePerk : Entity, IPlayerPerkEntity, IManagedLifetime
{
    private const int SpawnDelayStepMs = 100;

    /// <summary>
    /// The types with which the set is built. Those read through Value and IntValue below are all
    /// listed here, so add the type of a new property too.
    /// </summary>
    private static readonly AttributeType[] PerkAttributeTypes =
    [
        AttributeType.PerkDuration,
        AttributeType.PerkCooldown,
        AttributeType.PerkRadius,
        AttributeType.PerkDistance,
        AttributeType.PerkReaggrRadius,
        AttributeType.PerkSpawnMaxHealth,
        AttributeType.PerkSpawnDamagePerHit,
        AttributeType.PerkSpawnMaxSpeed,
        AttributeType.PerkSpawnAttackRange,
        AttributeType.PerkSpawnDelay,
        AttributeType.PerkBoostId,
    ];

    /// <summary>
    /// Caches the set built from the two named properties. It stays null while the definition is
    /// unknown, so the next read tries again.
    /// </summary>
    [Reads(nameof(PerkDefId), nameof(PerkLevel))] private AttributeSet? _attributeSet;

    [Sync] public partial int PerkDefId { get; set; }

    [Sync] public partial int PerkSkinDefId { get; set; }

    [Sync] public partial int PerkLevel { get; set; }

    [Sync] public partial FightTickTimer CooldownTickTimer { get; set; }

    /// <summary>Always 0, because a player has only one perk.</summary>
    public int Id => 0;

    public int Level => PerkLevel;

    public int Duration => IntValue(AttributeType.PerkDuration);

    /// <summary>The cooldown in ticks.</summary>
    public int Cooldown => IntValue(AttributeType.PerkCooldown);

    public float Radius => Value(AttributeType.PerkRadius);

    public float Distance => Value(AttributeType.PerkDistance);

    public float ReagrRadius => Value(AttributeType.PerkReaggrRadius);

    public int AimingAngle => PerkDef.PerkAimingAngle;

    public int SpawnedEnemyMaxHealth => IntValue(AttributeType.PerkSpawnMaxHealth);

    public int SpawnedEnemyDamagePerHit => IntValue(AttributeType.PerkSpawnDamagePerHit);

    public float SpawnedEnemyMaxSpeed => Value(AttributeType.PerkSpawnMaxSpeed);

    public float SpawnedEnemyAttackRange => Value(AttributeType.PerkSpawnAttackRange);

    /// <summary>
    /// The attribute counts steps of 100 ms: a value of 5 gives 500.
    /// </summary>
    public int SpawnedEnemyDelayMs => IntValue(AttributeType.PerkSpawnDelay) * SpawnDelayStepMs;

    public int PerkBoostId => IntValue(AttributeType.PerkBoostId);

    public int AnimationTicks => PerkDef.AnimationTicks;

    public string IconName => PerkDef.GetIconName(false);

    public string? FlyingEffectColor => PerkSkinDef.FlyingEffectColor;

    public AimingType AimingType => PerkDef.AimingType;

    public abstract IPerkComponent[] PerkComponents { get; set; }

    public abstract IPerkAutoAimFilter[] PerkAutoAimFilters { get; set; }

    /// <summary>
    /// Unlike AttributeSet, this lookup has no fallback for an unknown id, so PerkDefId has to be
    /// set before the aiming, animation or icon is read.
    /// </summary>
    public PerkDef PerkDef => BaseDataFacade.Instance.PerkDefs[PerkDefId];

    public PerkSkinDef PerkSkinDef => BaseDataFacade.Instance.PerkSkinDefs[PerkSkinDefId];

    public PerkEnemySettings? PerkEnemySettings => PerkDef.EnemySettings;

    /// <summary>
    /// Only for perks whose definition has enemy settings; without them this throws a
    /// NullReferenceException.
    /// </summary>
    public EnemyViewDef PerkEnemyViewDef => BaseDataFacade.Instance.EnemyViewDefs[PerkEnemySettings!.PerkEnemyViewId];

    /// <summary>The attributes, created on first use. Null as long as the definition is unknown.</summary>
    public AttributeSet? AttributeSet => _attributeSet ??= BaseDataFacade.Instance.PerkDefs.TryGetValue(PerkDefId, out var perkDef)
        ? AttributeSet.For(perkDef, PerkAttributeTypes, PerkLevel)
        : null;

    public virtual bool IsReloading() => CooldownTickTimer is { IsInProgress: true };

    public virtual void Reset()
    {
    }

    /// <summary>
    /// The length is the cooldown at this moment, or 0 ticks while the definition is unknown.
    /// </summary>
    public virtual void Reload() => CooldownTickTimer.Start(Cooldown);

    public virtual void OnStart()
    {
    }

    public virtual void OnFinish()
    {
    }

    /// <summary>
    /// Gives 0 instead of failing while there is no attribute set, so the numbers can be read
    /// before the definition is known.
    /// </summary>
    private float Value(AttributeType type) => AttributeSet?.GetCurrentValue(type) ?? 0f;

    private int IntValue(AttributeType type) => AttributeSet?.GetCurrentIntValue(type) ?? 0;
}
