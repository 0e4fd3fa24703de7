/*
 * Connects the HUD's sticks with the input of the match in both directions. The setters hand raw
 * axes and states to the input entity, and the bindings in Rules bring back the values that the
 * entity holds. The setters don't touch the mirror's own properties, so a property may differ from
 * what was last set.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Fight.Input;

namespace KrobleView._Zaridoro.Facade.DI;

/// <summary>The input of the current player. The match drops what it can't accept at the moment.</summary>
public interface IRxUserInput : IRxEntity<InputManagerEntity, IRxUserInput>
{
    Vector2 WalkAxis { get; }

    Vector2 PerkAxis { get; }

    /// <summary>The axis of the weapon stick that is in use.</summary>
    Vector2 AttackAxis { get; }

    /// <summary>
    /// Tells which weapon stick AttackAxis and AttackAxisState refer to, as the main and the rage
    /// stick share these two properties.
    /// </summary>
    ActiveAttackAxis ActiveAttackAxis { get; }

    InputAxisState AttackAxisState { get; }

    InputAxisState PerkAxisState { get; }

    void SetWalkAxis(Vector2 walkAxis);

    void SetPerkAxis(Vector2 perkAxis);

    void SetMainAttackAxis(Vector2 attackAxis);

    void SetRageAttackAxis(Vector2 attackAxis);

    /// <summary>
    /// The parameter is the state of the perk stick, despite its name.
    /// </summary>
    void SetPerkAxisState(InputAxisState attackAxisState);

    void SetMainWeaponAxisState(InputAxisState attackAxisState);

    void SetRageWeaponAxisState(InputAxisState attackAxisState);
}

public sealed partial class RxUserInput(InputManagerEntity? input) : RxEntity<InputManagerEntity, IRxUserInput>(input), IRxUserInput
{
    [Observable] public partial Vector2 WalkAxis { get; private set; }

    [Observable] public partial Vector2 PerkAxis { get; private set; }

    [Observable] public partial Vector2 AttackAxis { get; private set; }

    [Observable] public partial ActiveAttackAxis ActiveAttackAxis { get; private set; }

    [Observable] public partial InputAxisState AttackAxisState { get; private set; }

    [Observable] public partial InputAxisState PerkAxisState { get; private set; }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(Entity).On(input => input.WalkAxis).BindToValue(value => WalkAxis = value);
        context.For(Entity).On(input => input.PerkAxis).BindToValue(value => PerkAxis = value);
        // One binding serves both weapon sticks: the entity decides which axis it reports, and the
        // mirror only copies it.
        context.For(Entity).On(input => input.AttackAxis).BindToValue(value => AttackAxis = value);
        context.For(Entity).On(input => input.ActiveAttackAxis).BindToValue(value => ActiveAttackAxis = value);
        context.For(Entity).On(input => input.AttackAxisState).BindToValue(value => AttackAxisState = value);
        context.For(Entity).On(input => input.PerkAxisState).BindToValue(value => PerkAxisState = value);
    }

    /// <summary>
    /// Without an entity the call does nothing, and the input is lost rather than stored for later.
    /// The other setters do the same.
    /// </summary>
    public void SetWalkAxis(Vector2 walkAxis) => Entity?.SetWalkRawAxis(walkAxis);

    public void SetPerkAxis(Vector2 perkAxis) => Entity?.SetPerkRawAxis(perkAxis);

    /// <summary>
    /// Main and rage input go to separate methods of the entity, so the caller has to pick the
    /// setter that matches the stick.
    /// </summary>
    public void SetMainAttackAxis(Vector2 attackAxis) => Entity?.SetMainWeaponRawAxis(attackAxis);

    public void SetRageAttackAxis(Vector2 attackAxis) => Entity?.SetRageWeaponRawAxis(attackAxis);

    public void SetPerkAxisState(InputAxisState attackAxisState) => Entity?.SetPerkAxisState(attackAxisState);

    /// <summary>
    /// Axis and state are sent by separate calls; setting one doesn't update the other here.
    /// </summary>
    public void SetMainWeaponAxisState(InputAxisState attackAxisState) => Entity?.SetMainWeaponAxisState(attackAxisState);

    public void SetRageWeaponAxisState(InputAxisState attackAxisState) => Entity?.SetRageWeaponAxisState(attackAxisState);
}
