using Engine;

namespace Core.Client.Vellum;

public interface ITankoBase
{
    ulong Id { get; }

    bool IsEnabled { get; set; }

    SceneObject SceneObject { get; }
}

/// <summary>The base of the program's scene components.</summary>
public abstract class TankoBase : Component, ITankoBase
{
    private static ulong _lastId;

    /// <summary>Unique while the program runs, starting at 1.</summary>
    public ulong Id { get; } = ++_lastId;

    [Authored(false)]
    public bool IsEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    /// <summary>Null once the component or its object is destroyed, despite the type.</summary>
    public new Transform Transform => SceneObject?.Transform!;

    /// <inheritdoc cref="Transform"/>
    public new SceneObject SceneObject => IsDestroyed || !base.SceneObject.IsAlive() ? null! : base.SceneObject;
}
