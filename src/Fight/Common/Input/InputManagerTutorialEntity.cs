using Game.Common.Fight.WeaponSystem;

namespace Game.Common.Fight.Input;

/// <summary>Sticks with which one kind of main shots, or both, can be forbidden. The rage weapon always obeys.</summary>
public sealed class InputManagerTutorialEntity : InputManagerEntity
{
    public bool IsManualShootDisabled { get; set; }

    public bool IsAutoShootDisabled { get; set; }

    public override void SetMainWeaponAxisState(InputAxisState state)
    {
        var isForbidden = ActiveAttackAxis != ActiveAttackAxis.Rage && state switch
        {
            InputAxisState.AutoShoot or InputAxisState.AutoShootHold => IsAutoShootDisabled,
            InputAxisState.None => false,
            _ => IsManualShootDisabled,
        };
        base.SetMainWeaponAxisState(isForbidden ? InputAxisState.None : state);
    }

    public void ResetMainWeaponState()
    {
        AttackAxis = Vector2.zero;
        ActiveAttackAxis = ActiveAttackAxis.None;
    }
}
