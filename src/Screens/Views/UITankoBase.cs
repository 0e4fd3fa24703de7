using Engine.Ui;

namespace Core.Client.Vellum;

/// <summary>The base of components of the interface.</summary>
public abstract class UITankoBase : TankoBase
{
    /// <summary>None once it is destroyed.</summary>
    public RectTransform RectTransform => SceneObject?.GetComponent<RectTransform>()!;
}
