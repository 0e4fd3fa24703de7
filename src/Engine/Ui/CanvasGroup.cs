namespace Engine.Ui;

/// <summary>Fades and locks everything in its object together.</summary>
public sealed class CanvasGroup : UiComponent
{
    public float Opacity { get; set; } = 1f;

    /// <summary>Whether pointers hit anything in it.</summary>
    public bool CatchesPointers { get; set; } = true;

    /// <summary>Whether arrows and Tab can choose what is in it; not where they steer.</summary>
    public bool HearsArrows { get; set; } = true;

    protected internal override void OnEnable() => Canvas.Version++;

    protected internal override void OnDisable() => Canvas.Version++;
}
