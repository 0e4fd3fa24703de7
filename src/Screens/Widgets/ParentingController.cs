using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Moves an object of a view-model into a view: "+ ParentingController SetObjectForParenting &lt;- StuffTemplateInstance".</summary>
public sealed class ParentingController : TankoBase
{
    /// <summary>The new parent, which the object fills. By default, the object of this component.</summary>
    public Transform? TemplateHolder { get; set; }

    /// <summary>The object to move. Always reads as null, because the object belongs to someone else.</summary>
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
