namespace Game.Common.Fight.WeaponSystem;

/// <summary>The states of a weapon.</summary>
public enum WeaponServerStates
{
    /// <summary>The attack was cancelled. This state lasts one tick.</summary>
    Canceled = -1,

    /// <summary>The weapon isn't initialized.</summary>
    None = 0,

    Idle = 1,

    /// <summary>Aiming, before the first shot of an automatic attack.</summary>
    BeforeAutoShootDelay = 2,

    BeforeShootDelay = 3,

    /// <summary>Shooting. The bullets are fired in the first tick.</summary>
    Shoot = 4,

    /// <summary>The delay between two shots of a burst.</summary>
    BurstDelay = 5,

    AfterShootDelay = 6,
}

public static class WeaponServerStatesExtensions
{
    /// <summary>Whether the state is part of an attack. These states have a duration.</summary>
    public static bool IsTimed(this WeaponServerStates state) =>
        state is >= WeaponServerStates.BeforeAutoShootDelay and <= WeaponServerStates.AfterShootDelay;

    /// <summary>Whether the state is part of an attack, except for the delay after it.</summary>
    public static bool IsShooting(this WeaponServerStates state) => state.IsTimed() && state != WeaponServerStates.AfterShootDelay;
}
