namespace Core.Client.Vellum.UI.Layers;

/// <summary>Sets whether the layer on its object, and all layers among its child objects, take part in focus and back navigation.</summary>
public sealed class LayerSettings : TankoBase
{
    public bool IgnoreLayersLogic { get; set; }
}
