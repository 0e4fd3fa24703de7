using Engine.Ui;

namespace Core.Client.Vellum;

/// <summary>The base of user interface components.</summary>
public abstract class UITankoBase : TankoBase
{
    /// <summary>Null once the object is destroyed.</summary>
    public RectTransform RectTransform => SceneObject?.GetComponent<RectTransform>()!;
}
