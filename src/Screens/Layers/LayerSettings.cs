namespace Core.Client.Vellum.UI.Layers;

/// <summary>Settles for the layers at and below its object whether they take part in focus and in going back.</summary>
public sealed class LayerSettings : TankoBase
{
    public bool IgnoreLayersLogic { get; set; }
}
