using System.Diagnostics.CodeAnalysis;
using Engine.Running;

namespace Engine;

/// <summary>What can be destroyed: objects of a scene and their components.</summary>
public abstract class EngineObject
{
    private bool _isDoomed;

    /// <summary>Gone for good. Whoever keeps a reference asks before using it; <c>IsAlive</c> also takes null.</summary>
    public bool IsDestroyed { get; private protected set; }

    /// <summary>Ends it with everything below it when the frame ends. Doing so again does nothing.</summary>
    public void Destroy()
    {
        if (_isDoomed || IsDestroyed)
            return;
        _isDoomed = true;
        FrameLoop.DestroyAtFrameEnd(this);
    }

    /// <summary>Ends it with everything below it before the call returns.</summary>
    public abstract void DestroyNow();
}

public static class EngineObjectExtensions
{
    /// <summary>Whether there is something that hasn't been destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? value) => value is { IsDestroyed: false };
}
