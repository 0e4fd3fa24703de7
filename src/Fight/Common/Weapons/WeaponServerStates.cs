namespace Game.Common.Fight.WeaponSystem;

/// <summary>Where a weapon is in its attack.</summary>
public enum WeaponServerStates
{
    /// <summary>The attack was called off; lasts one tick.</summary>
    Canceled = -1,

    /// <summary>Never initialised.</summary>
    None = 0,

    Idle = 1,

    /// <summary>Taking aim, before the first shot of a held automatic attack.</summary>
    BeforeAutoShootDelay = 2,

    BeforeShootDelay = 3,

    /// <summary>Bullets leave in the first tick.</summary>
    Shoot = 4,

    /// <summary>Between two shots of a burst.</summary>
    BurstDelay = 5,

    AfterShootDelay = 6,
}

public static class WeaponServerStatesExtensions
{
    /// <summary>A part of an attack, which may last for ticks.</summary>
    public static bool IsTimed(this WeaponServerStates state) =>
        state is >= WeaponServerStates.BeforeAutoShootDelay and <= WeaponServerStates.AfterShootDelay;

    /// <summary>An attack before its recovery.</summary>
    public static bool IsShooting(this WeaponServerStates state) => state.IsTimed() && state != WeaponServerStates.AfterShootDelay;
}
