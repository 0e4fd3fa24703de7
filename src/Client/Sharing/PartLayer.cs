using Engine;

namespace Client.Sharing;

/// <summary>Moves a part of a view and its children to the layer that the view-model names: "+ PartLayer Layer &lt;- CanvasLayer".</summary>
public sealed class PartLayer : Component
{
    public int Layer
    {
        get => SceneObject.Layer;
        set => Move(Transform, value);
    }

    private static void Move(Transform target, int layer)
    {
        target.SceneObject.Layer = layer;
        foreach (var child in target.Children)
            Move(child, layer);
    }
}
