namespace Game.Common.Entities;

public enum NodeState
{
    /// <summary>Created or pooled, but not part of the match.</summary>
    Idling = 0,

    Managed = 1,

    /// <summary>Removed from the match for good.</summary>
    Destroyed = 2,
}
