namespace Core.Client.UI.Layers;

/// <summary>Describes the layer of a screen.</summary>
/// <param name="Code">The lower-case name and the order. If it begins with "stack", the layer keeps earlier screens below the new one.</param>
/// <param name="Order">The position of the layer; higher ones are on top.</param>
/// <param name="IgnoreLayersLogic">Whether the layer takes no part in focus and back navigation.</param>
public sealed record LayerInfo(string Code, int Order, bool IgnoreLayersLogic);
