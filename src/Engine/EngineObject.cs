using System.Diagnostics.CodeAnalysis;
using Engine.Running;

namespace Engine;

/// <summary>Something that can be destroyed: an object in a scene, or a component.</summary>
public abstract class EngineObject
{
    private bool _isDestroyRequested;

    /// <summary>Whether the object was destroyed. Check this before using a stored reference; <c>IsAlive</c> also accepts null.</summary>
    public bool IsDestroyed { get; private protected set; }

    /// <summary>Destroys this component, or this object and everything below it, at the end of the frame. Further calls do nothing.</summary>
    public void Destroy()
    {
        if (_isDestroyRequested || IsDestroyed)
            return;
        _isDestroyRequested = true;
        FrameLoop.DestroyAtFrameEnd(this);
    }

    /// <summary>Destroys this component, or this object and everything below it, immediately.</summary>
    public abstract void DestroyNow();
}

public static class EngineObjectExtensions
{
    /// <summary>Whether the object exists and wasn't destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? value) => value is { IsDestroyed: false };
}
