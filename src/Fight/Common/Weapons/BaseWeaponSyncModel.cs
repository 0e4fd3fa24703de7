using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.AttributeSystem;

namespace Game.Common.Fight.WeaponSystem;

/// <summary>The replicated state and the attributes of a weapon.</summary>
public abstract partial class BaseWeaponSyncModel : Entity
{
    private static readonly AttributeType[] WeaponAttributeTypes =
        [.. Enum.GetValues<AttributeType>().Where(static type => type <= AttributeType.WeaponRageEnergyForActivation)];

    private AttributeSet? _attributeSet;
    private int? _weaponLevel;

    [Sync] public virtual partial PlayerCommon? Player { get; set; }

    [Sync] public virtual partial BattleProfileCommon? Profile { get; set; }

    [Sync] public virtual partial WeaponServerStates CurrentServerState { get; set; }

    /// <summary>The aim of the current attack.</summary>
    [Sync] public virtual partial Vector2 AttackVector { get; set; }

    [Sync] public virtual partial int WeaponDefId { get; set; }

    [Sync] public virtual partial int WeaponSkinDefId { get; set; }

    /// <summary>The level. It isn't replicated, because a weapon has the level of its owner.</summary>
    public int WeaponLevel
    {
        get => _weaponLevel ?? Profile?.Info?.Level ?? 0;
        set => _weaponLevel = value;
    }

    /// <summary>The range that is used for aiming and by views.</summary>
    public abstract float Range { get; }

    /// <summary>Whether a new attack can be queued.</summary>
    public abstract bool IsReadyToNextShoot { get; }

    public WeaponDef WeaponDef => BaseDataFacade.Instance.WeaponDefs[WeaponDefId];

    public WeaponSkinDef WeaponSkinDef => BaseDataFacade.Instance.WeaponSkinDefs[WeaponSkinDefId];

    public int Damage => RoundedValue(AttributeType.WeaponDamage);

    /// <summary>The delay after each single shot of an attack, in ticks.</summary>
    public int ShootDelay => IntValue(AttributeType.WeaponShootDelay);

    public float ShootAngel => Value(AttributeType.WeaponShootScatter);

    public float ShootDistance => Value(AttributeType.WeaponShootDistance);

    /// <summary>The delay while aiming, in ticks.</summary>
    public int AimDelay => IntValue(AttributeType.WeaponAimDelay);

    /// <summary>The delay between the shots of a burst, in ticks.</summary>
    public int BurstDelay => IntValue(AttributeType.WeaponBurstDelay);

    public int BurstCount => IntValue(AttributeType.WeaponBurstCount);

    public float AoeSize => IntValue(AttributeType.WeaponAoeSize);

    public float LifeSteal => IntValue(AttributeType.WeaponLifeSteal);

    /// <summary>
    /// The attributes, created on first use. Null as long as the definition or the level is unknown. Match rules can modify them.
    /// </summary>
    public AttributeSet? AttributeSet => _attributeSet ??= CreateAttributeSet();

    protected float Value(AttributeType type) => AttributeSet?.GetCurrentValue(type) ?? 0f;

    protected int IntValue(AttributeType type) => AttributeSet?.GetCurrentIntValue(type) ?? 0;

    /// <summary>Returns a rounded value. Used for damage, because truncation would lose a bonus of 10% on a small value.</summary>
    protected int RoundedValue(AttributeType type) => (int)MathF.Round(Value(type), MidpointRounding.AwayFromZero);

    private AttributeSet? CreateAttributeSet()
    {
        var isLevelKnown = _weaponLevel is not null || Profile?.Info is not null;
        return isLevelKnown && BaseDataFacade.Instance.WeaponDefs.TryGetValue(WeaponDefId, out var weaponDef)
            ? AttributeSet.For(weaponDef, WeaponAttributeTypes, WeaponLevel)
            : null;
    }
}
