namespace Game.Common.Fight.Input;

public enum InputAxisState
{
    None = 0,

    /// <summary>The stick is held, but not far enough from its centre for a shot.</summary>
    BadAiming = 1,

    /// <summary>The stick is held and aims.</summary>
    GoodAiming = 2,

    /// <summary>The stick was tapped, so the target is chosen automatically.</summary>
    AutoShoot = 3,

    AutoShootHold = 4,

    /// <summary>The stick was released while aiming.</summary>
    ManualShoot = 5,

    ManualShootHold = 6,
}

/// <summary>The weapon stick that is in use.</summary>
public enum ActiveAttackAxis
{
    None = 0,
    Main = 1,
    Rage = 2,
}

public static class InputAxisStateExtensions
{
    public static bool IsAiming(this InputAxisState state) => state is InputAxisState.BadAiming or InputAxisState.GoodAiming;

    public static bool IsAttack(this InputAxisState state) => state.IsAutoAttack() || state.IsManualAttack();

    public static bool IsAutoAttack(this InputAxisState state) => state is InputAxisState.AutoShoot or InputAxisState.AutoShootHold;

    public static bool IsManualAttack(this InputAxisState state) => state is InputAxisState.ManualShoot or InputAxisState.ManualShootHold;

    public static bool IsHoldAttack(this InputAxisState state) => state is InputAxisState.AutoShootHold or InputAxisState.ManualShootHold;
}
