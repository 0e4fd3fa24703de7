namespace Engine.Ui;

/// <summary>A component of an object with a rectangle, which comes with it when there is none yet.</summary>
public abstract class UiComponent : Component
{
    public RectTransform RectTransform => Transform.Rect!;
}
