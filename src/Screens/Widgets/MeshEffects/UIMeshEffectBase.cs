using Engine;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.MeshEffects;

/// <summary>The base of the effects of a <see cref="UIMeshEffectContainer"/>. Each has its own timer.</summary>
public abstract class UIMeshEffectBase : Component
{
    /// <summary>Whether the effect restarts when it ends.</summary>
    public bool IsLoop { get; set; }

    [Authored(false)]
    public bool IsCompleted { get; private set; }

    public bool IsActive => Enabled && !IsCompleted;

    /// <summary>The position among the effects of a graphic, which are applied one after another.</summary>
    internal abstract int Order { get; }

    /// <summary>The time since the start of the effect, in seconds.</summary>
    protected float ElapsedTime { get; private set; }

    /// <summary>The duration of the effect, in seconds.</summary>
    protected float MaxDuration { get; private set; }

    public abstract void ModifyVertex(ref UiVertex vertex, int index);

    /// <returns>Whether the effect has anything to do.</returns>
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

    /// <summary>Computes what all vertices need, once per frame.</summary>
    protected virtual void OnUpdate()
    {
    }

    protected virtual void OnReset()
    {
    }

    /// <summary>Returns the time of the last key, or 0 if there are less than two keys.</summary>
    protected static float DurationOf(AnimationCurve? curve) => curve is { Keys: [_, .., var last] } ? last.Time : 0f;
}
