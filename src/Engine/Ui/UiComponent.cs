namespace Engine.Ui;

/// <summary>A component that needs a <see cref="Ui.RectTransform"/>, which is added with it if it is missing.</summary>
public abstract class UiComponent : Component
{
    public RectTransform RectTransform => Transform.Rect!;
}
