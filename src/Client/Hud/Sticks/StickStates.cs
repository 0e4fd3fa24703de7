namespace Client.Hud.Sticks;

/// <summary>Whether a thumb is on a stick.</summary>
public enum StickActivationState
{
    Inactive = 0,
    Active = 1,
}

/// <summary>What the thumb did.</summary>
public enum StickActionState
{
    None = 0,
    Tap = 1,

    /// <summary>Pressed for longer than a tap, or dragged.</summary>
    Hold = 2,

    /// <summary>Lifted after a hold.</summary>
    Release = 3,
}

/// <summary>How far the thumb is from the middle of its stick.</summary>
public enum StickZoneState
{
    None = 0,
    Tap = 1,

    /// <summary>Lifting it here takes an aim back.</summary>
    Dead = 2,
    Free = 3,
}
