using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Puts what a view-model has made into a view: "+ ParentingController SetObjectForParenting &lt;- StuffTemplateInstance".</summary>
public sealed class ParentingController : TankoBase
{
    /// <summary>What it fills then; without one, the part that this stands on.</summary>
    public Transform? TemplateHolder { get; set; }

    /// <summary>Gives none: what it has taken in belongs to others.</summary>
    [Authored(false)]
    public SceneObject? SetObjectForParenting
    {
        get => null;
        set
        {
            if (!value.IsAlive())
                return;
            value.Transform.SetParent(TemplateHolder ?? Transform, keepWorld: false);
            if (value.Transform.Rect is not { } rect)
                return;
            rect.Transform.LocalScale = System.Numerics.Vector3.One;
            rect.Cover();
        }
    }
}
