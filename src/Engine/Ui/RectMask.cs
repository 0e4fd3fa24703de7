using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Clips everything below its object to its rectangle, which must not be rotated. Cheaper than <see cref="Mask"/>.</summary>
public sealed class RectMask : UiComponent
{
    internal Rect Area => RectTransform.WorldArea;

    protected internal override void OnEnable() => Canvas.Version++;

    protected internal override void OnDisable() => Canvas.Version++;
}
