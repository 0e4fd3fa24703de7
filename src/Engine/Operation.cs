namespace Engine;

/// <summary>Something that goes on over several frames. Routines wait for it, and whoever shows a bar reads how far it is.</summary>
public abstract class Operation
{
    /// <summary>Over, well or not.</summary>
    public bool IsDone { get; private protected set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private protected set; }
}
