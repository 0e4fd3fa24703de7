/*
 * Mirrors a perk, a rage model, a weapon and a status effect of the match as objects that the HUD
 * can read. Each class takes its source entity in the constructor, and its Rules method binds
 * values selected from that entity to the mirror's own properties, so these hold their defaults
 * until Rules has run. Ids of perks, perk skins and weapons are turned into definitions through
 * BaseDataFacade on the way. The entity may be null, and several bindings supply a fallback for
 * that case.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities;
using Game.Common.Fight.PerkSystem;
using Game.Common.Fight.PvpCore;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Common.Fight.WeaponSystem;

namespace KrobleView._Zaridoro.Facade.DI;

public interface IRxPerk : IRxEntity<BasePerk, IRxPerk>
{
    /// <summary>The progress of the cooldown. It exceeds 1 when the perk is ready.</summary>
    float CooldownProgress { get; }

    bool IsCooldownInProgress { get; }

    float Radius { get; }

    float Distance { get; }

    PerkDef? PerkDef { get; }

    PerkSkinDef? PerkSkinDef { get; }
}

public sealed partial class RxPerk(BasePerk? perk) : RxEntity<BasePerk, IRxPerk>(perk), IRxPerk
{
    [Observable] public partial float CooldownProgress { get; private set; }

    [Observable] public partial bool IsCooldownInProgress { get; private set; }

    [Observable] public partial float Radius { get; private set; }

    [Observable] public partial float Distance { get; private set; }

    [Observable] public partial PerkDef? PerkDef { get; private set; }

    [Observable] public partial PerkSkinDef? PerkSkinDef { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // Read once per call of Rules and captured by the callbacks below, so later changes of an
        // id are looked up in this same object.
        var definitions = BaseDataFacade.Instance;
        context.For(Entity).On(perk => perk.CooldownTickTimer.Progress).BindToValue(value => CooldownProgress = value);
        context.For(Entity).On(perk => perk.CooldownTickTimer.IsInProgress).BindToValue(value => IsCooldownInProgress = value);
        context.For(Entity).On(perk => perk.Radius).BindToValue(value => Radius = value);
        context.For(Entity).On(perk => perk.Distance).BindToValue(value => Distance = value);
        // Without an entity the id isn't looked up: PerkDef becomes the first definition, or null
        // if there are none.
        context.For(Entity).On(perk => perk.PerkDefId).BindToValue(
            id => PerkDef = Entity is null ? definitions.PerkDefs.Values.FirstOrDefault() : definitions.PerkDefs[id]);
        context.For(Entity).On(perk => perk.PerkSkinDefId).BindToValue(id =>
        {
            // Unlike PerkDef, the skin has no fallback. Without an entity it keeps its value,
            // which is null at first, so readers have to handle null.
            if (Entity is not null)
                PerkSkinDef = definitions.PerkSkinDefs[id];
        });
    }
}

public interface IRxRage : IRxEntity<IRageModel, IRxRage>
{
    int CurrentEnergyCount { get; }

    int MaxEnergyCount { get; }
}

public sealed partial class RxRage(IRageModel? rage) : RxEntity<IRageModel, IRxRage>(rage), IRxRage
{
    [Observable] public partial int CurrentEnergyCount { get; private set; }

    [Observable] public partial int MaxEnergyCount { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(rage => rage.CurrentEnergyCount).BindToValue(value => CurrentEnergyCount = value);
        // Without a rage model the maximum is 1. As the current count starts at 0, a fill ratio is
        // then 0 / 1 = 0 and never a division by zero.
        context.For(Entity).On(rage => rage == null ? 1 : rage.MaxEnergyCount).BindToValue(value => MaxEnergyCount = value);
    }
}

public interface IRxWeapon : IRxEntity<BaseWeaponSyncModel, IRxWeapon>
{
    WeaponDef? WeaponDef { get; }
}

public sealed partial class RxWeapon(BaseWeaponSyncModel? weapon)
    : RxEntity<BaseWeaponSyncModel, IRxWeapon>(weapon), IRxWeapon, IClientPostUpdatable
{
    [Observable] public partial WeaponDef? WeaponDef { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        var weapons = BaseDataFacade.Instance.WeaponDefs;
        // The same rule as for perks: without an entity the id is ignored and the first weapon
        // definition is used, or null if there are none.
        context.For(Entity).On(weapon => weapon.WeaponDefId).BindToValue(
            id => WeaponDef = Entity is null ? weapons.Values.FirstOrDefault() : weapons[id]);
    }

    public void ClientPostUpdate()
    {
    }
}

public interface IRxStatusEffect : IRxEntity<IBaseStatusEffect, IRxStatusEffect>
{
    int OwnerPlayerId { get; }

    StatusEffectType StatusEffectType { get; }
}

/// <summary>The properties of this mirror don't notify of changes.</summary>
public sealed class RxStatusEffect(IBaseStatusEffect? effect) : RxEntity<IBaseStatusEffect, IRxStatusEffect>(effect), IRxStatusEffect
{
    public int OwnerPlayerId { get; private set; }

    public StatusEffectType StatusEffectType { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        // The owner is taken from the effect's InitiatorId. Without an effect it is the undefined
        // player id, not 0.
        context.For(Entity).On(effect => effect == null ? NetPlayerManager.UndefinedNetPlayerId : effect.InitiatorId)
            .BindToValue(value => OwnerPlayerId = value);
        // Shield is also the result without an effect, so check Entity before concluding that a
        // shield is there.
        context.For(Entity).On(effect => effect == null ? StatusEffectType.Shield : effect.StatusEffectType)
            .BindToValue(value => StatusEffectType = value);
    }
}
