namespace Game.Common.Fight.Input;

/// <summary>Sticks with which one kind of main shots, or both, can be forbidden. The rage weapon always obeys.</summary>
public sealed class InputManagerTutorialEntity : InputManagerEntity
{
    // Sticks tell only what changes.
    private InputAxisState _held;

    public bool IsManualShootDisabled { get; set; }

    public bool IsAutoShootDisabled { get; set; }

    public override void SetMainWeaponAxisState(InputAxisState state)
    {
        _held = state;
        var isForbidden = ActiveAttackAxis != ActiveAttackAxis.Rage && state switch
        {
            InputAxisState.AutoShoot or InputAxisState.AutoShootHold => IsAutoShootDisabled,
            InputAxisState.None => false,
            _ => IsManualShootDisabled,
        };
        base.SetMainWeaponAxisState(isForbidden ? InputAxisState.None : state);
    }

    /// <summary>Whoever holds the stick already needs not press it anew.</summary>
    public void SetAttackStyle(bool isAutoAllowed, bool isManualAllowed)
    {
        var (aim, held) = (AttackAxis, _held);
        ResetMainWeaponState();
        (IsAutoShootDisabled, IsManualShootDisabled) = (!isAutoAllowed, !isManualAllowed);
        if (held == InputAxisState.None)
            return;
        SetMainWeaponRawAxis(aim);
        SetMainWeaponAxisState(held);
    }

    public void ResetMainWeaponState()
    {
        AttackAxis = Vector2.zero;
        ActiveAttackAxis = ActiveAttackAxis.None;
    }
}
