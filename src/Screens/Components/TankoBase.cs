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

    /// <summary>Counted from 1 while the program runs; never used again.</summary>
    public ulong Id { get; } = ++_lastId;

    [Authored(false)]
    public bool IsEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    /// <summary>None once it is destroyed, for those who still hold the component.</summary>
    public new Transform Transform => SceneObject?.Transform!;

    /// <inheritdoc cref="Transform"/>
    public new SceneObject SceneObject => IsDestroyed || !base.SceneObject.IsAlive() ? null! : base.SceneObject;
}
