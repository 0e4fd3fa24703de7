namespace Game.Common.Fight.Input;

/// <summary>
/// The sticks of a tutorial match, which can disable automatic and manual shots of the main weapon. The rage weapon always works.
/// </summary>
public sealed class InputManagerTutorialEntity : InputManagerEntity
{
    // Stored because the sticks only report changes.
    private InputAxisState _mainWeaponStickState;

    public bool IsManualShootDisabled { get; set; }

    public bool IsAutoShootDisabled { get; set; }

    public override void SetMainWeaponAxisState(InputAxisState state)
    {
        _mainWeaponStickState = state;
        var isForbidden = ActiveAttackAxis != ActiveAttackAxis.Rage && state switch
        {
            InputAxisState.AutoShoot or InputAxisState.AutoShootHold => IsAutoShootDisabled,
            InputAxisState.None => false,
            _ => IsManualShootDisabled,
        };
        base.SetMainWeaponAxisState(isForbidden ? InputAxisState.None : state);
    }

    /// <summary>Sets which kinds of shots are allowed. A stick that is already held takes effect again at once.</summary>
    public void SetAttackStyle(bool isAutoAllowed, bool isManualAllowed)
    {
        var (aim, stickState) = (AttackAxis, _mainWeaponStickState);
        ResetMainWeaponState();
        (IsAutoShootDisabled, IsManualShootDisabled) = (!isAutoAllowed, !isManualAllowed);
        if (stickState == InputAxisState.None)
            return;
        SetMainWeaponRawAxis(aim);
        SetMainWeaponAxisState(stickState);
    }

    public void ResetMainWeaponState()
    {
        AttackAxis = Vector2.zero;
        ActiveAttackAxis = ActiveAttackAxis.None;
    }
}
