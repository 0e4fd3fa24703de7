namespace Engine.Ui;

/// <summary>Sets the opacity of its object with all children, and whether pointers and keys reach them.</summary>
public sealed class CanvasGroup : UiComponent
{
    public float Opacity { get; set; } = 1f;

    /// <summary>Whether pointers can hit anything in the group.</summary>
    public bool CatchesPointers { get; set; } = true;

    /// <summary>Whether the arrow keys and Tab can focus controls in the group. Off where these keys have another meaning.</summary>
    public bool HearsArrows { get; set; } = true;

    protected internal override void OnEnable() => Canvas.Version++;

    protected internal override void OnDisable() => Canvas.Version++;
}
