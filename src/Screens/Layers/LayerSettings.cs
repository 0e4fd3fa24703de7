namespace Core.Client.Vellum.UI.Layers;

/// <summary>Sets whether the layers at and below its object take part in focus and back navigation.</summary>
public sealed class LayerSettings : TankoBase
{
    public bool IgnoreLayersLogic { get; set; }
}
