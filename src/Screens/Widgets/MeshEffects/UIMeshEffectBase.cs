using Engine;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>One way in which a <see cref="UIMeshEffectContainer"/> changes its graphic, with a clock of its own.</summary>
public abstract class UIMeshEffectBase : Component
{
    /// <summary>Begins again when it ends.</summary>
    public bool IsLoop { get; set; }

    [Authored(false)]
    public bool IsCompleted { get; private set; }

    public bool IsActive => Enabled && !IsCompleted;

    /// <summary>Its place among the effects of a graphic, which all change what those before them have left.</summary>
    internal abstract int Order { get; }

    /// <summary>In seconds since it has begun.</summary>
    protected float ElapsedTime { get; private set; }

    /// <summary>How long it takes, in seconds.</summary>
    protected float MaxDuration { get; private set; }

    public abstract void ModifyVertex(ref UiVertex vertex, int index);

    /// <returns>Whether it has anything to do.</returns>
    internal bool Prepare()
    {
        MaxDuration = FindDuration();
        (ElapsedTime, IsCompleted) = (0f, false);
        if (MaxDuration <= 0f)
            return false;
        OnReset();
        return true;
    }

    internal void Advance(float deltaTime)
    {
        ElapsedTime += deltaTime;
        if (ElapsedTime < MaxDuration)
        {
            OnUpdate();
        }
        else if (IsLoop)
        {
            ElapsedTime = 0f;
            OnReset();
        }
        else
        {
            IsCompleted = true;
        }
    }

    protected abstract float FindDuration();

    /// <summary>Finds what all vertices need, once in a frame.</summary>
    protected virtual void OnUpdate()
    {
    }

    protected virtual void OnReset()
    {
    }

    /// <summary>When a curve ends. A single key is no movement.</summary>
    protected static float DurationOf(AnimationCurve? curve) => curve is { Keys: [_, .., var last] } ? last.Time : 0f;
}
