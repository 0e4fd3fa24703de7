using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Cuts everything in its object at its rectangle, which must stand upright. Cheaper than <see cref="Mask"/>.</summary>
public sealed class RectMask : UiComponent
{
    internal Rect Area => RectTransform.WorldArea;

    protected internal override void OnEnable() => Canvas.Version++;

    protected internal override void OnDisable() => Canvas.Version++;
}
