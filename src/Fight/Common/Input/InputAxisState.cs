namespace Game.Common.Fight.Input;

public enum InputAxisState
{
    None = 0,

    /// <summary>Held, not yet far enough out for a shot.</summary>
    BadAiming = 1,

    /// <summary>Held and aiming.</summary>
    GoodAiming = 2,

    /// <summary>Released without an aim.</summary>
    AutoShoot = 3,

    AutoShootHold = 4,

    /// <summary>Released with an aim.</summary>
    ManualShoot = 5,

    ManualShootHold = 6,
}

/// <summary>Which weapon stick is in use.</summary>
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
