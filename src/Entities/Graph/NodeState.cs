namespace Game.Common.Entities;

public enum NodeState
{
    /// <summary>Made or parked, not part of the match.</summary>
    Idling = 0,

    Managed = 1,

    /// <summary>Gone for good.</summary>
    Destroyed = 2,
}
