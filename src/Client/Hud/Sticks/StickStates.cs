namespace Client.Hud.Sticks;

/// <summary>Whether a stick is pressed.</summary>
public enum StickActivationState
{
    Inactive = 0,
    Active = 1,
}

/// <summary>What the player has done with a stick.</summary>
public enum StickActionState
{
    None = 0,
    Tap = 1,

    /// <summary>Pressed for longer than a tap, or dragged.</summary>
    Hold = 2,

    /// <summary>Released after a hold.</summary>
    Release = 3,
}

/// <summary>How far a stick is pushed.</summary>
public enum StickZoneState
{
    None = 0,
    Tap = 1,

    /// <summary>Releasing the stick here cancels the aim.</summary>
    Dead = 2,
    Free = 3,
}
